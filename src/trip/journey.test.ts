import type { Job } from '../core/records/trip';
import {
  feedbackOptions,
  journeyDate,
  journeyDriverRating,
  journeyFare,
  journeyFareLines,
  journeyPaymentView,
  partedUnpaid,
  pendingJourneyChange,
  ratingsForJourney,
  savedJourneyRating,
} from './journey';
import type { JourneyRatings } from './journeyRatings';
import type { JobPayment } from './payment';

const ride: Job = {
  id: 'j1',
  job_status: 'COMPLETED',
  service_code: 'RIDE',
  rider_user_id: 'rider',
  driver_user_id: 'driver',
  payment_method: 'CASH',
  final_total_cents: 11_500,
  final_transport_fare_cents: 10_000,
  booking_fee_cents: 1500,
  priority_surcharge_cents: 0,
  waiting_fee_cents: 0,
  stop_wait_fee_cents: 0,
  actual_tolls_cents: 0,
  fare_adjustment_cents: 0,
  stops: [],
};

test.each<[string, Partial<Job>, number | null]>([
  ['completed ride', {}, 11_500],
  ['ride in another currency', { currency: 'USD' }, null],
  ['ride under review', { ending_disposition: 'REVIEW_PENDING' }, null],
  ['waived ride', { ending_disposition: 'WAIVED' }, 0],
  ['cancelled ride', { job_status: 'CANCELLED', cancellation_fee_cents: 2500 }, 2500],
  ['ride without a final fare', { final_total_cents: undefined }, null],
  ['ride with half a cent', { final_total_cents: 12.5 }, null],
  ['ride with a negative fare', { final_total_cents: -100 }, null],
])('the fare of a %s', (_, changes, cents) => {
  expect(journeyFare({ ...ride, ...changes })).toBe(cents);
});

const lines = [
  { label: 'Transport fare', cents: 10_000 },
  { label: 'Booking fee', cents: 1500 },
];
test.each<[string, Partial<Job>, unknown]>([
  ['add up', {}, lines],
  [
    'hold a discount',
    { fare_adjustment_cents: -500, final_total_cents: 11_000 },
    [...lines, { label: 'Fare adjustment', cents: -500 }],
  ],
  ['are a cent off', { final_total_cents: 11_501 }, null],
  ['lack one', { actual_tolls_cents: undefined }, null],
  ['hold a negative toll', { actual_tolls_cents: -1, final_total_cents: 11_499 }, null],
  ['belong to a cancelled ride', { job_status: 'CANCELLED', cancellation_fee_cents: 11_500 }, null],
])('fare lines that %s', (_, changes, shown) => {
  expect(journeyFareLines({ ...ride, ...changes })).toEqual(shown);
});

const rating = {
  id: 'r1',
  job_id: 'j1',
  rater_user_id: 'rider',
  rated_user_id: 'driver',
  rating_type: 'RIDER_RATES_DRIVER',
  score: 5,
  tags: [],
  submitted_at: '2026-03-02T10:00:00Z',
};
const ratings: JourneyRatings = {
  ok: true,
  job: { id: 'j1', job_status: 'COMPLETED' },
  my_rating: rating,
  counterparty_reputation: { user_id: 'driver', public_rating: 4.87, completed_jobs: 0 },
};

test('ratings count only for the ride as it is now, and for its rider', () => {
  expect(ratingsForJourney(ratings, ride, 'rider')).toBe(ratings);
  expect(ratingsForJourney(ratings, ride, 'someone')).toBeNull();
  expect(ratingsForJourney(ratings, { ...ride, job_status: 'PAYMENT_CAPTURED' }, 'rider')).toBeNull();
  expect(ratingsForJourney(ratings, { ...ride, id: 'j2' }, 'rider')).toBeNull();
});

test.each([
  [{}, true],
  [{ score: 4.5 }, false],
  [{ score: 6 }, false],
  [{ submitted_at: 'yesterday' }, false],
  [{ rating_type: 'DRIVER_RATES_RIDER' }, false],
  [{ rated_user_id: 'another driver' }, false],
])('a rating saved with %j shows: %s', (changes, shown) => {
  const saved = savedJourneyRating({ ...ratings, my_rating: { ...rating, ...changes } }, ride, 'rider');
  expect(Boolean(saved)).toBe(shown);
});

