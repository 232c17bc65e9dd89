import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { BookingProps } from './Booking';
import type { Plan } from './plan';
import { cleared, pricedPlan, quoteOf, tiers } from './samplePlan';
import { useBooking } from './useBooking';

jest.mock('../../platform/permissions', () => ({ readPermission: async () => ({ status: 'denied' }) }));

const pricing = {
  base_fare_cents: 0,
  minimum_fare_cents: 0,
  per_km_cents: 0,
  per_minute_cents: 0,
  booking_fee_cents: 0,
};
const answers: Record<string, object> = {
  '/v1/ride-catalogue': { ok: true, tiers: tiers.map((tier) => ({ ...tier, pricing })) },
  '/v1/quotes': { quote: quoteOf() },
  '/v1/rider/booking-eligibility': { ...cleared, verified_identity: true, night_booking_cleared: true },
};
const request = async (path: string) => answers[path] ?? Promise.reject(new Error('Nothing else answers.'));
const api = { epoch: 1, session: { user: { id: 'u1' } }, request } as unknown as ApiClient;

/** Held back for a Security Check, the rider looked at another ride; meanwhile they were approved. */
async function approvedWhilePlanning(at: Partial<Plan>, props: Partial<BookingProps> = {}) {
  AppState.currentState = 'active';
  const { result } = await renderHook(() => useBooking({ api, ...props } as BookingProps));
  await act(async () => result.current.change({ ...pricedPlan, held: true, open: true, ...at }));
  await waitFor(() => expect(result.current.service.security.data?.verified_identity).toBe(true));
  return result;
}

test('whoever closes their plan isn’t put back into it', async () => {
  const planner = await approvedWhilePlanning({ step: 'locations' });
  await act(async () => planner.current.back());
  expect(planner.current.plan.open).toBe(false);
});

test('whoever was refused a ride still reads why', async () => {
  const onBook = () =>
    new Promise<void>((_, fail) => {
      setTimeout(() => fail(new ApiError('SERVICE_AREA_CLOSED', 409)), 20);
    });
  const planner = await approvedWhilePlanning({ step: 'review' }, { onBook });
  await act(() => planner.current.order());
  await act(async () => undefined);
  expect(planner.current.error).not.toBe('');
});
