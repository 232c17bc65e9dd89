import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';
import { type PaystackTrip, paystackTripView, readPaystackTrip } from './paystackTrip';

const live: PaystackTrip = { ok: true, environment: 'live', payment_confirmed: true };
const operation = (state: string, more = {}) => ({ operation: { id: 'op', state, ...more } });
const booking = (status: string) => ({ booking: { status } });

test.each<[PaystackTrip | null, string, string]>([
  [null, 'Card status unavailable', 'pending'],
  [live, 'Card selected for this ride', 'pending'],
  [{ ...live, ...operation('PAID') }, 'Card payment confirmed', 'confirmed'],
  [{ ...live, environment: 'test', ...operation('PAID') }, 'TEST card payment confirmed', 'confirmed'],
  [{ ...live, ...operation('PAID'), payment_confirmed: false }, 'Card selected for this ride', 'pending'],
  [{ ...live, ...operation('PAYMENT_FAILED'), ...booking('RELEASED') }, 'Card payment failed', 'failed'],
  [{ ...live, ...operation('PAYMENT_FAILED') }, 'Card retry ready', 'pending'],
  [{ ...live, ...operation('SENDING', { requires_review: true }) }, 'Card payment needs review', 'pending'],
  [{ ...live, ...operation('CUSTOMER_ACTION_REQUIRED') }, 'Card payment needs action', 'pending'],
  [{ ...live, ...booking('CHARGE_PENDING') }, 'Checking card payment', 'pending'],
])('the charge %j reads "%s"', (record, title, flag) => {
  const view = paystackTripView(record);
  expect(view.title).toBe(title);
  expect((['confirmed', 'failed', 'pending'] as const).filter((name) => view[name])).toEqual([flag]);
});

test('only a ride that has no live record is looked up among the test payments', async () => {
  const history = { ok: true, environment: 'test', live_enabled: false };
  const read = (first: unknown, second: unknown = history) => {
    const request = jest.fn();
    for (const answer of [first, second])
      if (answer instanceof Error) request.mockRejectedValueOnce(answer);
      else request.mockResolvedValueOnce(answer);
    return readPaystackTrip({ request } as unknown as ApiClient, 'j1');
  };
  const missing = new ApiError('PAYSTACK_TRIP_LIVE_UNAVAILABLE', 404);
  await expect(read(missing)).resolves.toEqual(history);
  await expect(read(missing, { ...history, live_enabled: true })).rejects.toThrow('Historical card payment');
  await expect(read(history)).rejects.toThrow('Live card payment status is unavailable');
  await expect(read(new ApiError('PAYSTACK_LIVE_UNAVAILABLE', 503))).rejects.toThrow('PAYSTACK_LIVE');
  await expect(read(new ApiError('JOB_NOT_FOUND', 404))).rejects.toThrow('JOB_NOT_FOUND');
});
