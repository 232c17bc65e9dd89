import { randomInt } from 'node:crypto';
import { now } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { parcelOf } from '../courier/deliveries.ts';
import { carryOn, collectLate, sendOn, sendParcel } from '../courier/locals.ts';
import { landmarks } from '../map/gazetteer.ts';
import { distance, type Place, toSpot } from '../map/ground.ts';
import { lastSeen } from '../sessions.ts';
import { driveShared, findSharedDriver, sharesRide } from '../share/locals.ts';
import { unaskedGroups } from '../share/offers.ts';
import { type Job, jobs, type User, users } from '../world.ts';
import { activeRide, book } from './booking.ts';
import { destinationOf, leadsThere } from './destination.ts';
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
import { fixOf, goOffline, isFree, isOnline, isPresent, rideOf } from './duty.ts';
import { cancelByRider } from './ending.ts';
import { local, pause, sendDriver, since } from './localPeople.ts';
import { hasArrived } from './phones.ts';
import { pendingChange } from './proposals.ts';
import { makePlainQuote } from './quotes.ts';
import { nextStop } from './rides.ts';
import { resolveChange } from './routeChanges.ts';
import { type TierCode, tierCodes } from './tiers.ts';
import { suits } from './vehicles.ts';

// The service's own drivers and riders, for whoever opens only one of the apps.

const lonely = 10_000;
/** A rider who was in the app just now will book by themselves. */
const around = 600_000;

/** When somebody may ask a lone driver next. */
const nextAsk = new Map<string, number>();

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
  const rider = users.get(job.rider_user_id);
  const pickup = { lat: job.pickup_lat, lng: job.pickup_lng };
  if (!rider || rider.area || rider.local) return false;
  // Whoever let the ride pass in silence has left, and forgot to go offline.
  const others = driversFor(rider, pickup, job).filter((each) => !wasAsked(job, each.id) || isPresent(each));
  if (others.length) return false;
  offerTo(job, sendDriver(pickup, job.vehicle_tier_code));
  return true;
}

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

/** They go wherever the other one wants. */
function agree(user: User, job: Job): boolean {
  const change = pendingChange(job);
  const asked = change?.requested_by_user_id !== user.id && change?.requester_confirmed_at;
  if (!asked || since(asked) < pause) return false;
  resolveChange(user, job, change.id, true);
  return true;
}

/** Asks a driver who is alone for a ride to somewhere not far away. */
function keepCompany(driver: User): boolean {
  const alone = isFree(driver) && isPresent(driver) && !offersOf(driver).length && !ridersAround();
  const fix = alone ? fixOf(driver) : null;
  if (!fix) {
    nextAsk.delete(driver.id);
    return false;
  }
  const due = nextAsk.get(driver.id) ?? now() + lonely;
  nextAsk.set(driver.id, due);
  if (due > now()) return false;
  nextAsk.delete(driver.id);
  askFor(driver, fix);
  return true;
}

/** A ride or a parcel, in turn, from near the driver to a few kilometres on, between places that people know. */
function askFor(driver: User, fix: Place) {
  const away = (place: Place) => distance(toSpot(fix), toSpot(place));
  const places = landmarks
    .map(([address, , lat, lng]) => ({ address, lat, lng }))
    .toSorted((one, other) => away(one) - away(other));
  const pickup = places.find((place) => away(place) > 500) ?? places[0];
  if (!pickup) return;
  const goal = destinationOf(driver)?.point;
  const others = places.filter((place) => place !== pickup);
  const wanted = goal
    ? others.filter(({ lat, lng }) => leadsThere(driver, pickup, { dropoff_lat: lat, dropoff_lng: lng }))
    : others.slice(3, 12);
  const destination = wanted[randomInt(wanted.length || 1)] ?? goal;
  const tier = tierCodes.find((code) => suits(driver, plainRide(code)));
  if (!destination || !tier) return;
  const rider = local('RIDER');
  const driven = [...jobs.values()].filter((job) => job.driver_user_id === driver.id);
  if (driven.length % 2) return sendParcel(rider, pickup, destination);
  const quote = makePlainQuote(rider, pickup, destination, tier);
  book(rider, { quote_id: quote.id, payment_method: 'CASH' });
}

const plainRide = (vehicle_tier_code: TierCode) => ({
  vehicle_tier_code,
  passenger_count: 1,
  women_only: false,
  assisted: false,
});

const ridersAround = () =>
  users
    .values()
    .some(
      (user) =>
        user.role === 'RIDER' && !user.local && !user.area && now() - (lastSeen.get(user.id) ?? 0) < around,
    );
