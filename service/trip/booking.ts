import { randomUUID } from 'node:crypto';
import { object, optional, picklist } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { duesOf } from '../courier/deliveries.ts';
import { agreeToCard, rideTerms } from '../money/cardRide.ts';
import { readConsent } from '../money/charges.ts';
import { devicesOf } from '../riderDevices.ts';
import { shareOf } from '../rideShare/records.ts';
import { isActive, type Job, jobs, type User } from '../world.ts';
import { search } from './dispatch.ts';
import { eligibility } from './eligibility.ts';
import { stopWaitCentsPerMinute } from './fares.ts';
import { type Quote, quoteOf } from './quotes.ts';
import { checkPickupTime, readPickupTime, schedule, waitsForTime } from './schedule.ts';

const Wanted = object({
  queue_mode: optional(picklist(['STANDARD', 'PRIORITY']), 'STANDARD'),
  payment_method: picklist(['CASH', 'CARD']),
});

/** Requests the ride of a quote. Asked again, also after the price ran out, it is still the same ride. */
export function book(rider: User, json: Record<string, unknown>): Job {
  const quote = quoteOf(rider, json.quote_id);
  const known = quote && jobs.values().find((job) => job.quote_id === quote.id);
  if (known) return known;
  // A price that nobody remembers ran out long ago.
  if (!quote || Date.parse(quote.expires_at) <= now()) throw new Refusal(409, 'QUOTE_EXPIRED');
  const { queue_mode, payment_method } = read(Wanted, json, 'PAYMENT_METHOD_NOT_AVAILABLE');
  const pickupAt = json.scheduled_pickup_at == null ? undefined : readPickupTime(json.scheduled_pickup_at);
  if (pickupAt !== undefined) {
    // A ride that is booked ahead waits in no queue, so there is none to be first in.
    if (queue_mode === 'PRIORITY') throw new Refusal(400, 'INVALID_REQUEST');
    checkPickupTime(pickupAt);
  }
  if (quote.ride_share) throw new Refusal(409, 'RIDE_SHARE_USE_MATCHING_QUEUE');
  checkRider(rider, pickupAt);
  const job = { ...makeJob(quote, queue_mode), payment_method };
  if (payment_method === 'CARD')
    agreeToCard(job, readConsent(rider, json, rideTerms, `quote ${quote.id}`).card);
  jobs.set(job.id, job);
  if (pickupAt === undefined) search(job);
  else schedule(job, pickupAt);
  return job;
}

/** Drivers see whom they meet, and a ride belongs to a phone. */
export function checkProfile(rider: User) {
  if (!rider.photo || !(rider.anyDevice || devicesOf(rider).bound))
    throw new Refusal(403, 'RIDER_PROFILE_SETUP_REQUIRED');
}

/** Refuses whoever can't be driven at that time. */
export function checkRider(rider: User, pickupAt?: number) {
  checkProfile(rider);
  if (duesOf(rider).length) throw new Refusal(409, 'BOOKER_UNPAID_COURIER_BALANCE');
  if (!eligibility(rider, pickupAt).booking_allowed)
    throw new Refusal(403, 'RIDER_SECURITY_VERIFICATION_REQUIRED');
  if (isRiding(rider)) throw new Refusal(409, 'ACTIVE_RIDE_EXISTS');
}

/** Has a ride already, alone or with others. */
export const isRiding = (rider: User) => Boolean(activeRide(rider) ?? shareOf(rider));

/** Rides that wait for their time keep nobody from riding meanwhile, and neither do parcels. */
export const activeRide = (rider: User) =>
  jobs
    .values()
    .find(
      (job) =>
        job.rider_user_id === rider.id && job.service_code === 'RIDE' && isActive(job) && !waitsForTime(job),
    );

export const makeJob = (quote: Quote, queue_mode: Job['queue_mode']): Job => ({
  ...newJob(),
  rider_user_id: quote.rider_user_id,
  queue_mode,
  quote_id: quote.id,
  vehicle_tier_code: quote.vehicle_tier_code,
  passenger_count: quote.passenger_count,
  pickup_lat: quote.pickup_lat,
  pickup_lng: quote.pickup_lng,
  pickup_address: quote.pickup_address,
  dropoff_lat: quote.dropoff_lat,
  dropoff_lng: quote.dropoff_lng,
  dropoff_address: quote.dropoff_address,
  stops: quote.stops.map((stop, position) => ({
    id: randomUUID(),
    position: position + 1,
    ...stop,
    stop_status: 'PENDING',
    arrived_at: null,
    departed_at: null,
  })),
  distance_meters: quote.distance_meters,
  duration_seconds: quote.duration_seconds,
  quoted_total_cents: queue_mode === 'PRIORITY' ? quote.priority_total_cents : quote.standard_total_cents,
  booking_fee_cents: quote.booking_fee_cents,
  priority_surcharge_cents: queue_mode === 'PRIORITY' ? quote.priority_surcharge_cents : 0,
  stop_wait_per_minute_cents: stopWaitCentsPerMinute,
  women_only: quote.women_only,
  assisted: quote.assisted,
  pet_friendly: quote.pet_friendly,
  conversation_preference: quote.conversation_preference,
  audio_preference: quote.audio_preference,
  music_request: quote.music_request,
  luggage_assistance: quote.luggage_assistance,
  assistance_notes: quote.assistance_notes,
});

/** What rides and deliveries begin with alike. */
export const newJob = () =>
  ({
    id: randomUUID(),
    driver_user_id: null,
    vehicle_id: null,
    service_code: 'RIDE',
    job_status: 'SEARCHING',
    booking_mode: 'IMMEDIATE',
    queue_mode: 'STANDARD',
    dispatch_paused: false,
    dispatch_pause_reason: null,
    scheduled_pickup_at: null,
    scheduled_dispatch_at: null,
    scheduled_dispatch_started_at: null,
    schedule_change_count: 0,
    quote_id: null,
    courier_fixed_quote_id: null,
    payment_method: 'CASH',
    stops: [],
    currency: 'ZAR',
    priority_surcharge_cents: 0,
    waiting_fee_cents: 0,
    stop_wait_fee_cents: 0,
    stop_wait_per_minute_cents: 0,
    actual_tolls_cents: 0,
    fare_adjustment_cents: 0,
    final_transport_fare_cents: null,
    final_total_cents: null,
    final_driver_earnings_cents: null,
    cancellation_fee_cents: null,
    women_only: false,
    assisted: false,
    pet_friendly: false,
    conversation_preference: 'NO_PREFERENCE',
    conversation_preference_revision: 1,
    audio_preference: null,
    music_request: null,
    luggage_assistance: false,
    assistance_notes: null,
    created_at: timestamp(),
    updated_at: timestamp(),
    driver_assigned_at: null,
    driver_arrived_at: null,
    start_pin_verified_at: null,
    started_at: null,
    completed_at: null,
    cancelled_at: null,
    ended_early_at: null,
    ending_disposition: null,
  }) satisfies Partial<Job>;
