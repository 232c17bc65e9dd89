import type { Job } from '../../core/records/trip';
import { ride } from '../../trip/sampleRide';
import { cashToCollect, collectionText, outcomeTexts, rideOutcome } from './outcome';

const amounts = {
  final_total_cents: 19_250,
  cancellation_fee_cents: 2500,
  final_driver_earnings_cents: 15_400,
};
test.each<[Partial<Job>, boolean, string, string]>([
  [{ job_status: 'COMPLETED' }, false, 'Trip completed', 'R154.00'],
  [
    { job_status: 'COMPLETED', final_driver_earnings_cents: null },
    false,
    'Trip completed',
    'Awaiting confirmation',
  ],
  // The rider's fee is shared.
  [{ job_status: 'CANCELLED' }, false, 'Cancellation confirmed', 'R154.00'],
  [{ job_status: 'ENDED_EARLY' }, false, 'Trip ended early', 'R192.50'],
  [
    { job_status: 'ENDED_EARLY', ending_disposition: 'REVIEW_PENDING' },
    false,
    'Fare under review',
    'Awaiting review',
  ],
  [{ job_status: 'CANCELLED' }, true, 'Assignment released', 'No driver compensation'],
  [{ job_status: 'SEARCHING' }, true, 'Assignment released', 'No driver compensation'],
])('%j, released: %s, ends with "%s" and %s', (changes, released, heading, value) => {
  const job = { ...ride, ...amounts, ...changes };
  expect(outcomeTexts(job, rideOutcome(job, released))).toMatchObject({ heading, value });
});

test.each<[Partial<Job>, number | undefined]>([
  [{ job_status: 'COMPLETED' }, 19_250],
  [{ job_status: 'COMPLETED', final_total_cents: null }, undefined],
  [{ job_status: 'COMPLETED', payment_method: 'CARD' }, 0],
  [{ job_status: 'ENDED_EARLY' }, 19_250],
  [{ job_status: 'ENDED_EARLY', ending_disposition: 'WAIVED' }, 0],
  [{ job_status: 'ENDED_EARLY', ending_disposition: 'REVIEW_PENDING' }, 0],
  [{ job_status: 'CANCELLED' }, 0],
])('of a ride that is %j the driver collects %s cents', (changes, cents) => {
  const job = { ...ride, ...amounts, ...changes };
  expect(cashToCollect(job, rideOutcome(job, false))).toBe(cents);
});

test.each<[Partial<Job>, RegExp]>([
  [{}, /^Cash collection not/],
  [{ final_total_cents: null }, /^Cash collection not/],
  [{ payment_method: 'CARD' }, /^Payment collection not/],
  [{ ending_disposition: 'WAIVED', final_total_cents: 0 }, /^Nothing to collect/],
  [{ ending_disposition: 'WAIVED', final_total_cents: 0, payment_method: 'CARD' }, /^Nothing to collect/],
  [{ ending_disposition: 'REVIEW_PENDING' }, /^Fare review/],
])('a ride that ended early and is %j says %s', (changes, text) => {
  const job = { ...ride, ...amounts, job_status: 'ENDED_EARLY', ...changes };
  const outcome = rideOutcome(job, false);
  expect(collectionText(job, outcome, cashToCollect(job, outcome))).toMatch(text);
});
