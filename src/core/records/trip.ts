import * as v from 'valibot';
import { degrees, flag, listOf, number, text } from '../answers';
import { serviceNow } from '../serviceTime';

/** A place as screens hand it on and requests carry it; points made from a position fix hold more fields. */
export type Point = { lat: number; lng: number; address: string };

export const stopSchema = v.looseObject({
  id: v.string(),
  position: v.pipe(v.number(), v.safeInteger()),
  lat: degrees,
  lng: degrees,
  /** Empty where it isn't known: the stop counts all the same. */
  address: v.fallback(v.string(), ''),
  /** PENDING until the driver arrives, then ARRIVED; a REMOVED stop shows nowhere. */
  stop_status: v.string(),
  arrived_at: text,
});
export type Stop = v.InferOutput<typeof stopSchema>;

export const activeStatuses = [
  'SEARCHING',
  'DRIVER_ASSIGNED',
  'DRIVER_EN_ROUTE',
  'DRIVER_ARRIVED',
  'WAITING_FOR_VERIFICATION',
  'IN_PROGRESS',
] as const;
/** A ride may also end as PAYMENT_CAPTURED. That is no proof that cash was handed over, so both count alike. */
export const completedStatuses = ['COMPLETED', 'PAYMENT_CAPTURED'] as const;
export const drivenStatuses = [...completedStatuses, 'ENDED_EARLY'] as const;
export const endedStatuses = [...drivenStatuses, 'CANCELLED', 'NO_DRIVER_FOUND'] as const;
const oddStatuses = ['DRAFT', 'PAYMENT_AUTHORISED', 'PAYMENT_FAILED', 'DISPUTED'] as const;
export const jobStatuses = [...activeStatuses, ...endedStatuses, ...oddStatuses] as const;
export type JobStatus = (typeof jobStatuses)[number];
export type ActiveStatus = (typeof activeStatuses)[number];
/** A driver has accepted, and the trip hasn't begun. */
export type PickupStatus = Exclude<ActiveStatus, 'SEARCHING' | 'IN_PROGRESS'>;
/** A table that has to name all of certain statuses: whoever adds one of them learns where its line is missing. */
export type ByStatus<Needed extends JobStatus, Entry> = Record<Needed, Entry> &
  Partial<Record<JobStatus, Entry>>;

/** How far a parcel has come, which the status of its job doesn't tell: that stays the same when it goes back. */
const courierStatusSchema = v.looseObject({
  /** The recipient has it, though its driver may still wait there for the cash. */
  delivery_verified: flag,
  delivery_completed: flag,
  return_required: flag,
  /** The sender has it again, also after a breakdown. */
  return_verified: flag,
  return_completed: flag,
  delivered_unpaid: flag,
  returned_unpaid: flag,
  breakdown_reported: flag,
  /** After a breakdown, whoever has paid gets the cash back, and the booker says that it came. */
  refund_required: flag,
  refund_confirmed: flag,
  remaining_cash_due_cents: number,
});
type CourierStatus = v.InferOutput<typeof courierStatusSchema>;

/** One ride or courier delivery. Amounts are whole cents. */
export const jobSchema = v.looseObject({
  id: v.string(),
  /** A newer backend may send other ones, too: then a table of statuses has no entry. */
  job_status: v.custom<JobStatus>((status) => typeof status === 'string'),
  /** RIDE or SEND */
  service_code: text,
  /** SCHEDULED for a booking made ahead of time */
  booking_mode: text,
  dispatch_paused: flag,
  dispatch_pause_reason: text,
  stops: listOf(stopSchema),
  pickup_lat: number,
  pickup_lng: number,
  pickup_address: text,
  dropoff_lat: number,
  dropoff_lng: number,
  dropoff_address: text,
  quote_id: text,
  rider_user_id: text,
  driver_user_id: text,
  vehicle_id: text,
  vehicle_tier_code: text,
  passenger_count: number,
  payment_method: text,
  scheduled_pickup_at: text,
  /** When the search for a scheduled ride's driver is to begin. */
  scheduled_dispatch_at: text,
  /** When the search for a scheduled ride's driver began. */
  scheduled_dispatch_started_at: text,
  /** How often the rider has moved the pickup's time. */
  schedule_change_count: number,
  /** PRIORITY or STANDARD */
  queue_mode: text,
  quoted_total_cents: number,
  final_total_cents: number,
  final_driver_earnings_cents: number,
  cancellation_fee_cents: number,
  waiting_fee_cents: number,
  stop_wait_fee_cents: number,
  stop_wait_per_minute_cents: number,
  /** ZAR or absent */
  currency: text,
  final_transport_fare_cents: number,
  booking_fee_cents: number,
  priority_surcharge_cents: number,
  actual_tolls_cents: number,
  /** May be below zero. */
  fare_adjustment_cents: number,
  /** Who has to answer what the other one asked for: another stop, or another destination. */
  route_change_awaits_user_id: text,
  conversation_preference: text,
  /** Rises with every change of the rider's conversation preference. */
  conversation_preference_revision: number,
  /** NO_MUSIC, LOUD_MUSIC or MUSIC_REQUEST, whose words are in `music_request` */
  audio_preference: text,
  music_request: text,
  luggage_assistance: flag,
  assistance_notes: text,
  driver_arrived_at: text,
  /** Present once the driver has entered the rider's PIN. */
  start_pin_verified_at: text,
  started_at: text,
  completed_at: text,
  ended_early_at: text,
  cancelled_at: text,
  /** REVIEW_PENDING while the fare of a ride that ended early is reviewed, WAIVED when nothing is due */
  ending_disposition: text,
  courier_status: v.fallback(v.nullish(courierStatusSchema), undefined),
  created_at: text,
});
export type Job = v.InferOutput<typeof jobSchema>;
type Status = Pick<Job, 'job_status'>;

