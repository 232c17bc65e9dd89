import { randomUUID } from 'node:crypto';
import { now, patience, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { distance, type Place, toSpot } from '../map/ground.ts';
import { payOnAcceptance } from '../money/cardRide.ts';
import { pushOffer } from '../pushes.ts';
import { type Job, jobs, type User, users } from '../world.ts';
import { type Ending, leadsThere } from './destination.ts';
import { fixOf, hindrance, isFree } from './duty.ts';
import { note, take } from './machine.ts';
import { misfit, vehicleOf, type Wanted } from './vehicles.ts';

const offerSeconds = 30 * patience;
/** Whoever booked ahead counts on the ride, also when its first driver gives it up. */
const searchSeconds = { IMMEDIATE: 180, SCHEDULED: 900 };

export type Offer = { id: string; job: string; driver: string; offered_at: string; expires_at: string };
type Search = { until: number; offer: Offer | null };

/** The rides that look for a driver. */
const searches = table<Search>('searches');
/** Whom a ride was offered to, by ride: nobody is asked twice. */
const asked = table<string[]>('asked drivers');
/** Which ride an accepted offer was for: its answer may get lost, and the phone asks again. */
const accepted = table<string>('accepted offers');
/** How each driver answered so far. */
export const offerAnswers = table<{ accepted: number; declined: number }>('offer answers');

/** Drivers who could take such a ride now, the nearest first. */
export function driversFor(
  rider: Pick<User, 'id' | 'area'> | undefined,
  pickup: Place,
  wanted: Wanted & Ending,
): User[] {
  const from = toSpot(pickup);
  const away = (driver: User) => distance(from, toSpot(fixOf(driver) ?? pickup));
  return [...users.values()]
    .filter(
      (driver) =>
        driver.role === 'DRIVER' &&
        !driver.local &&
        (driver.area ?? null) === (rider?.area ?? null) &&
        !areApart(rider?.id, driver.id) &&
        !obstacle(driver, pickup, wanted),
    )
    .map((driver) => ({ driver, metres: away(driver) }))
    .toSorted((one, other) => one.metres - other.metres)
    .map(({ driver }) => driver);
}

/** Until when two people who parted in fear don't meet again. They may still be in one street as the next ride is ordered. */
const apart = table<number>('kept apart');
const pairOf = (rider: string | undefined, driver: string | null) => `${rider} ${driver}`;
export const areApart = (rider: string | undefined, driver: string) =>
  (apart.get(pairOf(rider, driver)) ?? 0) > now();

export function keepApart({ rider_user_id, driver_user_id }: Job) {
  apart.set(pairOf(rider_user_id, driver_user_id), now() + 24 * 3_600_000);
}

/** Why a driver isn't asked for such a ride, in words; null for those who are. */
export const obstacle = (driver: User, pickup: Place, wanted: Wanted & Ending): string | null =>
  misfit(driver, wanted) ??
  hindrance(driver) ??
  (leadsThere(driver, pickup, wanted) ? null : 'takes only rides towards a destination');

/** Begins to ask drivers, one after the other. */
export function search(job: Job) {
  searches.set(job.id, { until: now() + searchSeconds[job.booking_mode] * 1000, offer: null });
  askNext(job);
}

/** Everything that time brings to those who wait: offers run out, and so does the patience of riders. */
export function passSearches(): boolean {
  let changed = false;
  for (const [id, { until, offer }] of searches) {
    const job = jobs.get(id);
    if (offer && stands(offer) && until > now()) continue;
    if (job?.job_status !== 'SEARCHING') searches.delete(id);
    else if (until <= now()) endSearch(job);
    else if (!askNext(job) && !offer) continue;
    changed = true;
  }
  return changed;
}

export function endSearch(job: Job) {
  take(job, 'giveUp');
  searches.delete(job.id);
}

function askNext(job: Job): boolean {
  const search = searches.get(job.id);
  if (!search) return false;
  const busy = new Set(
    searches.values().flatMap(({ offer }) => (offer && stands(offer) ? [offer.driver] : [])),
  );
  const pickup = { lat: job.pickup_lat, lng: job.pickup_lng };
  const driver = driversFor(users.get(job.rider_user_id), pickup, job).find(
    ({ id }) => !wasAsked(job, id) && !busy.has(id),
  );
  search.offer = null;
  if (driver) offerTo(job, driver);
  // Their riders read that the next attempt is to come.
  else if (job.booking_mode === 'SCHEDULED') pause(job, 'SCHEDULED_RETRY_WAIT');
  return Boolean(driver);
}

function pause(job: Job, reason: string | null) {
  if (job.dispatch_pause_reason !== reason)
    note(job, { dispatch_paused: reason !== null, dispatch_pause_reason: reason });
}

export function offerTo(job: Job, driver: User) {
  const search = searches.get(job.id);
  if (!search) return;
  pause(job, null);
  search.offer = {
    id: randomUUID(),
    job: job.id,
    driver: driver.id,
    offered_at: timestamp(),
    expires_at: timestamp(Math.min(search.until, now() + offerSeconds * 1000)),
  };
  asked.of(job.id, () => []).push(driver.id);
  pushOffer(driver, search.offer, { job_id: job.id });
}

/** Rides that wait without anybody having been left to ask. */
export const unasked = (): Job[] =>
  [...searches].flatMap(([id, { offer }]) => {
    const job = jobs.get(id);
    return job?.job_status === 'SEARCHING' && !(offer && stands(offer)) ? [job] : [];
  });

/** Who may answer for this ride just now. */
export function askedNow(job: Job): User | undefined {
  const offer = searches.get(job.id)?.offer;
  return offer && stands(offer) ? users.get(offer.driver) : undefined;
}

export const wasAsked = (job: Job, driver: string) => Boolean(asked.get(job.id)?.includes(driver));

function stands(offer: Offer): boolean {
  const driver = users.get(offer.driver);
  return (
    Date.parse(offer.expires_at) > now() &&
    jobs.get(offer.job)?.job_status === 'SEARCHING' &&
    driver !== undefined &&
    isFree(driver)
  );
}

export function offersOf(driver: User): Offer[] {
  return [...searches.values()].flatMap(({ offer }) =>
    offer?.driver === driver.id && stands(offer) ? [offer] : [],
  );
}

export function offerOf(driver: User, id: string): Offer {
  const offer = offersOf(driver).find((each) => each.id === id);
  if (!offer) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  return offer;
}

export function accept(driver: User, id: string): Job {
  const known = jobs.get(accepted.get(id) ?? '');
  if (known?.driver_user_id === driver.id) return known;
  const offer = offerOf(driver, id);
  const job = take(jobs.get(offer.job) as Job, 'assign', () => ({
    driver_user_id: driver.id,
    vehicle_id: vehicleOf(driver).id,
    driver_assigned_at: timestamp(),
  }));
  searches.delete(job.id);
  count(driver, 'accepted');
  if (!payOnAcceptance(job)) {
    releaseUnpaid(job);
    throw new Refusal(409, 'RIDER_CARD_DECLINED');
  }
  accepted.set(id, job.id);
  return job;
}

/** The ride waits until its rider agrees to another charge; then this driver may be asked again. */
export function releaseUnpaid(job: Job) {
  const driver = job.driver_user_id;
  take(job, 'release', () => unassigned);
  asked.set(job.id, asked.get(job.id)?.filter((each) => each !== driver) ?? []);
}

/** The fields of a ride that has lost its driver. */
export const unassigned = {
  driver_user_id: null,
  vehicle_id: null,
  driver_assigned_at: null,
  driver_arrived_at: null,
  start_pin_verified_at: null,
};

/** Letting a ride pass twice is as good as once. */
export function decline(driver: User, id: string) {
  const search = searches.values().find(({ offer }) => offer?.id === id && offer.driver === driver.id);
  if (!search?.offer) return;
  const job = jobs.get(search.offer.job);
  search.offer = null;
  count(driver, 'declined');
  if (job) askNext(job);
}

/** The driver has let the offer on show pass by waiting. */
export function runOut(offer: Offer) {
  offer.expires_at = timestamp();
  passSearches();
}

export const searchOf = (job: Job) => searches.get(job.id);

function count(driver: User, answer: 'accepted' | 'declined') {
  offerAnswers.of(driver.id, () => ({ accepted: 0, declined: 0 }))[answer] += 1;
}
