import { act, renderHook } from '@testing-library/react-native';
import { type ReactNode, useSyncExternalStore } from 'react';
import { createShared } from '../../../core/bus';
import { fakeBackend } from '../../../core/fakeBackend';
import { checkoutUrl } from '../../../core/openPaymentPage';
import { openCheckout } from '../../../platform/checkout';
import { Shown } from '../../../ui/Shown';
import { useDriverCardSetup } from './useDriverCardSetup';

jest.mock('../../../platform/checkout', () => ({ openCheckout: jest.fn(async () => undefined) }));
beforeEach(() => {
  jest.mocked(openCheckout).mockClear();
  tab.set('account');
});

const tab = createShared('account');
const Tabs = ({ children }: { children: ReactNode }) => (
  <Shown when={useSyncExternalStore(tab.subscribe, tab.get) === 'account'} rests>
    {children}
  </Shown>
);

const read = 'GET /v1/driver/paystack/live/card-setup/availability';
const start = 'POST /v1/driver/paystack/live/card-setup';
const id = '0b6f2c3e-5a71-4d0e-9c55-1a2b3c4d5e6f';
const check = `${start}/${id}/check`;
const availability = {
  ok: true,
  contract: 'VURO_PAYSTACK_LIVE_DRIVER_CARD_SETUP_1',
  setup_amount_cents: 500,
  currency: 'ZAR',
  terms_version: 'VURO_CARD_SETUP_R5_1',
  hosted_checkout_only: true,
  setup_credit_cents: 500,
  membership_activated_by_setup: false,
  auto_billing_enabled_by_setup: false,
  setup_available: true,
};
const checkout_url = 'https://checkout.cards.test/a?b=1';
const operation = { id, state: 'CUSTOMER_ACTION_REQUIRED', checkout_url };

async function open(answers: Parameters<typeof fakeBackend>[0], known: object = availability, user = 'u1') {
  const backend = fakeBackend({ [read]: known, ...answers }, user);
  const saved = jest.fn();
  const { result, unmount } = await renderHook(() => useDriverCardSetup(backend.api, saved), {
    wrapper: Tabs,
  });
  await act(async () => {});
  const press = (name: 'onStart' | 'onCheck' | 'onRefresh') => act(async () => result.current[name]());
  return { ...backend, saved, unmount, press, now: () => result.current };
}

type Page = Awaited<ReturnType<typeof open>>;

test('a card is paid for on the provider’s page, and saved once that is confirmed', async () => {
  const page = await open({ [start]: { ok: true, operation } });
  await page.press('onStart');
  expect(page.calls).toHaveLength(1);
  await act(async () => page.now().onAgree(true));
  await page.press('onStart');
  expect(openCheckout).toHaveBeenCalledWith(checkout_url);

  page.answers[check] = { ok: true, operation: { ...operation, state: 'PAID' }, card_saved: 1 };
  await page.press('onCheck');
  expect(page.now()).toMatchObject({ outcome: 'paidOnly', operation: { state: 'PAID' } });
  page.answers[check] = { ok: true, operation: { ...operation, state: 'PAID' }, card_saved: true };
  await page.press('onCheck');
  expect(page.now()).toMatchObject({ outcome: 'saved', operation: null });
  expect(page.saved).toHaveBeenCalledTimes(1);
});

test('a start whose answer was lost is read before another, and asks for the same payment', async () => {
  const keys: string[] = [];
  const page = await open({
    [start]: (sent) => {
      keys.push((sent as { request_key: string }).request_key);
      if (keys.length === 1) throw new TypeError('Network request failed');
      return { ok: true, operation };
    },
  });
  await act(async () => page.now().onAgree(true));
  await page.press('onStart');
  await page.press('onStart');
  expect(keys).toHaveLength(1);
  await page.press('onRefresh');
  await page.press('onStart');
  expect(keys).toEqual([keys[0], keys[0]]);
});

