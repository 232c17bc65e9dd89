import type { Job } from '../../core/records/trip';
import { ride } from '../../trip/sampleRide';
import type { JobEnding } from '../../trip/tripRecords';
import { cashToCollect, collectionText, outcomeTexts, type Release, rideOutcome } from './outcome';

const amounts = {
  final_total_cents: 19_250,
  cancellation_fee_cents: 2500,
  final_driver_earnings_cents: 15_400,
};
test.each<[Partial<Job>, Release | undefined, string, string]>([
  [{ job_status: 'COMPLETED' }, undefined, 'Trip completed', 'R154.00'],
  [
    { job_status: 'COMPLETED', final_driver_earnings_cents: null },
    undefined,
    'Trip completed',
    'Awaiting confirmation',
  ],
  [{ job_status: 'CANCELLED' }, undefined, 'Cancellation confirmed', 'R25.00'],
  [{ job_status: 'ENDED_EARLY' }, undefined, 'Trip ended early', 'R192.50'],
  [
    { job_status: 'ENDED_EARLY', ending_disposition: 'REVIEW_PENDING' },
    undefined,
    'Fare under review',
    'Awaiting review',
  ],
  [{ job_status: 'CANCELLED' }, 'released', 'Assignment released', 'No driver compensation'],
  [{ job_status: 'SEARCHING' }, 'released', 'Assignment released', 'No driver compensation'],
  [{ payment_method: 'CARD' }, 'taken', 'This ride is no longer yours', 'No driver compensation'],
])('%j, lost by being %s, ends with "%s" and %s', (changes, release, heading, value) => {
  const job = { ...ride, ...amounts, ...changes };
  expect(outcomeTexts(job, rideOutcome(job, release))).toMatchObject({ heading, value });
});

test.each<[Partial<Job>, string | undefined]>([
  [{ final_driver_earnings_cents: 2000 }, 'Your share: R20.00'],
  [{ final_driver_earnings_cents: null }, 'Your share: not confirmed yet'],
  [{ cancellation_fee_cents: 0 }, undefined],
])('of the fee of a cancelled ride that is %j the driver reads %s', (changes, note) => {
  const job = { ...ride, ...amounts, job_status: 'CANCELLED' as const, ...changes };
  expect(outcomeTexts(job, 'cancelled').note).toBe(note);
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
  expect(cashToCollect(job, rideOutcome(job))).toBe(cents);
});

test.each<[Partial<Job>, RegExp]>([
  [{}, /^Cash collection not/],
  [{ final_total_cents: null }, /^Cash collection not/],
  [{ payment_method: 'CARD' }, /^Nothing to collect/],
  [{ payment_method: 'PAYSHAP_DIRECT' }, /^Payment collection not/],
  [{ ending_disposition: 'WAIVED', final_total_cents: 0 }, /^Nothing to collect/],
  [{ ending_disposition: 'WAIVED', final_total_cents: 0, payment_method: 'CARD' }, /^Nothing to collect/],
  [{ ending_disposition: 'REVIEW_PENDING' }, /^Fare review/],
])('a ride that ended early and is %j says %s', (changes, text) => {
  const job = { ...ride, ...amounts, job_status: 'ENDED_EARLY' as const, ...changes };
  expect(collectionText(job, rideOutcome(job))).toMatch(text);
});

test.each(['CASH', 'PAYSHAP_DIRECT'])(
  'a fare by %s that a review named afterwards is not the driver’s to collect',
  (payment_method) => {
    const job = { ...ride, ...amounts, job_status: 'ENDED_EARLY' as const, payment_method };
    const ending = { reason_code: 'VEHICLE_ISSUE', disposition: 'REVIEW_PENDING' } as JobEnding;
    expect(collectionText(job, 'endedEarly', ending)).toMatch(/^Nothing to collect/);
    expect(cashToCollect(job, 'endedEarly', ending)).toBe(0);
  },
);
