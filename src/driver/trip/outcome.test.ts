import type { Job } from '../../core/trip';
import { ride } from '../../trip/sampleRide';
import { outcomeTexts, rideOutcome } from './outcome';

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
