import { fakeBackend } from '../../core/fakeBackend';
import { readPaystackTrip } from '../../trip/paystackTrip';
import { ride } from '../../trip/sampleRide';
import { paymentView } from './useRidePayment';

test.each([
  ['before a driver was found', { booking: { status: 'READY' } }, /charges the selected/],
  [
    'after its card was refused',
    { booking: { status: 'RELEASED' }, operation: { id: 'o1', state: 'PAYMENT_FAILED' } },
    /can be retried/,
  ],
])('a ride that was cancelled %s announces no charge any more', async (_, record, promise) => {
  const { api } = fakeBackend({
    [`GET /v1/paystack/live/trips/${ride.id}`]: { ok: true, environment: 'live', ...record },
  });
  const job = {
    ...ride,
    payment_method: 'CARD',
    job_status: 'CANCELLED' as const,
    cancellation_fee_cents: 0,
  };
  const card = await readPaystackTrip(api, ride.id);
  expect(paymentView(job, { card }, { fresh: true }).detail).not.toMatch(promise);
});

test('a fee that the wallet paid is a payment, though the bank never decided about the card', async () => {
  const job = {
    ...ride,
    payment_method: 'CARD',
    job_status: 'CANCELLED' as const,
    cancellation_fee_cents: 2500,
  };
  const card = {
    ok: true,
    environment: 'live',
    booking: { status: 'RELEASED' },
    operation: { id: 'o1', state: 'PAYMENT_FAILED' },
  } as const;
  expect(paymentView(job, { card }, { fresh: true })).toMatchObject({
    title: 'Vuro Wallet payment',
    detail: expect.stringMatching('R25.00 was taken from your Vuro Wallet'),
  });
});

test('the receipt of a cancelled ride says what goes back to the card that had paid', () => {
  const job = {
    ...ride,
    payment_method: 'CARD',
    job_status: 'CANCELLED' as const,
    cancellation_fee_cents: 0,
  };
  const live = { ok: true, environment: 'live' } as const;
  const card = { ...live, payment_confirmed: true, operation: { id: 'o1', state: 'PAID' } };
  const refund = { ...live, refund: { state: 'PENDING', refund_amount_cents: 8850 } };
  expect(paymentView(job, { card, refund })).toMatchObject({
    title: 'Refund pending',
    detail: expect.stringMatching('R88.50'),
  });
});