test('a payment that failed, though its start was never answered, is followed by another one', async () => {
  const keys = new Set<string>();
  const page = await open({
    [start]: (sent) => {
      keys.add((sent as { request_key: string }).request_key);
      throw new TypeError('Network request failed');
    },
  });
  await act(async () => page.now().onAgree(true));
  await page.press('onStart');
  for (const pending_operation of [operation, null]) {
    page.answers[read] = { ...availability, pending_operation };
    await page.press('onRefresh');
  }
  await page.press('onStart');
  expect(keys.size).toBe(2);
});

test('a payment that was settled meanwhile is told, and not offered once more', async () => {
  const page = await open({}, { ...availability, pending_operation: operation });
  page.answers[read] = availability;
  page.answers[check] = { ok: true, operation: { ...operation, state: 'PAID' }, card_saved: true };
  await page.press('onRefresh');
  expect(page.now()).toMatchObject({ outcome: 'saved', operation: null });
});

test('whoever comes back after the payment was settled is told of it, once, and not asked for another', async () => {
  const first = await open({ [start]: { ok: true, operation } });
  await act(async () => first.now().onAgree(true));
  await first.press('onStart');
  await first.unmount();

  const paid = { ok: true, operation: { ...operation, state: 'PAID' }, card_saved: true };
  const again = await open({ [check]: 503 });
  expect(again.now()).toMatchObject({ outcome: null, operation: { id } });
  await again.unmount();
  const back = await open({ [read]: 503, [check]: paid });
  expect(back.now()).toMatchObject({ availability: null, outcome: null });
  back.answers[read] = availability;
  await back.press('onRefresh');
  expect(back.now()).toMatchObject({ outcome: 'saved', operation: null, loading: false });
  await back.unmount();
  const later = await open({ [check]: paid });
  expect(later.now()).toMatchObject({ outcome: null, operation: null });
  expect(later.calls).toEqual([read]);
});

test.each([
  ['for somebody who has left', (page: Page) => page.unmount()],
  ['above a trip that began meanwhile', () => act(async () => tab.set('home'))],
])('no payment page opens %s', async (_, happens) => {
  let arrive = (_: object) => {};
  const page = await open({ [start]: () => new Promise((done) => (arrive = done)) });
  await act(async () => page.now().onAgree(true));
  await page.press('onStart');
  await happens(page);
  await act(async () => arrive({ ok: true, operation }));
  expect(openCheckout).not.toHaveBeenCalled();
});

test('a payment that is still being verified keeps another one from being begun', async () => {
  const paid = { ok: true, operation: { ...operation, state: 'PAID' }, verification_pending: true };
  const page = await open({ [start]: { ok: true, operation }, [check]: paid }, availability, 'u2');
  await act(async () => page.now().onAgree(true));
  for (const name of ['onStart', 'onCheck', 'onRefresh', 'onStart'] as const) await page.press(name);
  expect(page.calls.filter((call) => call === start)).toHaveLength(1);
});

test('what the page doesn’t promise isn’t offered, and an answer about another payment counts for nothing', async () => {
  const other = await open({}, { ...availability, membership_activated_by_setup: true });
  expect(other.now()).toMatchObject({ availability: null, loading: false });
  const page = await open(
    {
      [check]: {
        ok: true,
        operation: { ...operation, id: id.toUpperCase(), state: 'PAID' },
        card_saved: true,
      },
    },
    { ...availability, setup_available: false, pending_operation: operation },
  );
  await page.press('onCheck');
  expect(page.now()).toMatchObject({ outcome: null, operation });
  expect(page.now().error).not.toBe('');
});

test('only the provider’s own page opens', () => {
  const home = 'https://checkout.cards.test/';
  const most = home + 'a'.repeat(2048 - home.length);
  for (const address of [checkout_url, most]) expect(checkoutUrl(address)).toBe(address);
  for (const address of [
    `${most}a`,
    `${checkout_url} `,
    `${home}a#b`,
    'https://checkout.cards.test.evil.test/a',
    'http://checkout.cards.test/a',
  ])
    expect(checkoutUrl(address)).toBeNull();
});
