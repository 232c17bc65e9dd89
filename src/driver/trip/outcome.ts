import type { Job } from '../../core/records/trip';
import { partedUnpaid } from '../../trip/journey';
import { paidBefore } from '../../trip/payment';
import type { JobEnding } from '../../trip/tripRecords';
import { money } from '../../ui/formats/money';
import type { IconName } from '../../ui/Icon';

/** How a ride ended for its driver, who gave it up (`released`) or lost it (`taken`) before it began. */
export type Outcome = 'released' | 'taken' | 'review' | 'cancelled' | 'endedEarly' | 'completed';
export type Release = Extract<Outcome, 'released' | 'taken'>;

export function rideOutcome(job: Job, release?: Release): Outcome {
  if (release) return release;
  const early = job.job_status === 'ENDED_EARLY';
  if (early && job.ending_disposition === 'REVIEW_PENDING') return 'review';
  if (job.job_status === 'CANCELLED') return 'cancelled';
  return early ? 'endedEarly' : 'completed';
}

/**
 * Whether the fare is settled as the rider leaves the car, however they pay. A fare under review isn't, nor is what
 * comes of it later: that is paid to Vuro.
 */
export function settledInCar(job: Job, outcome: Outcome, ending?: JobEnding | null): boolean {
  const here = job.ending_disposition !== 'WAIVED' && !partedUnpaid(job, ending);
  return outcome === 'completed' || (outcome === 'endedEarly' && here);
}

/** What the rider of this ride still hands over in cash, in cents; undefined until that is known. */
export const cashToCollect = (job: Job, outcome: Outcome, ending?: JobEnding | null): number | undefined =>
  job.payment_method === 'CASH' && settledInCar(job, outcome, ending)
    ? (job.final_total_cents ?? undefined)
    : 0;

export const unconfirmedPayment = (method: string | null | undefined) =>
  method === 'CASH'
    ? 'Cash collection not independently confirmed'
    : 'Payment collection not confirmed by this receipt';

export const nothingDue = 'Nothing to collect from the rider';

/** What is known of the payment of a ride that wasn't driven to its end. */
export function collectionText(job: Job, outcome: Outcome, ending?: JobEnding | null): string {
  if (outcome === 'review') return 'Fare review pending';
  const due = settledInCar(job, outcome, ending) && !paidBefore(job) && job.final_total_cents !== 0;
  return due ? unconfirmedPayment(job.payment_method) : nothingDue;
}

type Mark = { icon: IconName; mood: 'good' | 'warn' | 'calm' };
type OutcomeTexts = Mark & {
  title: string;
  heading: string;
  sentence: string;
  /** The card with the amount that matters. */
  label: string;
  value: string;
  note?: string;
};

export function outcomeTexts(job: Job, outcome: Outcome): OutcomeTexts {
  const { cancellation_fee_cents: fee, final_total_cents: amount, final_driver_earnings_cents: share } = job;
  const confirmed = (cents: typeof amount) => (cents == null ? 'Awaiting confirmation' : money(cents));
  switch (outcome) {
    case 'released':
      return {
        icon: 'close',
        mood: 'calm',
        title: 'Assignment cancelled',
        heading: 'Assignment released',
        sentence: 'Your Driver assignment ended. The Rider booking may continue with another Driver.',
        label: 'CANCELLATION OUTCOME',
        value: 'No driver compensation',
      };
    case 'taken':
      return {
        icon: 'alert',
        mood: 'warn',
        title: 'Assignment ended',
        heading: 'This ride is no longer yours',
        sentence: `${paidBefore(job) ? 'That happens when the rider’s card is declined. ' : ''}Don’t drive on to the pickup.`,
        label: 'ASSIGNMENT OUTCOME',
        value: 'No driver compensation',
      };
    case 'review':
      return {
        icon: 'alert',
        mood: 'warn',
        title: 'Trip ended early',
        heading: 'Fare under review',
        sentence: paidBefore(job)
          ? 'The rider’s card was charged before the ride. Vuro will review the fare.'
          : 'Vuro will review the fare before payment is due.',
        label: 'FARE STATUS',
        value: 'Awaiting review',
        note: 'No new payment or wallet charge is posted during review.',
      };
    case 'cancelled':
      return {
        icon: 'close',
        mood: 'calm',
        title: 'Trip cancelled',
        heading: 'Cancellation confirmed',
        sentence: 'Only Vuro-confirmed cancellation amounts are shown.',
        label: 'CANCELLATION PAYMENT',
        value: confirmed(fee),
        // The driver doesn't get the whole fee.
        note: fee ? `Your share: ${share == null ? 'not confirmed yet' : money(share)}` : undefined,
      };
    case 'endedEarly':
      return {
        icon: 'alert',
        mood: 'warn',
        title: 'Trip ended early',
        heading: 'Trip ended early',
        sentence: 'The early ending was confirmed by Vuro.',
        label: 'FINAL RIDER FARE',
        value: confirmed(amount),
        note: share == null ? undefined : `Your share: ${money(share)}`,
      };
    case 'completed':
      return {
        icon: 'check',
        mood: 'good',
        title: 'Trip completed',
        heading: 'Trip completed',
        sentence: 'Your trip was successfully completed.',
        label: 'YOUR DRIVER EARNINGS',
        value: confirmed(share),
        note: `Confirmed earnings · Rider fare ${amount == null ? 'unavailable' : money(amount)}`,
      };
  }
}
