import { act, render, waitFor } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { BookingProps } from '../../rider/booking/Booking';
import { cleared, held, pricedPlan, quoteOf, rosebank } from '../../rider/booking/samplePlan';
import { readRiderTripDraft } from '../../rider/booking/tripDraft';
import { type Planner, useBooking } from '../../rider/booking/useBooking';
import { useRiderShell } from './useRiderShell';

jest.mock('../../platform/permissions', () => ({
  readPermission: async () => ({ status: 'denied', precise: false, canAsk: false }),
}));

/** It turns six in the evening while the request is on its way. */
let night: boolean;
const answers: Record<string, () => object> = {
  '/v1/rider/jobs': () => ({ jobs: [], next_offset: null }),
  '/v1/rider/booking-availability': () => ({ ok: true, can_plan: true }),
  '/v1/courier/booker-balance': () => ({ ok: true, booking_blocked: false }),
  '/v1/rider/booking-eligibility': () => (night ? held : cleared),
  '/v1/ride-catalogue': () => ({ ok: true, tiers: catalogue }),
  '/v1/ride-share/requests': () => {
    night = true;
    throw new ApiError('RIDER_SECURITY_VERIFICATION_REQUIRED', 403);
  },
};
const catalogue = [
  {
    code: 'COMFORT',
    name: 'Comfort',
    max_passengers: 3,
    service_code: 'RIDE',
    bookable: true,
    pricing: {
      base_fare_cents: 0,
      minimum_fare_cents: 0,
      per_km_cents: 0,
      per_minute_cents: 0,
      booking_fee_cents: 0,
    },
  },
];
const api = {
  epoch: 1,
  session: { user: { id: 'u1' } },
  request: async (path: string) => answers[path.split('?')[0] ?? '']?.() ?? {},
} as unknown as ApiClient;

let planner: Planner;
function Planning(props: Partial<BookingProps>) {
  const now = useBooking({ api, ...props } as BookingProps);
  useLayoutEffect(() => {
    planner = now;
  });
  return null;
}
function Home() {
  const { plannerAlive, requests } = useRiderShell({ api, tab: 'home', onTab: jest.fn(), restricted: false });
  return plannerAlive ? <Planning onRideShare={requests.submitRideShare} /> : null;
}

test('a shared ride that the service holds back for a Security Check is still planned after it', async () => {
  AppState.currentState = 'active';
  night = false;
  await render(<Home />);
  await waitFor(() => expect(planner).toMatchObject({ locked: false, offer: { tiersCurrent: true } }));
  const quote = { ...quoteOf(), ride_share: true };
  await act(async () => planner.note({ ...pricedPlan, rideShare: true, quote }));
  await act(() => planner.order());
  expect(planner.plan).toMatchObject({ destination: rosebank, rideShare: true, check: { kind: 'night' } });
  expect(await readRiderTripDraft('u1')).toMatchObject({ destination: rosebank, rideShare: true });
});
