import { Refusal } from '../core/refusal.ts';
import { parcelOf } from '../courier/deliveries.ts';
import { carryOn, collectLate, sendOn } from '../courier/locals.ts';
import { driveShared, findSharedDriver, sharesRide } from '../rideShare/locals.ts';
import { unaskedGroups } from '../rideShare/offers.ts';
import { type Job, type User, users } from '../world.ts';
import { activeRide } from './booking.ts';
import { keepCompany } from './company.ts';
import { accept, driversFor, offersOf, offerTo, unasked, wasAsked } from './dispatch.ts';
import {
  arrive,
  arriveAtStop,
  checkPin,
  complete,
  issuePin,
  leaveStop,
  pinOf,
  setOut,
  start,
} from './driving.ts';
import { goOffline, isOnline, isPresent, rideOf } from './duty.ts';
import { cancelByRider } from './ending.ts';
import { pause, sendDriver, since } from './localPeople.ts';
import { refuses } from './localTurns.ts';
import { hasArrived } from './phones.ts';
import { pendingChange } from './proposals.ts';
import { nextStop } from './rides.ts';
import { resolveChange } from './routeChanges.ts';

// The service's own drivers and riders, for whoever opens only one of the apps.

export function passLocals(): boolean {
  const people = [...users.values()];
  const locals = people.filter((user) => user.local);
  const alone = people.filter((user) => user.role === 'DRIVER' && !user.local && !user.area);
  const acts = [
    ...unasked().map((job) => () => findDriver(job)),
    ...unaskedGroups().map((group) => () => findSharedDriver(group)),
    ...locals.map((user) => () => (user.role === 'DRIVER' ? drive(user) : travel(user))),
    ...alone.map((driver) => () => keepCompany(driver)),
  ];
  return acts.map(attempt).includes(true);
}

/** What is refused to them they try again later. */
function attempt(act: () => boolean): boolean {
  try {
    return act();
  } catch (error) {
    if (error instanceof Refusal) return false;
    throw error;
  }
}

/** Somebody takes the ride for which nobody else is online. */
function findDriver(job: Job): boolean {
  if (!comesByItself(job)) return false;
  sendFor(job);
  return true;
}

/** Whether one of the service's own drivers comes for a ride that nobody else could be asked for. */
export function comesByItself(job: Job): boolean {
  const rider = users.get(job.rider_user_id);
  if (!rider || rider.area || rider.local) return false;
  const pickup = { lat: job.pickup_lat, lng: job.pickup_lng };
  // Whoever let the ride pass in silence has left, and forgot to go offline.
  return driversFor(rider, pickup, job).every((each) => wasAsked(job, each.id) && !isPresent(each));
}

export const sendFor = (job: Job) =>
  offerTo(job, sendDriver({ lat: job.pickup_lat, lng: job.pickup_lng }, job.vehicle_tier_code));

/** A driver's next step, once it is time for it. */
function drive(driver: User): boolean {
  const [offer] = offersOf(driver);
  if (offer) return since(offer.offered_at) >= pause && Boolean(accept(driver, offer.id));
  const job = rideOf(driver);
  if (!job) {
    if (sharesRide(driver)) return driveShared(driver);
    if (isOnline(driver)) goOffline(driver);
    return collectLate(driver);
  }
  if (pendingChange(job)) return agree(driver, job);
  if (since(job.updated_at) < pause || !hasArrived(driver, job)) return false;
  const before = job.updated_at;
  if (job.service_code !== 'SEND' || !carryOn(driver, job)) step(driver, job);
  return job.updated_at !== before;
}

function step(driver: User, job: Job) {
  const pin = pinOf(job);
  const stop = nextStop(job);
  if (job.job_status === 'DRIVER_ASSIGNED') setOut(job);
  else if (job.job_status === 'DRIVER_EN_ROUTE') arrive(driver, job);
  else if (job.job_status === 'WAITING_FOR_VERIFICATION' && job.start_pin_verified_at) start(job);
  // The rider has read it out.
  else if (pin && since(job.updated_at) >= 2 * pause) checkPin(job, pin.code);
  else if (job.job_status !== 'IN_PROGRESS') return;
  else if (!stop) complete(driver, job);
  else if (stop.stop_status === 'PENDING') arriveAtStop(driver, job, stop.id);
  else leaveStop(job, stop.id);
}

/** A rider reveals the PIN at the door, and looks for another way once the driver let the ride pass. */
function travel(rider: User): boolean {
  const job = activeRide(rider) ?? parcelOf(rider);
  if (!job || since(job.updated_at) < pause) return false;
  const driver = users.get(job.driver_user_id ?? '');
  if (job.service_code === 'SEND' && job.job_status === 'IN_PROGRESS')
    return sendOn(job, driver !== undefined && hasArrived(driver, job));
  if (pendingChange(job)) return agree(rider, job);
  if (job.job_status === 'DRIVER_ARRIVED') issuePin(job);
  else if (unasked().includes(job))
    cancelByRider(rider, job, { reason_code: 'CHANGE_OF_PLANS', expected_fee_cents: 0 });
  else return false;
  return true;
}

/**
 * The service's own people agree to every stop that the other person asks for, unless somebody at the desk has them
 * refuse.
 */
function agree(user: User, job: Job): boolean {
  const change = pendingChange(job);
  const asked = change?.requested_by_user_id !== user.id && change?.requester_confirmed_at;
  if (!asked || since(asked) < pause) return false;
  resolveChange(user, job, change.id, { accept: !refuses(job) });
  return true;
}