type Ends = Partial<Pick<Job, 'completed_at' | 'ended_early_at' | 'cancelled_at' | 'created_at'>>;
/** When a trip was over, however it ended; where that isn't told, when it was asked for. */
export const endOf = ({ completed_at, ended_early_at, cancelled_at, created_at }: Ends) =>
  completed_at || ended_early_at || cancelled_at || created_at;

/** For so long after a trip, people are told how it ended. Later, they find it among the past ones. */
const news = 6 * 3_600_000;
export const endedLately = (trip: Ends, since = news) => serviceNow() - Date.parse(endOf(trip) ?? '') < since;

const statusLabels: ByStatus<ActiveStatus, string> = {
  SEARCHING: 'Finding your driver',
  DRIVER_ASSIGNED: 'Driver assigned',
  DRIVER_EN_ROUTE: 'On the way to pickup',
  DRIVER_ARRIVED: 'At the pickup point',
  WAITING_FOR_VERIFICATION: 'Ready for your ride PIN',
  IN_PROGRESS: 'Ride in progress',
  ENDED_EARLY: 'Ride ended early',
  COMPLETED: 'Ride complete',
  NO_DRIVER_FOUND: 'No driver found',
  CANCELLED: 'Ride cancelled',
};

const courierLabels: ByStatus<ActiveStatus, string> = {
  SEARCHING: 'Finding a courier',
  DRIVER_ASSIGNED: 'Courier assigned',
  DRIVER_EN_ROUTE: 'Courier on the way',
  DRIVER_ARRIVED: 'At sender',
  WAITING_FOR_VERIFICATION: 'Pickup verification',
  IN_PROGRESS: 'Delivery in progress',
  COMPLETED: 'Courier completed',
  CANCELLED: 'Courier cancelled',
  NO_DRIVER_FOUND: 'No courier found',
};

const isOneOf =
  (...statuses: JobStatus[]) =>
  (job: Status) =>
    statuses.includes(job.job_status);

export const isActive = isOneOf(...activeStatuses);
export const canCancel = (job: Status) => isActive(job) && job.job_status !== 'IN_PROGRESS';
/** From the moment that a driver has accepted. */
export const hasDriver = (job: Status) => isActive(job) && job.job_status !== 'SEARCHING';
export const isAtPickup = isOneOf('DRIVER_ARRIVED', 'WAITING_FOR_VERIFICATION');

/** Over before it began. */
export const wasCalledOff = isOneOf('CANCELLED', 'NO_DRIVER_FOUND');
export const isCompleted = isOneOf(...completedStatuses);
/** The ride has ended after its start: its final fare is known, or being looked into. */
export const wasDriven = isOneOf(...drivenStatuses);
/** Rider and driver can read what came of it. A search that found no driver came to nothing. */
export const isFinished = isOneOf(...drivenStatuses, 'CANCELLED');

type Parcel = Status & Partial<Pick<Job, 'courier_status'>>;

/** Where a parcel is, in the same words on every page. Its own page hears that sooner than the lists of trips do. */
export function courierStatusLabel(
  job: Parcel,
  status: CourierStatus | null | undefined = job.courier_status,
) {
  // Support may have ended the delivery on the way back.
  const at = wasCalledOff(job) ? undefined : status;
  if (at?.breakdown_reported) {
    if (at.return_completed) return 'Returned after breakdown';
    if (!at.return_verified) return 'Return to sender';
    return at.refund_required === false || at.refund_confirmed
      ? 'Return verified'
      : 'Parcel returned · refund check';
  }
  if (at?.delivered_unpaid) return 'Delivered · payment outstanding';
  if (at?.returned_unpaid) return 'Returned · payment outstanding';
  if (at?.return_completed) return 'Returned to sender';
  if (at?.return_required) return at.return_verified ? 'Return verified' : 'Returning to sender';
  if (at?.delivery_completed) return 'Delivered';
  if (at?.delivery_verified) return at.remaining_cash_due_cents ? 'Delivered · cash due' : 'Delivered';
  return courierLabels[job.job_status] ?? 'Courier status';
}

