import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import type { Job } from '../../core/records/trip';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RideCard } from './RideCard';
import { useCardRide } from './useCardRide';

const id = 'aaaaaaaa-0000-4000-8000-000000000001';
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: 0,
  cards: [{ id, last4: '4081', brand: 'visa', reusable: true, active: true }],
  operations: [],
};
const trip = '/v1/paystack/live/trips/j1';
const live = { ok: true, environment: 'live' } as const;

function Ride({ api, job_status, page }: { api: ApiClient; job_status: string; page: boolean }) {
  const job = { id: 'j1', job_status, payment_method: 'CARD' } as Job;
  const ride = useCardRide({ api, job, active: true, refreshRide: async () => undefined });
  return <LayerHost>{page ? <RideCard api={api} job={job} ride={ride} /> : null}</LayerHost>;
}

/** The page of a ride's card, which can be left and opened again. */
async function open(job_status: string, answers: Parameters<typeof fakeBackend>[0]) {
  AppState.currentState = 'active';
  const backend = fakeBackend({ 'GET /v1/paystack/live/billing': billing, ...answers });
  const show = (page: boolean) => <Ride api={backend.api} job_status={job_status} page={page} />;
  await render(show(true));
  return {
    ...backend,
    async leaveAndReturn() {
      await screen.rerender(show(false));
      await screen.rerender(show(true));
    },
  };
}
const press = async (name: string) =>
  act(async () => fireEvent.press(await screen.findByRole('button', { name })));
const agree = async () => act(async () => fireEvent.press(await screen.findByRole('checkbox')));

const failed = { ...live, operation: { id: 'o1', state: 'PAYMENT_FAILED' }, booking: { status: 'RELEASED' } };
test.each([
  ['CHARGE_PENDING', id],
  ['READY', 'another'],
])('a retry isn’t taken for accepted when the ride’s payment is %s, by card %s', async (status, card_id) => {
  await open('SEARCHING', {
    [`GET ${trip}`]: failed,
    [`POST ${trip}/retry`]: { ...live, booking: { card_id, status } },
  });
  await agree();
  await press('Retry this ride');
  expect(screen.getByText('The retry response needs review.')).toBeOnTheScreen();
});

test('once a retry is accepted, nothing on the page says that the payment failed', async () => {
  const ready = { ...failed, booking: { status: 'READY', card_id: id } };
  const { answers } = await open('SEARCHING', { [`GET ${trip}`]: failed });
  answers[`POST ${trip}/retry`] = () => {
    answers[`GET ${trip}`] = ready;
    return ready;
  };
  await agree();
  await press('Retry this ride');
  expect(screen.getByText('Card retry ready')).toBeOnTheScreen();
  expect(screen.queryByText('Card payment failed')).toBeNull();
});

const paid = {
  ...live,
  payment_confirmed: true,
  operation: { id: 'o3', state: 'PAID', amount_cents: 10_000 },
};
const settlement = { status: 'ADJUSTMENT_REQUIRED', adjustment_due_cents: 1250 };
const final = { ...live, settlement };

test('what a ride cost more can be paid, too, once the bank has its first payment', async () => {
  await open('PAYMENT_CAPTURED', { [`GET ${trip}`]: paid, [`GET ${trip}/final`]: final });
  const pay = await screen.findByRole('button', { name: 'Pay final fare difference' });
  expect(pay).toBeDisabled();
  await agree();
  expect(pay).toBeEnabled();
});

test('a difference whose payment is under way can only be checked', async () => {
  const { answers } = await open('COMPLETED', { [`GET ${trip}`]: paid, [`GET ${trip}/final`]: final });
  answers[`POST ${trip}/final-adjustment`] = () => {
    answers[`GET ${trip}/final`] = { ...final, adjustment_operation: { id: 'o2', state: 'UNKNOWN' } };
    throw new TypeError('Network request failed');
  };
  await agree();
  await press('Pay final fare difference');
  expect(screen.queryByRole('button', { name: 'Pay final fare difference' })).toBeNull();
  expect(screen.getByText(/^The same adjustment is being verified/)).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Check same adjustment' })).toBeOnTheScreen();
});

test.each([
  ['that it was still under way', { ...live, verification_pending: true }, /^Paystack is still checking/],
  ['that nobody knew', 503, /^Could not confirm this adjustment/],
])('a difference that is paid in the end isn’t said beside it %s', async (_, answer, said) => {
  const { answers } = await open('COMPLETED', {
    [`GET ${trip}`]: paid,
    [`GET ${trip}/final`]: { ...final, adjustment_operation: { id: 'o2', state: 'UNKNOWN' } },
    [`POST ${trip}/final-adjustment/check`]: answer,
  });
  await press('Check same adjustment');
  expect(screen.getByText(said)).toBeOnTheScreen();
  const settled = { status: 'ADJUSTMENT_PAID', adjustment_paid_cents: 1250 };
  answers[`GET ${trip}/final`] = { ...live, settlement: settled };
  await act(async () => requestScreenRefresh());
  expect(screen.getByText('Final fare adjustment paid')).toBeOnTheScreen();
  expect(screen.queryByText(said)).toBeNull();
});