test("a driver's standing is that of this driver", () => {
  expect(journeyDriverRating(ratings, 'driver')).toEqual({ score: 4.87, completedTrips: 0 });
  expect(journeyDriverRating(ratings, 'another driver')).toBeUndefined();
});

test.each([
  [undefined, 'Select a star rating', 0],
  [0, 'Select a star rating', 0],
  [2.5, 'What went wrong?', 4],
  [4, 'What could be better?', 3],
  [5, 'What did you like best?', 3],
  [6, 'Select a star rating', 0],
])('%s stars ask "%s"', (score, prompt, tags) => {
  const options = feedbackOptions(score);
  expect([options.prompt, options.tags.length]).toEqual([prompt, tags]);
});

test('the last live change of this ride waits for an answer', () => {
  const now = Date.parse('2026-03-02T10:00:00Z');
  const change = (id: string, changes = {}) => ({
    id,
    route_change_status: 'PENDING',
    expires_at: '2026-03-02T10:00:01Z',
    proposed_stops: [],
    ...changes,
  });
  const answer = {
    ok: true as const,
    job_id: 'j1',
    route_changes: [
      change('first'),
      change('last'),
      change('expiring now', { expires_at: '2026-03-02T10:00:00Z' }),
      change('accepted', { route_change_status: 'ACCEPTED' }),
      change('of another ride', { job_id: 'j2' }),
    ],
  };
  expect(pendingJourneyChange(answer, 'j1', now)?.id).toBe('last');
  expect(pendingJourneyChange(answer, 'j2', now)).toBeUndefined();
});

const payment: JobPayment = {
  job_id: 'j1',
  job_status: 'COMPLETED',
  payment_method: 'CASH',
  currency: 'ZAR',
  status: 'NO_PAYMENT_DUE',
  amount_cents: 0,
};
const paidCard: JobPayment = {
  ...payment,
  payment_method: 'CARD',
  status: 'PAID',
  amount_cents: 11_500,
  payment_confirmed: true,
  confirmed_at: '2026-03-02T10:00:00Z',
  environment: 'LIVE',
  sandbox_only: false,
};
const card = { payment_method: 'CARD' };
test.each<[string, Partial<Job>, JobPayment | null, boolean, string, boolean]>([
  ['under review', { ending_disposition: 'REVIEW_PENDING' }, payment, true, 'Fare under review', false],
  ['free of charge', { final_total_cents: 0 }, payment, true, 'No payment due', false],
  ['free by one record only', {}, payment, true, 'Payment status needs checking', false],
  ['for cash', {}, null, true, 'Cash payment', false],
  ['by card, paid', card, paidCard, true, 'CARD payment confirmed', true],
  ['by card, read too long ago', card, paidCard, false, 'Card status unavailable', false],
  [
    'by card, recorded before it ended',
    card,
    { ...paidCard, job_status: 'IN_PROGRESS' },
    true,
    'Card status unavailable',
    false,
  ],
  [
    'from a family wallet',
    { payment_method: 'FAMILY_WALLET' },
    null,
    true,
    'Payment status unavailable',
    false,
  ],
])('payment of a ride %s', (_, changes, record, fresh, title, paid) => {
  const view = journeyPaymentView({ ...ride, ...changes }, record, { fresh });
  expect([view.title, view.paid]).toEqual([title, paid]);
});

test.each(['CASH', 'PAYSHAP_DIRECT'])('nobody pays a driver who has left by %s', (payment_method) => {
  const due = { ...ride, payment_method, cancellation_fee_cents: 2500 };
  const reviewed = { disposition: 'REVIEW_PENDING' };
  const views = [
    journeyPaymentView({ ...due, job_status: 'CANCELLED' }, null),
    journeyPaymentView({ ...due, job_status: 'ENDED_EARLY' }, null, { parted: partedUnpaid(due, reviewed) }),
  ];
  for (const { detail } of views) expect(detail).toMatch(/nothing to hand over/);
  expect(journeyPaymentView({ ...due, job_status: 'ENDED_EARLY' }, null).detail).toMatch(/your driver\./);
});

test("a ride's time is South African", () => {
  expect(journeyDate('2026-03-02T22:30:00Z')).toMatch(/3 Mar 2026 · 00:30 SAST$/);
  expect(journeyDate('')).toBe('Trip date unavailable');
});
