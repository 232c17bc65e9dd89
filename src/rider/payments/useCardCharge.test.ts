import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import { fakeBackend } from '../../core/fakeBackend';
import type { ChargeConsent } from '../../trip/paystackRecord';
import { useCardCharge } from './useCardCharge';

const a = 'aaaaaaaa-0000-4000-8000-000000000001';
const b = 'bbbbbbbb-0000-4000-8000-000000000002';
const card = (id: string) => ({ id, last4: '4242', brand: 'visa', reusable: true, active: true });
const path = 'GET /v1/paystack/live/billing';
const billing = (...ids: string[]) => ({
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: 0,
  cards: ids.map(card),
  operations: [],
});

/** R12.50 is due, and two cards could pay it. */
async function due() {
  AppState.currentState = 'active';
  const { api, answers } = fakeBackend({ [path]: billing(a, b) });
  const sent: ChargeConsent[] = [];
  const props = {
    send: async (_: ChargeConsent): Promise<string> => 'Paid.',
    refresh: async (): Promise<unknown> => 'read',
  };
  const given = (amount: string) => ({
    api,
    jobId: 'j1',
    refresh: () => props.refresh(),
    charge: {
      due: amount,
      termsVersion: 'T1',
      uncertain: 'Check first.',
      send: (consent: ChargeConsent) => {
        sent.push(consent);
        return props.send(consent);
      },
    },
  });
  const hook = await renderHook(useCardCharge, { initialProps: given('R12.50') });
  const now = () => hook.result.current;
  const agree = () => act(async () => now().onConsent(true));
  return {
    props,
    sent,
    answers,
    now,
    agree,
    choose: (id: string) => act(async () => now().onChoose(id)),
    cardAdded: () => act(async () => now().onCardAdded()),
    readAgain: () => act(async () => now().onReadAgain()),
    pay: () => act(async () => now().onPay()),
    owe: (amount: string) => hook.rerender(given(amount)),
  };
}

test('the consent is to this card and this amount', async () => {
  const charge = await due();
  await charge.pay();
  expect(charge.sent).toEqual([]);

  for (const change of [() => charge.choose(b), () => charge.owe('R20.00')]) {
    await charge.agree();
    expect(charge.now().consent).toBe(true);
    await change();
    expect(charge.now().consent).toBe(false);
  }
  // The chosen card is removed elsewhere, and comes back.
  await charge.choose(b);
  await charge.agree();
  for (const ids of [[a], [a, b]]) {
    charge.answers[path] = billing(...ids);
    await charge.cardAdded();
    expect(charge.now().consent).toBe(false);
  }
});

test('after a lost answer nothing is paid before the record was read, and then it is the same payment', async () => {
  const charge = await due();
  charge.props.send = async () => {
    throw lostAnswer();
  };
  charge.props.refresh = async () => undefined;
  await charge.agree();
  await charge.pay();
  expect([charge.now().error, charge.now().unread]).toEqual(['Check first.', true]);
  await charge.pay();
  expect(charge.sent).toHaveLength(1);

  charge.props.refresh = async () => 'read';
  await charge.readAgain();
  await charge.pay();
  // The second attempt is turned away unread, so it is still open whether the first one charged the card.
  charge.props.send = async () => {
    throw new ApiError('TOO_MANY_REQUESTS', 429);
  };
  for (const _ of ['turned away', 'again']) await charge.pay();
  expect(charge.sent).toHaveLength(4);
  expect(new Set(charge.sent.map((consent) => consent.payment_request_key)).size).toBe(1);
});

test('a payment that was certainly refused is followed by another one, agreed to or not', async () => {
  const charge = await due();
  charge.props.send = async () => {
    throw new ApiError('CARD_DECLINED', 409);
  };
  await charge.agree();
  await charge.pay();
  charge.props.send = async () => 'Paid.';
  await charge.pay();
  expect(charge.now().result).toBe('Paid.');
  expect(charge.sent[1]?.payment_request_key).not.toBe(charge.sent[0]?.payment_request_key);
  expect(charge.now().consent).toBe(false);
});
