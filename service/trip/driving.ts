import { randomInt } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { canEnd, deliveries, finalPrice, owed } from '../courier/deliveries.ts';
import { distance, type Place, toSpot } from '../map/ground.ts';
import { openCharge } from '../money/cardRide.ts';
import type { Job, User } from '../world.ts';
import { freshFix, startBreak } from './duty.ts';
import { finalFare } from './fares.ts';
import { may, note, take, takeOnce } from './machine.ts';
import { nextStop, reachMetres } from './rides.ts';

// The steps of a ride from its acceptance to its end, as driver and rider take them.

const pinMinutes = 10;
const mostGuesses = 5;

type Pin = { code: string; until: number; wrong: number };

/** The rider's secret until the ride starts. Whoever gives the ride up knows it: it starts none with the next driver. */
const pins = table<Pin>('pins');
const keyOf = (job: Job) => `${job.id} ${job.driver_user_id}`;
export const pinOf = (job: Job) => pins.get(keyOf(job));

export const setOut = (job: Job) => takeOnce(job, 'setOut');

export function arrive(driver: User, job: Job) {
  return takeOnce(job, 'arrive', () => {
    beAt(driver, { lat: job.pickup_lat, lng: job.pickup_lng });
    return { driver_arrived_at: timestamp() };
  });
}

/** A new PIN replaces the last one; a parcel's may have been passed on to its sender already, so it stays. */
export function issuePin(job: Job) {
  if (job.start_pin_verified_at) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  take(job, 'issuePin');
  const known = job.service_code === 'SEND' ? pinOf(job) : undefined;
  const pin = (known && stands(known) && known) || {
    code: String(randomInt(10_000)).padStart(4, '0'),
    until: now() + pinMinutes * 60_000,
    wrong: 0,
  };
  pins.set(keyOf(job), pin);
  return { start_pin: pin.code, pin_digits: pin.code.length, pin_expires_at: timestamp(pin.until) };
}

const stands = (pin: Pin) => pin.until > now() && pin.wrong < mostGuesses;

export function checkPin(job: Job, typed: unknown) {
  if (job.start_pin_verified_at) return job;
  if (!may(job, 'issuePin')) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  const pin = pinOf(job);
  if (!pin || !stands(pin)) throw new Refusal(409, 'NEW_TRIP_PIN_REQUIRED');
  if (typed !== pin.code) {
    pin.wrong += 1;
    throw new Refusal(400, 'TRIP_PIN_INCORRECT');
  }
  pins.delete(keyOf(job));
  return note(job, { start_pin_verified_at: timestamp() });
}

export function start(job: Job) {
  return takeOnce(job, 'start', () => {
    if (!job.start_pin_verified_at) throw new Refusal(409, 'NEW_TRIP_PIN_REQUIRED');
    if (openCharge(job)) throw new Refusal(409, 'CARD_PAYMENT_PENDING');
    const delivery = deliveries.get(job.id);
    // Senders who pay do so before their parcel leaves.
    if (delivery?.parcel.cash_payer === 'SENDER' && owed(delivery))
      throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
    return { started_at: timestamp() };
  });
}

export function arriveAtStop(driver: User, job: Job, id: string) {
  const stop = stopOf(job, id);
  if (stop.stop_status !== 'PENDING') return job;
  if (nextStop(job) !== stop) throw new Refusal(409, 'STOPS_NOT_COMPLETED');
  beAt(driver, stop);
  Object.assign(stop, { stop_status: 'ARRIVED', arrived_at: timestamp() });
  return note(job, {});
}

export function leaveStop(job: Job, id: string) {
  const stop = stopOf(job, id);
  if (stop.stop_status === 'DEPARTED') return job;
  if (stop.stop_status !== 'ARRIVED') throw new Refusal(409, 'STOPS_NOT_COMPLETED');
  Object.assign(stop, { stop_status: 'DEPARTED', departed_at: timestamp() });
  return note(job, {});
}

function stopOf(job: Job, id: string) {
  if (job.job_status !== 'IN_PROGRESS') throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  const stop = job.stops.find((each) => each.id === id);
  if (!stop) throw new Refusal(404, 'STOP_NOT_FOUND');
  return stop;
}

export function farePreview(job: Job) {
  const delivery = deliveries.get(job.id);
  const ready = delivery ? canEnd(delivery) : !nextStop(job);
  return { can_complete: may(job, 'complete') && ready, ...fareNow(job) };
}

function fareNow(job: Job) {
  const delivery = deliveries.get(job.id);
  return delivery ? finalPrice(delivery) : finalFare(job);
}

export function complete(driver: User, job: Job) {
  takeOnce(job, 'complete', () => {
    const delivery = deliveries.get(job.id);
    if (delivery && !canEnd(delivery)) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
    if (nextStop(job)) throw new Refusal(409, 'JOB_UNFINISHED_STOPS');
    // Parcels are handed over by PIN, wherever that is.
    if (!delivery) beAt(driver, { lat: job.dropoff_lat, lng: job.dropoff_lng });
    return { ...fareNow(job), completed_at: timestamp() };
  });
  startBreak(driver);
  return job;
}

/** Refuses whatever has to happen there while the driver is somewhere else. */
export function beAt(driver: User, place: Place) {
  if (distance(toSpot(freshFix(driver)), toSpot(place)) > reachMetres)
    throw new Refusal(409, 'DRIVER_TOO_FAR_FROM_STOP');
}
