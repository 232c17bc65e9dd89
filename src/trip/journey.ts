import { isCompleted, isFinished, type Job } from '../core/records/trip';
import { dateZA, timeZA } from '../ui/formats/times';
import type { JourneyRatings } from './journeyRatings';
import { cardPaymentView, type JobPayment, takenFromWallet } from './payment';
import type { RouteChange, RouteChanges } from './routeChange';
import type { JobEnding } from './tripRecords';

// What a rider's screens may show of a ride. Where a record leaves a doubt, they show nothing rather than a guess.

type Maybe<T> = T | null | undefined;

export const usesRiderJourney = (job: Pick<Job, 'service_code' | 'job_status'>) =>
  job.service_code !== 'SEND' && (job.job_status === 'IN_PROGRESS' || isFinished(job));

export const completedForRating = (job: Pick<Job, 'job_status' | 'driver_user_id'>) =>
  isCompleted(job) && Boolean(job.driver_user_id);

/** Driver and rider have parted without a price: whatever is due later, no cash passes between them any more. */
export const partedUnpaid = (job: Job, ending?: Maybe<JobEnding>) =>
  job.job_status === 'CANCELLED' || ending?.disposition === 'REVIEW_PENDING';

const isCents = (cents: unknown): cents is number => Number.isSafeInteger(cents);
const isAmount = (cents: unknown): cents is number => isCents(cents) && cents >= 0;

/** What the rider owes, in whole cents; null while that is not settled. */
export function journeyFare(job: Job): number | null {
  if (job.currency && job.currency !== 'ZAR') return null;
  if (job.ending_disposition === 'REVIEW_PENDING') return null;
  if (job.ending_disposition === 'WAIVED') return 0;
  const cents = job.job_status === 'CANCELLED' ? job.cancellation_fee_cents : job.final_total_cents;
  return isAmount(cents) ? cents : null;
}

export type FareLine = { label: string; cents: number };

/** The lines of a receipt, if they make up the fare to the cent. */
export function journeyFareLines(job: Job): FareLine[] | null {
  const total = journeyFare(job);
  if (total === null || job.job_status === 'CANCELLED') return null;
  const lines = [
    { label: 'Transport fare', cents: job.final_transport_fare_cents, always: true },
    { label: 'Booking fee', cents: job.booking_fee_cents, always: true },
    { label: 'Priority', cents: job.priority_surcharge_cents },
    { label: 'Pickup waiting', cents: job.waiting_fee_cents },
    { label: 'Stop waiting', cents: job.stop_wait_fee_cents },
    { label: 'Tolls', cents: job.actual_tolls_cents },
    { label: 'Fare adjustment', cents: job.fare_adjustment_cents, signed: true },
  ];
  let sum = 0;
  const shown: FareLine[] = [];
  for (const { label, cents, always, signed } of lines) {
    if (!(signed ? isCents(cents) : isAmount(cents))) return null;
    sum += Number(cents);
    if (cents || always) shown.push({ label, cents: Number(cents) });
  }
  return sum === total ? shown : null;
}

/** The ratings, if they are about this ride as it is now and the rider who asks. */
export const ratingsForJourney = (ratings: Maybe<JourneyRatings>, job: Job, riderId: Maybe<string>) =>
  ratings?.ok === true &&
  riderId &&
  riderId === job.rider_user_id &&
  ratings.job?.id === job.id &&
  ratings.job.job_status === job.job_status
    ? ratings
    : null;

/** The rating that the rider gave the driver of this ride. */
export function savedJourneyRating(ratings: Maybe<JourneyRatings>, job: Job, riderId: Maybe<string>) {
  const rating = ratings?.my_rating;
  return rating &&
    rating.job_id === job.id &&
    rating.rater_user_id === riderId &&
    rating.rated_user_id === job.driver_user_id &&
    rating.rating_type === 'RIDER_RATES_DRIVER' &&
    Number.isInteger(rating.score) &&
    isScore(rating.score) &&
    isTime(rating.submitted_at)
    ? rating
    : null;
}

/** The driver's public standing. */
export function journeyDriverRating(ratings: Maybe<JourneyRatings>, driverId: Maybe<string>) {
  const driver = ratings?.counterparty_reputation;
  return driver &&
    driver.user_id === driverId &&
    isScore(driver.public_rating) &&
    isAmount(driver.completed_jobs)
    ? { score: driver.public_rating, completedTrips: driver.completed_jobs }
    : undefined;
}

