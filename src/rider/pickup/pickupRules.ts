import * as v from 'valibot';
import { type ByStatus, type Job, type PickupStatus, waitsForIdentity } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { minutes } from '../../trip/timing';

export type PickupPhase =
  | 'searching'
  | 'scheduled'
  | 'retry'
  | 'held'
  | 'unverified'
  | 'assigned'
  | 'arrived'
  | 'pin'
  | 'no-driver'
  | 'safety-cancelled'
  | 'checking';

/** What each status means at the pickup once a driver has taken the ride. */
const withDriver: ByStatus<PickupStatus, PickupPhase> = {
  DRIVER_ASSIGNED: 'assigned',
  DRIVER_EN_ROUTE: 'assigned',
  DRIVER_ARRIVED: 'arrived',
  WAITING_FOR_VERIFICATION: 'pin',
};

const cancelledForSafety = (job: Job) =>
  job.job_status === 'CANCELLED' && job.dispatch_pause_reason === 'RIDER_SAFETY_MISMATCH';

/** Whether the rider follows this job on the pickup screen: from the request until the ride starts. */
export const usesRiderPickupScreen = (job: Job) =>
  job.service_code !== 'SEND' &&
  (job.job_status === 'SEARCHING' ||
    job.job_status === 'NO_DRIVER_FOUND' ||
    job.job_status in withDriver ||
    cancelledForSafety(job));

export const pickupHasDriver = (job: Job) => Boolean(job.driver_user_id) && job.job_status in withDriver;

export function riderPickupPhase(job: Job): PickupPhase {
  if (cancelledForSafety(job)) return 'safety-cancelled';
  if (job.job_status === 'NO_DRIVER_FOUND') return 'no-driver';
  if (job.job_status !== 'SEARCHING')
    return (pickupHasDriver(job) && withDriver[job.job_status]) || 'checking';

  if (waitsForIdentity(job)) return 'unverified';
  const waits = job.dispatch_pause_reason === 'SCHEDULED_WAIT';
  const retries = job.dispatch_pause_reason === 'SCHEDULED_RETRY_WAIT';
  if (job.dispatch_paused && !waits && !retries) return 'held';
  if (job.booking_mode !== 'SCHEDULED') return 'searching';
  if (waits || !job.scheduled_dispatch_started_at) return 'scheduled';
  return job.dispatch_paused ? 'retry' : 'searching';
}

export const pickupCanGeneratePin = (job: Job) =>
  ['arrived', 'pin'].includes(riderPickupPhase(job)) && !job.start_pin_verified_at;

type Quote = {
  id?: unknown;
  service_code?: unknown;
  vehicle_tier_code?: unknown;
  passenger_count?: unknown;
  standard_total_cents?: unknown;
  priority_total_cents?: unknown;
};

/** The quote, if it is the one by which this job was priced. */
export function pickupFareQuote<Q extends Quote>(quote: Q | null | undefined, job: Job): Q | null {
  if (!quote) return null;
  const total = job.queue_mode === 'PRIORITY' ? quote.priority_total_cents : quote.standard_total_cents;
  const same =
    quote.id === job.quote_id &&
    quote.service_code === 'RIDE' &&
    quote.vehicle_tier_code === job.vehicle_tier_code &&
    quote.passenger_count === job.passenger_count &&
    Number.isSafeInteger(total) &&
    Number(total) >= 0 &&
    total === job.quoted_total_cents;
  return same ? quote : null;
}

export type PickupPin = { value: string; expiresAt: number };

const pinAnswer = v.object({
  start_pin: v.pipe(v.string(), v.regex(/^\d{4,8}$/)),
  pin_digits: v.number(),
  pin_expires_at: v.string(),
});

export function validatePickupPin(answer: unknown, now = serviceNow()): PickupPin {
  const read = v.safeParse(pinAnswer, answer);
  if (read.success) {
    const { start_pin: value, pin_digits, pin_expires_at } = read.output;
    const expiresAt = Date.parse(pin_expires_at);
    if (value.length === pin_digits && expiresAt > now) return { value, expiresAt };
  }
  throw new Error('The PIN response could not be confirmed. Refresh the trip before generating another PIN.');
}

type PhaseCopy = { title: string; subtitle: string };
const copy = (title: string, subtitle: string): PhaseCopy => ({ title, subtitle });

const phaseCopy: Readonly<Record<PickupPhase, PhaseCopy>> = {
  scheduled: copy(
    'Scheduled request saved',
    'A driver has not accepted yet. Matching starts closer to pickup.',
  ),
  retry: copy(
    'Still finding your driver',
    'Your scheduled request is waiting for its next matching attempt.',
  ),
  held: copy('Request paused', 'Support review is required. Your existing request remains saved.'),
  unverified: copy(
    'Your Security Check comes first',
    'Drivers are asked once it is approved. Your ride stays booked meanwhile.',
  ),
  assigned: copy('Booking confirmed', 'Waiting for a fresh pickup estimate'),
  arrived: copy('Your driver has arrived', 'Meet at your pickup. Check the driver and vehicle first.'),
  pin: copy('Ready for your pickup PIN', 'Share your PIN only when you are with the right driver.'),
  'safety-cancelled': copy('Trip cancelled', 'Your safety report has been submitted.'),
  'no-driver': copy('No driver accepted', 'Retry the same request or change it before requesting again.'),
  checking: copy('Checking your assignment', 'Driver details will appear when the assignment is confirmed.'),
  searching: copy('Searching for available drivers…', 'We’ll show driver details when someone accepts.'),
};

export const reconnectingTitle = 'Reconnecting to your ride';

/** What the rider reads first; `seconds` is how long the driver still needs to the pickup, if that is known. */
export function pickupCopy(
  job: Job,
  seconds: number | null,
  { reconnecting = false, unpaid = false } = {},
): PhaseCopy {
  if (reconnecting)
    return copy(reconnectingTitle, 'The last confirmed trip is saved. Refresh to check what changed.');
  if (unpaid)
    return copy(
      'Card payment failed',
      'Your driver was released. Your request waits until you retry the payment.',
    );
  const phase = riderPickupPhase(job);
  if (phase === 'no-driver' && waitsForIdentity(job))
    return copy(
      'The pickup time has passed',
      'Your Security Check wasn’t approved in time, so no driver was asked.',
    );
  if (phase === 'assigned' && seconds !== null)
    return copy(phaseCopy.assigned.title, `Arriving in about ${minutes(seconds)} min`);
  if (phase === 'pin' && job.start_pin_verified_at)
    return copy('Pickup PIN verified', 'Your driver will start the ride when ready.');
  return phaseCopy[phase];
}
