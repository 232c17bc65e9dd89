import type { Job } from '../../core/records/trip';
import {
  activityFare,
  activityFilterChips,
  activityFilterScope,
  activityStatus,
  emptyActivityFilters,
  matchesActivity,
  ownedActivityJobs,
} from './activityRules';

const trip = (more: Partial<Job> = {}): Job => ({
  id: 'a',
  rider_user_id: 'u1',
  job_status: 'COMPLETED',
  service_code: 'RIDE',
  stops: [],
  created_at: '2026-06-01T08:00:00Z',
  updated_at: '2026-06-01T09:00:00Z',
  pickup_address: 'Rose Street, Bo-Kaap',
  dropoff_address: 'Long Street, Cape Town',
  ...more,
});
const scheduled = (id: string, at: string) =>
  trip({ id, job_status: 'SEARCHING', booking_mode: 'SCHEDULED', scheduled_pickup_at: at });
const review = { ending_disposition: 'REVIEW_PENDING' };

test.each([
  ['one that ended between two reads', trip({ job_status: 'IN_PROGRESS' }), trip(), 'COMPLETED'],
  ['the same, read the other way round', trip(), trip({ job_status: 'IN_PROGRESS' }), 'COMPLETED'],
  [
    'one that changed later, though it runs',
    trip(),
    trip({ job_status: 'IN_PROGRESS', updated_at: '2026-06-02T09:00:00Z' }),
    'IN_PROGRESS',
  ],
])('a trip that comes twice stands as it is now: %s', (_, first, second, status) => {
  expect(ownedActivityJobs([first, second], 'u1').map(({ job_status }) => job_status)).toEqual([status]);
});

test('what runs comes first, then the next one planned, then the past; nobody else’s trips', () => {
  const jobs = [
    trip({ id: 'old', created_at: '2026-01-01T08:00:00Z' }),
    trip({ id: 'b' }),
    trip({ id: 'a' }),
    scheduled('later', '2027-02-01T08:00:00Z'),
    scheduled('soon', '2027-01-05T08:00:00Z'),
    trip({ id: 'running', job_status: 'IN_PROGRESS' }),
    trip({ id: 'theirs', rider_user_id: 'u2' }),
  ];
  expect(ownedActivityJobs(jobs, 'u1').map(({ id }) => id)).toEqual([
    'running',
    'soon',
    'later',
    'a',
    'b',
    'old',
  ]);
});

test.each<[string, Partial<Job>, string, ReturnType<typeof activityFare>]>([
  ['ended', { final_total_cents: 12500 }, 'Completed', { label: 'Final fare', cents: 12500 }],
  ['ended without a fare', {}, 'Completed', { label: 'Final fare unavailable' }],
  ['in review', { ...review, final_total_cents: 1 }, 'Fare review', { label: 'Fare under review' }],
  [
    'waived',
    { job_status: 'CANCELLED', ending_disposition: 'WAIVED' },
    'Cancelled',
    { label: 'Fare waived', cents: 0 },
  ],
  [
    'cancelled for nothing',
    { job_status: 'CANCELLED', cancellation_fee_cents: 0 },
    'Cancelled',
    { label: 'Cancellation fee', cents: 0 },
  ],
  ['in dollars', { currency: 'USD', final_total_cents: 900 }, 'Completed', { label: 'Fare unavailable' }],
  ['without a driver', { job_status: 'NO_DRIVER_FOUND' }, 'No driver found', { label: 'No ride completed' }],
  [
    'running at an odd price',
    { job_status: 'IN_PROGRESS', quoted_total_cents: 12.5 },
    'Ride in progress',
    { label: 'Booked estimate' },
  ],
  ['a parcel', { service_code: 'SEND', final_total_cents: 900 }, 'Completed', { label: 'Delivery totals' }],
])('a trip that is %s', (_, more, status, fare) => {
  expect(activityStatus(trip(more))).toBe(status);
  expect(activityFare(trip(more))).toEqual(fare);
});

test.each<[string, Partial<Job>, string, Partial<typeof emptyActivityFilters>, boolean]>([
  ['words of any case', {}, '  BO-KAAP  rose ', {}, true],
  ['a word that is nowhere', {}, 'rose durban', {}, false],
  ['rides only', { service_code: 'SEND' }, '', { service: 'RIDE' }, false],
  ['completed ones, though in review', review, '', { status: 'COMPLETED' }, false],
  ['reviews', review, '', { status: 'FARE_REVIEW' }, true],
  ['completed ones, though ended early', { job_status: 'ENDED_EARLY' }, '', { status: 'COMPLETED' }, false],
  ['a Family’s only', {}, '', { order: 'FAMILY' }, false],
])('the past, narrowed to %s', (_, more, query, filters, shown) => {
  const wanted = { ...emptyActivityFilters, ...filters };
  expect(matchesActivity(trip(more), query, 'past', wanted)).toBe(shown);
  expect(matchesActivity(trip(more), query, 'upcoming', wanted)).toBe(false);
});

test('a status leads to the tab on which it can stand', () => {
  const at = (status: typeof emptyActivityFilters.status) =>
    activityFilterScope({ ...emptyActivityFilters, status }, 'upcoming');
  expect([at('ALL'), at('SCHEDULED'), at('CANCELLED')]).toEqual(['upcoming', 'upcoming', 'past']);
  const chips = activityFilterChips({ order: 'FAMILY', service: 'ALL', status: 'CANCELLED' });
  expect(chips.map(({ label }) => label)).toEqual(['Family', 'Cancelled']);
});