const isScore = (score: unknown): score is number => typeof score === 'number' && score >= 1 && score <= 5;
const isTime = (instant: Maybe<string>) => !Number.isNaN(Date.parse(instant ?? ''));

export function feedbackOptions(score: Maybe<number>): { prompt: string; tags: readonly string[] } {
  if (score === 5)
    return { prompt: 'What did you like best?', tags: ['Friendly driver', 'Smooth ride', 'Clean car'] };
  if (score === 4) return { prompt: 'What could be better?', tags: ['Pickup', 'Comfort', 'Communication'] };
  if (score && score >= 1 && score <= 3)
    return {
      prompt: 'What went wrong?',
      tags: ['Pickup issues', 'Cleanliness', 'Driving', 'Communication'],
    };
  return { prompt: 'Select a star rating', tags: [] };
}

/** The change of the route that waits for a decision. */
export const pendingJourneyChange = (answer: Maybe<RouteChanges>, jobId: string, now: number) =>
  answer?.ok && answer.job_id === jobId
    ? answer.route_changes.findLast(
        (change) =>
          (!change.job_id || change.job_id === jobId) &&
          change.route_change_status === 'PENDING' &&
          Date.parse(change.expires_at ?? '') > now,
      )
    : undefined;

export const validChangeFare = (change: RouteChange) =>
  isAmount(change.quoted_total_before_cents) &&
  isAmount(change.quoted_total_after_cents) &&
  isCents(change.transport_fare_delta_cents);

const byHand = ['CASH', 'PAYSHAP_DIRECT'];
const noHandover = 'Your driver has left, so there is nothing to hand over now.';

export type JourneyPaymentView = {
  title: string;
  detail: string;
  paid: boolean;
  sandbox: boolean;
  /** The rider gives the driver cash for it. */
  handover?: boolean;
};

/** What the rider's receipt says about payment; `fresh` tells whether the payment record may still be relied on. */
export function journeyPaymentView(
  job: Job,
  payment: Maybe<JobPayment>,
  { fresh = false, parted = partedUnpaid(job) } = {},
): JourneyPaymentView {
  const say = (title: string, detail: string) => ({ title, detail, paid: false, sandbox: false });
  const total = journeyFare(job);
  if (job.ending_disposition === 'REVIEW_PENDING')
    return say('Fare under review', 'No payment is due until VURO resolves the review.');
  if (job.ending_disposition === 'WAIVED') return say('Fare waived', 'No payment is due.');

  const matches =
    fresh &&
    payment?.job_id === job.id &&
    payment.job_status === job.job_status &&
    payment.currency === 'ZAR' &&
    payment.payment_method === job.payment_method;
  if (matches && payment.status === 'NO_PAYMENT_DUE')
    return payment.amount_cents === 0 && total === 0
      ? say('No payment due', 'The recorded fare is zero.')
      : say(
          'Payment status needs checking',
          'The fare and payment records do not agree. Refresh or contact support before making another payment.',
        );

  if (parted && total !== 0 && byHand.includes(job.payment_method ?? ''))
    return say(
      'Vuro Wallet payment',
      total === null ? noHandover : `${takenFromWallet(total)} ${noHandover}`,
    );

  switch (job.payment_method) {
    case 'CARD': {
      const card = cardPaymentView(job.id, total, payment, matches);
      return {
        ...say(card.title, card.detail),
        paid: card.confirmed && !card.sandbox,
        sandbox: card.sandbox,
      };
    }
    case 'PAYSHAP_DIRECT':
      return say(
        'PayShap directly',
        'Confirm the transfer with your driver. Trip completion does not confirm receipt.',
      );
    case 'CASH':
      if (total === 0) return say('Cash payment', 'No cash payment is due for this zero fare.');
      return {
        ...say(
          'Cash payment',
          'Pay the final fare directly to your driver. Cash handover is not confirmed by trip completion.',
        ),
        handover: true,
      };
    case 'RIDE_SHARE':
      return say('Shared fare recorded', 'Payment of shared rides is handled separately.');
    default:
      return say('Payment status unavailable', 'Contact support before making another payment.');
  }
}

export const journeyDate = (instant: Maybe<string>) =>
  isTime(instant) ? `${dateZA(instant)} · ${timeZA(instant)} SAST` : 'Trip date unavailable';