test.each([
  ['under way', { ...live, verification_pending: true }, /^Paystack still reports this refund/],
  ['unknown', 503, /^Could not check the refund/],
])('a refund that has arrived isn’t called %s any more', async (_, answer, said) => {
  const refund = { state: 'PENDING', refund_amount_cents: 8850, cancellation_fee_cents: 0 };
  const { answers } = await open('CANCELLED', {
    [`GET ${trip}`]: paid,
    [`GET ${trip}/refund`]: { ...live, refund },
    [`POST ${trip}/refund/check`]: answer,
  });
  await press('Check same refund');
  expect(screen.getByText(said)).toBeOnTheScreen();
  answers[`GET ${trip}/refund`] = { ...live, refund: { ...refund, state: 'PROCESSED' } };
  await act(async () => requestScreenRefresh());
  expect(screen.getByText('Refund processed')).toBeOnTheScreen();
  expect(screen.queryByText(said)).toBeNull();
});

test('a difference that is being paid is still being paid when the page is opened again', async () => {
  const { leaveAndReturn, calls } = await open('COMPLETED', {
    [`GET ${trip}`]: paid,
    [`GET ${trip}/final`]: final,
    [`POST ${trip}/final-adjustment`]: () => new Promise<object>(() => undefined),
  });
  await agree();
  await press('Pay final fare difference');
  await leaveAndReturn();
  await press('Submitting…');
  expect(calls.filter((call) => call.startsWith('POST'))).toHaveLength(1);
});

test('a difference whose payment was never answered is paid as the same charge, also after a restart of the app', async () => {
  const keys: unknown[] = [];
  const answers = {
    [`GET ${trip}`]: paid,
    [`GET ${trip}/final`]: final,
    [`POST ${trip}/final-adjustment`]: (sent: unknown) => {
      keys.push(Object(sent).payment_request_key);
      throw new TypeError('Network request failed');
    },
  };
  for (const _ of ['one start', 'the next']) {
    await open('COMPLETED', answers);
    await agree();
    await press('Pay final fare difference');
    await screen.unmount();
  }
  expect(keys).toEqual([expect.stringMatching(/^[\da-f-]{36}$/), keys[0]]);
});

test('a card, the consent to its charge and a confirmed payment outlive one failed look at them', async () => {
  const { answers } = await open('COMPLETED', { [`GET ${trip}`]: paid, [`GET ${trip}/final`]: final });
  await agree();
  const known = { ...answers };
  for (const path of [`GET ${trip}`, 'GET /v1/paystack/live/billing']) answers[path] = 503;
  await act(async () => requestScreenRefresh());
  expect(screen.getByRole('checkbox')).toBeChecked();
  expect(screen.getByText('Card payment confirmed')).toBeOnTheScreen();
  Object.assign(answers, known);
  await act(async () => requestScreenRefresh());
  expect(screen.getByRole('checkbox')).toBeChecked();
});

test('a rider who paid before a driver left, and got no other, reads what comes back', async () => {
  const refund = { state: 'PROCESSED', refund_amount_cents: 8850, cancellation_fee_cents: 0 };
  await open('NO_DRIVER_FOUND', { [`GET ${trip}`]: paid, [`GET ${trip}/refund`]: { ...live, refund } });
  expect(await screen.findByText('Paystack reports the R88.50 refund as processed.')).toBeOnTheScreen();
});

test.each([
  ['still being checked', { ...live, verification_pending: true }, /^Paystack is still checking/],
  ['not to be paid again', 503, /^Could not confirm this adjustment/],
])(
  'a difference that the bank declined in the end isn’t called %s beside its payment',
  async (_, answer, said) => {
    const { answers } = await open('COMPLETED', {
      [`GET ${trip}`]: paid,
      [`GET ${trip}/final`]: {
        ...live,
        settlement: { status: 'ADJUSTMENT_PENDING' },
        adjustment_operation: { id: 'o2', state: 'UNKNOWN' },
      },
      [`POST ${trip}/final-adjustment/check`]: answer,
    });
    await press('Check same adjustment');
    expect(screen.getByText(said)).toBeOnTheScreen();
    answers[`GET ${trip}/final`] = { ...final, adjustment_operation: { id: 'o2', state: 'PAYMENT_FAILED' } };
    await act(async () => requestScreenRefresh());
    expect(screen.getByRole('button', { name: 'Pay final fare difference' })).toBeOnTheScreen();
    expect(screen.queryByText(said)).toBeNull();
  },
);

test('a rider who comes back to a difference reads that the bank declined it', async () => {
  const declined = { ...final, adjustment_operation: { id: 'o2', state: 'PAYMENT_FAILED' } };
  await open('COMPLETED', { [`GET ${trip}`]: paid, [`GET ${trip}/final`]: declined });
  expect(await screen.findByText(/^The bank declined your last payment/)).toBeOnTheScreen();
});

test('after a lost answer and a declined card, another card is charged for the difference', async () => {
  const { answers } = await open('COMPLETED', { [`GET ${trip}`]: paid, [`GET ${trip}/final`]: final });
  const keys: unknown[] = [];
  answers[`POST ${trip}/final-adjustment`] = (sent: unknown) => {
    keys.push(Object(sent).payment_request_key);
    const settlement = { status: 'ADJUSTMENT_PENDING' };
    answers[`GET ${trip}/final`] = {
      ...live,
      settlement,
      adjustment_operation: { id: 'o2', state: 'UNKNOWN' },
    };
    throw new TypeError('Network request failed');
  };
  await agree();
  await press('Pay final fare difference');
  answers[`GET ${trip}/final`] = { ...final, adjustment_operation: { id: 'o2', state: 'PAYMENT_FAILED' } };
  await act(async () => requestScreenRefresh());
  await agree();
  await press('Pay final fare difference');
  expect(new Set(keys).size).toBe(2);
});