/** It goes back to its sender, or is there again. */
const isReturn = (job: Parcel, at: CourierStatus | null | undefined) =>
  !wasCalledOff(job) && Boolean(at?.return_required || at?.breakdown_reported);

/** Whoever brings it back needs the return PIN at the sender's door. */
export const comesBack = (job: Parcel) =>
  job.job_status === 'IN_PROGRESS' &&
  isReturn(job, job.courier_status) &&
  !job.courier_status?.return_verified;

/** Where a trip ends: for a parcel that nobody took, that is where it came from. */
export const endAddress = (
  job: Parcel & Partial<Pick<Job, 'pickup_address' | 'dropoff_address'>>,
  status: CourierStatus | null | undefined = job.courier_status,
) => (isReturn(job, status) ? job.pickup_address : job.dropoff_address);

type Pause = Partial<Pick<Job, 'dispatch_paused' | 'dispatch_pause_reason'>>;

/**
 * No driver is asked before the rider has shown who they are: for pickups at night, and after ten rides. Also true of a
 * ride that was given up because the rider didn't do so in time.
 */
export const waitsForIdentity = ({ job_status, ...job }: Status & Pause) =>
  job.dispatch_pause_reason === 'RIDER_SECURITY_VERIFICATION_REQUIRED' &&
  (job_status === 'NO_DRIVER_FOUND' || (job_status === 'SEARCHING' && job.dispatch_paused === true));

export function jobStatusLabel(
  job: Parcel & Pause & Partial<Pick<Job, 'service_code' | 'booking_mode' | 'payment_method'>>,
): string {
  if (job.service_code === 'SEND') return courierStatusLabel(job);
  if (waitsForIdentity(job))
    return job.job_status === 'SEARCHING'
      ? 'Waits for your Security Check'
      : 'Security Check not done in time';
  if (job.job_status === 'SEARCHING' && job.payment_method === 'RIDE_SHARE')
    return 'Finding your shared ride';
  // No driver was found, and the next attempt is to come: the ride's own page, too, says that the search goes on.
  const searches = job.dispatch_pause_reason === 'SCHEDULED_RETRY_WAIT';
  if (job.job_status === 'SEARCHING' && job.dispatch_paused && !searches) {
    const waits = job.booking_mode === 'SCHEDULED' && job.dispatch_pause_reason === 'SCHEDULED_WAIT';
    return waits ? 'Scheduled' : 'Dispatch paused';
  }
  return statusLabels[job.job_status] ?? job.job_status.toLowerCase().replaceAll('_', ' ');
}

/** The stop that the driver serves next. */
export const nextStop = <S extends Pick<Stop, 'position' | 'stop_status'>>(stops: readonly S[]) =>
  [...stops]
    .sort((a, b) => a.position - b.position)
    .find((stop) => stop.stop_status === 'PENDING' || stop.stop_status === 'ARRIVED');

/** The stops that people see and count. */
export const shownStops = <S extends Pick<Stop, 'stop_status'>>(stops: readonly S[]) =>
  stops.filter((stop) => stop.stop_status !== 'REMOVED');

/** Whether a place can be a pickup, a destination or a stop. */
export const validPoint = (point: Point | null | undefined): point is Point =>
  Boolean(point?.address?.trim()) && within(point?.lat, 90) && within(point?.lng, 180);

const within = (degrees: unknown, limit: number) => typeof degrees === 'number' && Math.abs(degrees) <= limit;

export const choices = [
  {
    code: 'NO_PREFERENCE',
    label: 'No preference',
    description: 'Let the conversation happen naturally.',
  },
  {
    code: 'QUIET',
    label: 'Quiet ride',
    description: 'Keep conversation to necessary trip and safety communication.',
  },
  {
    code: 'HAPPY_TO_CHAT',
    label: 'Happy to chat',
    description: 'Open to conversation if your driver is comfortable chatting.',
  },
] as const;
export type ConversationPreference = (typeof choices)[number]['code'];

export const choiceLabel = (code: string | null | undefined) =>
  choices.find((choice) => choice.code === code)?.label ?? 'No preference';

export type Queue = 'STANDARD' | 'PRIORITY';
type QuoteTerms = { expires_at: string; standard_available: boolean; priority_available: boolean };

/** Whether a quote may still be booked; callers pass the server's time as they estimate it. */
export function quoteCanBook(
  quote: QuoteTerms | null | undefined,
  queue: Queue,
  scheduled: boolean,
  now = serviceNow(),
): boolean {
  if (!quote || !(Date.parse(quote.expires_at) > now)) return false;
  if (scheduled) return queue === 'STANDARD';
  return queue === 'PRIORITY' ? quote.priority_available : quote.standard_available;
}
