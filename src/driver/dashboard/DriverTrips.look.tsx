/*
 * Sample states of the trip list and of the past-trip page, exported under a name for each. `list`
 * and `past` supply the common props, so an entry gives only what sets it apart.
 */
import type { Job } from '../../core/trip';
import { HomeHeader } from '../../ui/headers';
import { Page } from '../../ui/layout';
import type { Looks } from '../../ui/look/Stage';
import { DriverTripHistoryJourney } from './DriverTripHistoryJourney';
import { DriverTripsHistory } from './DriverTripsHistory';

const press = () => undefined;
const header = <HomeHeader role="driver" onProfile={press} />;
const ride = {
  id: 'j1',
  job_status: 'COMPLETED',
  pickup_address: '12 Jan Shoba Street, Hatfield',
  dropoff_address: 'Menlyn Park, Atterbury Road',
  completed_at: '2026-03-01T10:00:00Z',
  payment_method: 'CASH',
  final_total_cents: 7840,
  final_driver_earnings_cents: 6032,
};
/**
 * The second ride takes the parcel icon through its service code. The third has null earnings, so
 * its row shows no amount.
 */
const jobs = [
  ride,
  { ...ride, id: 'j2', service_code: 'SEND', dropoff_address: '4 Protea Road, Centurion' },
  { ...ride, id: 'j3', job_status: 'CANCELLED', final_driver_earnings_cents: null },
] as Job[];
/**
 * `more` is spread last, so it overrides the default jobs and loading flag.
 */
const list = (more: object) => (
  <Page header={header}>
    <DriverTripsHistory jobs={jobs} loading={false} onOpen={press} {...more} />
  </Page>
);
/**
 * The request ignores its path: a resolved one fills the panel, a rejected one leads to the retry
 * button.
 */
const past = (request: () => Promise<Record<string, unknown>>) => (
  <DriverTripHistoryJourney api={{ request }} id="j1" header={header} onBack={press} />
);
export default {
  trips: list({ onMore: press }),
  none: list({ jobs: [] }),
  loading: list({ jobs: [], loading: true }),
  'past-trip': past(async () => ({ job: ride })),
  'past-trip-failed': past(() => Promise.reject(new Error('Your connection was interrupted.'))),
} satisfies Looks;
