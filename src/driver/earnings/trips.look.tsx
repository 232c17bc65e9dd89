import type { Job } from '../../core/records/trip';
import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import { PastTripView, type PastTripViewProps } from './PastTripView';
import { TripsView, type TripsViewProps } from './TripsView';
import { tripsByDay } from './tripsByDay';

const press = () => undefined;
const header = <HomeHeader role="driver" onProfile={press} />;
const ride = {
  id: 'j1',
  job_status: 'COMPLETED',
  vehicle_tier_code: 'ECONOMY',
  pickup_address: '12 Jan Shoba Street, Hatfield',
  dropoff_address: 'Menlyn Park, Atterbury Road',
  started_at: '2026-03-01T09:35:00Z',
  completed_at: '2026-03-01T10:00:00Z',
  payment_method: 'CASH',
} as Job;
const broughtBack = {
  service_code: 'SEND',
  courier_status: { breakdown_reported: true, return_verified: true, return_completed: true },
};
const jobs: Job[] = [
  ride,
  { ...ride, id: 'j2', completed_at: '2026-03-01T08:00:00Z' },
  { ...ride, ...broughtBack, id: 'j4' },
  { ...ride, id: 'j3', job_status: 'CANCELLED', completed_at: null, created_at: '2026-02-28T18:00:00Z' },
];
const none: TripsViewProps = {
  header,
  days: [],
  filter: { chip: 'All', range: null },
  earned: new Map([['j1', 6032]]),
  recordedSince: 0,
  loading: false,
  error: '',
  older: false,
  onOpen: press,
  onChip: press,
  onAllDates: press,
  onChooseDates: press,
};
const days = tripsByDay(jobs, none.filter);

const read = { loading: false, error: '' };
const money = {
  total_credited_cents: 8032,
  breakdown: {
    fare_cents: 7840,
    commission_cents: 1508,
    booking_fee_cents: 300,
    net_fare_earnings_cents: 6032,
  },
  tip: {
    live_integration_verified: true,
    credited_cents: 2000,
    payment_method: 'CARD',
    entries: [{ id: 't', credited_at: '2026-03-02T10:00:00Z', amount_cents: 2000 }],
  },
};
const past = (change: Partial<PastTripViewProps>) => (
  <PastTripView
    view="details"
    header={header}
    trip={{ ...read, data: ride }}
    earnings={{ ...read, data: money }}
    onBack={press}
    onView={press}
    onRetryTrip={press}
    onRetryEarnings={press}
    onOpenLive={press}
    onSupport={press}
    {...change}
  />
);
const pending = { ...read, data: {} };

export default {
  trips: <TripsView {...none} days={days} onMore={press} older />,
  'trips, none': <TripsView {...none} />,
  'trips, loading': <TripsView {...none} loading older onMore={press} />,
  'trips, older ones failed': (
    <TripsView {...none} days={days} error="Your connection was interrupted." onMore={press} />
  ),
  'past trip': past({}),
  'past trip, a parcel brought back': past({ trip: { ...read, data: { ...ride, ...broughtBack } } }),
  'past trip, cancelled': past({
    trip: { ...read, data: { ...ride, job_status: 'CANCELLED' } },
    earnings: pending,
  }),
  'past trip, still running': past({ trip: { ...read, data: { ...ride, job_status: 'IN_PROGRESS' } } }),
  'past trip, failed': past({ trip: { ...read, data: undefined, error: 'x' } }),
  breakdown: past({ view: 'breakdown' }),
  'breakdown, pending': past({ view: 'breakdown', earnings: pending }),
  'breakdown, failed': past({ view: 'breakdown', earnings: { ...read, data: undefined, error: 'x' } }),
  tip: past({ view: 'tip' }),
  'tip, none': past({ view: 'tip', earnings: pending }),
} satisfies Looks;
