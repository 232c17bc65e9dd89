import { now } from '../core/clock.ts';
import { isMember } from '../money/membership.ts';
import type { Job } from '../world.ts';
import { roundToCoins } from './pricing.ts';

const freeWaitSeconds = 180;
const freeStopSeconds = 60;
const waitCentsPerMinute = 100;
/** What the service keeps of the fare, besides the booking fee. */
const commission = 0.2;

export const stopWaitCentsPerMinute = waitCentsPerMinute;

/** Whole minutes that the driver waited at the door, after the first few. Who comes before the agreed time waits for free. */
export function pickupWaitCents({ driver_arrived_at, scheduled_pickup_at, started_at }: Job): number {
  const early = driver_arrived_at && scheduled_pickup_at && driver_arrived_at < scheduled_pickup_at;
  const waited = secondsBeyond(freeWaitSeconds, early ? scheduled_pickup_at : driver_arrived_at, started_at);
  return Math.floor(waited / 60) * waitCentsPerMinute;
}

/** After a first minute at each stop every second counts, as the apps tell both people. */
export function stopWaitCents({ stops, stop_wait_per_minute_cents }: Job): number {
  const waited = stops.reduce(
    (sum, { arrived_at, departed_at }) => sum + secondsBeyond(freeStopSeconds, arrived_at, departed_at),
    0,
  );
  return roundToCoins((waited * stop_wait_per_minute_cents) / 60);
}

function secondsBeyond(free: number, from: string | null, to: string | null): number {
  if (!from) return 0;
  const seconds = Math.floor(((to ? Date.parse(to) : now()) - Date.parse(from)) / 1000);
  return Math.max(0, seconds - free);
}

/** The agreed fare with what came on top of it; its parts add up to the total. */
export function finalFare(job: Job, transport = agreedTransport(job)) {
  const parts = {
    final_transport_fare_cents: transport,
    booking_fee_cents: job.booking_fee_cents,
    priority_surcharge_cents: job.priority_surcharge_cents,
    waiting_fee_cents: pickupWaitCents(job),
    stop_wait_fee_cents: stopWaitCents(job),
    actual_tolls_cents: job.actual_tolls_cents,
    fare_adjustment_cents: 0,
  };
  const total = Object.values(parts).reduce((sum, cents) => sum + cents, 0);
  return {
    ...parts,
    final_total_cents: total,
    final_driver_earnings_cents: driverShare(total, job.booking_fee_cents, job.driver_user_id),
  };
}

export const agreedTransport = (job: Job) =>
  job.quoted_total_cents - job.booking_fee_cents - job.priority_surcharge_cents;

/** Members pay no commission. */
export const driverShare = (total: number, bookingFee = 0, driver: string | null = null) =>
  Math.round((total - bookingFee) * (isMember(driver) ? 1 : 1 - commission));
