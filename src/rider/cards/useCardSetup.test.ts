import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { openCheckout } from '../../platform/checkout';
import { useCardSetup } from './useCardSetup';

jest.mock('../../platform/checkout', () => ({ openCheckout: jest.fn(async () => undefined) }));
beforeEach(() => jest.mocked(openCheckout).mockClear());

const health = {
  ok: true,
  card_contract: 'VURO_PAYSTACK_LIVE_RIDER_CARD_SETUP_1',
  environment: 'live',
  setup_amount_cents: 500,
  currency: 'ZAR',
  terms_version: 'VURO_CARD_SETUP_R5_1',
  setup_credit_recorded_cents: 500,
  rider_card_setup_initialization_enabled: true,
};
const operation = (state: string, more = {}) => ({ id: 'a', purpose: 'CARD_SETUP', state, ...more });
const waiting = operation('CUSTOMER_ACTION_REQUIRED', { checkout_url: 'https://checkout.cards.test/a' });
const start = 'POST /v1/rider/paystack/live/card-setup';
const check = `${start}/a/check`;
const billingPath = 'GET /v1/paystack/live/billing';

async function open(operations: object[] = []) {
  const billing = {
    ok: true,
    provider: 'PAYSTACK',
    environment: 'live',
    wallet_credit_cents: 0,
    cards: [],
    operations,
  };
  const keys: string[] = [];
  const backend = fakeBackend({
    'GET /health/paystack-live-rider-card': health,
    [billingPath]: billing,
    [start]: ({ request_key }: { request_key: string }) => {
      keys.push(request_key);
      billing.operations = [waiting];
      return { operation: waiting };
    },
  });
  /** The service does its part, but the phone never hears of it. */
  const loseAnswer = () => {
    const reply = backend.answers[start] as (sent: unknown) => object;
    backend.answers[start] = (sent: unknown) => {
      reply(sent);
      backend.answers[start] = reply;
      throw new TypeError('Network request failed');
    };
  };
  const onChanged = jest.fn();
  const props = { api: backend.api, visible: true, onChanged };
  const { result, rerender } = await renderHook((given: typeof props) => useCardSetup(given), {
    initialProps: props,
  });
  const press = (name: 'onStart' | 'onCheck' | 'onRetry') => act(async () => result.current[name]());
  return {
    ...backend,
    billing,
    keys,
    loseAnswer,
    onChanged,
    press,
    rerender,
    props,
    now: () => result.current,
  };
}

test('a setup whose answer was lost is gone on with, not begun again', async () => {
  const page = await open();
  page.loseAnswer();
  await page.press('onStart');
  expect(page.now().setup?.id).toBe('a');
  expect(page.now().error).toMatch(/^The setup result is uncertain/);
  expect(openCheckout).not.toHaveBeenCalled();
});

test('nothing can be begun until it is known what was; then it is the same setup', async () => {
  const page = await open();
  page.loseAnswer();
  page.answers[billingPath] = 503;
  await page.press('onStart');
  expect(page.now().enabled).toBeUndefined();
  page.answers[billingPath] = { ...page.billing, operations: [] };
  await page.press('onRetry');
  const reply = page.answers[start];
  page.answers[start] = 429;
  await page.press('onStart');
  page.answers[start] = reply as object;
  await page.press('onStart');
  expect(page.keys).toHaveLength(2);
  expect(new Set(page.keys).size).toBe(1);
  expect(openCheckout).toHaveBeenCalledWith('https://checkout.cards.test/a');
});

test('after a lost answer and a declined card, another setup is begun', async () => {
  const page = await open();
  page.loseAnswer();
  await page.press('onStart');
  page.answers[check] = { operation: operation('PAYMENT_FAILED') };
  await page.press('onCheck');
  await page.press('onStart');
  expect(new Set(page.keys).size).toBe(2);
});

test('a setup that ended before its lost answer was made good is told as ended, and the next is another one', async () => {
  const page = await open();
  page.loseAnswer();
  page.answers[billingPath] = 503;
  await page.press('onStart');
  const declined = operation('PAYMENT_FAILED', { checkout_url: 'https://checkout.cards.test/a' });
  page.answers[billingPath] = { ...page.billing, operations: [declined] };
  await page.press('onRetry');
  page.answers[start] = ({ request_key }: { request_key: string }) => {
    const isSame = page.keys.includes(request_key);
    page.keys.push(request_key);
    return { operation: isSame ? declined : waiting };
  };
  await page.press('onStart');
  expect(page.now().note).toMatch(/^Paystack confirmed this card setup failed/);
  expect(openCheckout).not.toHaveBeenCalled();
  await page.press('onStart');
  expect(page.now().setup?.state).toBe('CUSTOMER_ACTION_REQUIRED');
  expect(openCheckout).toHaveBeenCalledTimes(1);
});

test('a setup that was paid meanwhile isn’t offered again to a rider who comes back to the app', async () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  const page = await open([waiting]);
  page.answers[check] = 502;
  await page.press('onCheck');
  page.billing.operations = [operation('PAID')];
  await act(async () => {
    for (const state of ['background', 'active'] as const)
      for (const [, changed] of listen.mock.calls) changed(state);
  });
  expect(page.now().setup?.state).toBe('PAID');
  expect(page.now().note).toMatch(/^R5 payment verified/);
  expect(page.onChanged).toHaveBeenCalledTimes(1);
});

test('what was paid on the card provider’s page counts without a press', async () => {
  const page = await open();
  page.billing.operations = [operation('CONFIRMATION_PENDING')];
  page.answers[check] = { operation: operation('PAID') };
  await page.rerender({ ...page.props, visible: false });
  expect(page.onChanged).not.toHaveBeenCalled();
  await page.rerender(page.props);
  expect(page.now().note).toMatch(/^R5 payment verified/);
  expect(page.onChanged).toHaveBeenCalledTimes(1);
});

test('a setup from before the app was closed comes back, a finished one doesn’t', async () => {
  expect((await open([waiting])).now().setup?.id).toBe('a');
  expect((await open([operation('PAYMENT_FAILED')])).now().setup?.state).toBe('PAYMENT_FAILED');
  expect((await open([operation('PAID')])).now().setup).toBeUndefined();
});

test('a paid setup counts although the cards can’t be read afterwards', async () => {
  const page = await open([waiting]);
  page.answers[check] = 502;
  await page.press('onCheck');
  expect(page.now().error).toMatch(/^Couldn’t confirm this setup/);
  expect(page.now().setup?.id).toBe('a');
  page.answers[check] = { operation: operation('PAID') };
  page.answers[billingPath] = 503;
  await page.press('onCheck');
  expect(page.onChanged).toHaveBeenCalledTimes(1);
  expect([page.now().note.slice(0, 20), page.now().error]).toEqual(['R5 payment verified.', '']);
});

test('an opened page asks for consent again', async () => {
  const page = await open();
  await act(async () => page.now().onConsent(true));
  for (const visible of [false, true]) await page.rerender({ ...page.props, visible });
  expect(page.now().consent).toBe(false);
});

test('whoever left the page isn’t sent to the payment by a late answer', async () => {
  const page = await open();
  let answer: (given: object) => void = () => undefined;
  page.answers[start] = () =>
    new Promise<object>((resolve) => {
      answer = resolve;
    });
  await page.press('onStart');
  await page.rerender({ ...page.props, visible: false });
  await act(async () => answer({ operation: waiting }));
  expect(openCheckout).not.toHaveBeenCalled();
});
