import { now, timestamp } from '../core/clock.ts';
import { table } from '../core/store.ts';
import { goesBack } from '../courier/deliveries.ts';
import { carAt, type Drive, drive, parked } from '../map/cars.ts';
import { type Place, toPlace, toSpot } from '../map/ground.ts';
import { journeyOf, nextShareStop } from '../rideShare/records.ts';
import type { Job, User } from '../world.ts';
import { pendingChange } from './proposals.ts';
import { nextStop } from './rides.ts';

/**
 * A browser on a desk goes nowhere, so the phone of somebody who tries the driver's app moves along the streets as if it
 * lay in a car. Drivers of a test, who have an area, report their positions themselves, unless the test sets a speed.
 */
type Phone = { way: Drive; goal: string; speed: number };

const phones = table<Phone>('phones');
const usualSpeed = 10;
/** A few streets from where browsers without a position stand. */
const home: Place = { lat: -25.7391, lng: 28.1992 };

function phoneOf(driver: User): Phone | undefined {
  if (driver.area || driver.role !== 'DRIVER') return phones.get(driver.id);
  return phones.of(driver.id, () => ({ way: parked(home), goal: '', speed: usualSpeed }));
}

/** What the desk phone reports now, or nothing when the driver carries a real one. */
export function phoneFix(driver: User, ride: Job | undefined) {
  const phone = phoneOf(driver);
  if (!phone) return null;
  follow(driver, phone, ride);
  const { place, heading, arrived } = carAt(phone.way, now());
  return {
    ...place,
    accuracy_meters: 8,
    heading_degrees: heading,
    speed_mps: arrived || !phone.speed ? 0 : 12,
    recorded_at: timestamp(),
  };
}

/** Sets out as soon as the ride has another goal, and stops when it has none. */
function follow(driver: User, phone: Phone, ride: Job | undefined) {
  const goal = ride ? goalOf(ride) : sharedGoal(driver);
  const name = goal ? `${ride?.id} ${goal.lat} ${goal.lng}` : '';
  if (phone.goal === name) return;
  const { place } = carAt(phone.way, now());
  phone.goal = name;
  phone.way = goal ? drive(place, goal, now(), phone.speed) : parked(place);
}

/** Where the car of this ride is heading, unless it waits. */
function goalOf(job: Job): Place | undefined {
  if (job.job_status === 'DRIVER_EN_ROUTE' || goesBack(job))
    return { lat: job.pickup_lat, lng: job.pickup_lng };
  // Somebody wants another way: the car stands while its driver reads that.
  if (job.job_status !== 'IN_PROGRESS' || pendingChange(job)) return undefined;
  const stop = nextStop(job);
  if (!stop) return { lat: job.dropoff_lat, lng: job.dropoff_lng };
  return stop.stop_status === 'ARRIVED' ? undefined : stop;
}

function sharedGoal(driver: User): Place | undefined {
  const journey = journeyOf(driver);
  const stop = journey && nextShareStop(journey);
  return stop?.stop_status === 'PENDING' ? stop : undefined;
}

export const speedOf = (driver: User) => phoneOf(driver)?.speed ?? 1;

/** How many times faster than allowed the desk phone moves from here on; 0 stops it. */
export function setSpeed(driver: User, speed: number, from: Place | null) {
  const phone = phones.of(driver.id, () => ({ way: parked(from ?? home), goal: '', speed }));
  phone.way = { ...carAt(phone.way, now()).ahead, startedAt: now(), speed };
  phone.speed = speed;
}

export function putPhone(driver: User, place: Place, speed = usualSpeed) {
  phones.set(driver.id, { way: parked(place), goal: '', speed });
}

/** Takes the desk phone to where it is going, at once. */
export function jumpAhead(driver: User) {
  const phone = phones.get(driver.id);
  if (phone) phone.way = parked(toPlace(phone.way.spots.at(-1) ?? toSpot(home)));
}

export function hasArrived(driver: User, ride?: Job): boolean {
  const phone = phoneOf(driver);
  if (!phone) return true;
  follow(driver, phone, ride);
  return carAt(phone.way, now()).arrived;
}
