import { randomUUID } from 'node:crypto';
import { maxValue, minValue, nullish, number, object, pipe } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { journeyOf } from '../rideShare/records.ts';
import { isActive, type Job, jobs, type User, users } from '../world.ts';
import { phoneFix } from './phones.ts';
import { endOf } from './rides.ts';
import { keepShift } from './shifts.ts';
import { drivesSafely, vehicleProblem } from './vehicleReviews.ts';

const mostHours = 12;
const restHours = 6;
/** A driver whose phone was silent for longer has put it away; one who is in the app is heard of every few seconds. */
const reachable = 600_000;
const present = 60_000;
/** Steps and prices that depend on where the car is count on nothing older. */
const fixSeconds = 120;

export type Fix = ReturnType<typeof position>;
type Duty = {
  session: { id: string; session_status: string; started_at: string; ended_at: string | null } | null;
  /** Online seconds since the last long rest, as far as they were counted. */
  used: number;
  countedAt?: string;
  cycleStartedAt: string | null;
  /** When the last long rest was over. */
  restedAt?: string | null;
  /** When the driving time was used up, and the long rest began. */
  lockedAt?: string | null;
  location: Fix | null;
  /** The driver goes offline once the running ride has ended. */
  breakWanted?: boolean;
};

const duties = table<Duty>('duty');

const Fix = object({
  lat: pipe(number(), minValue(-90), maxValue(90)),
  lng: pipe(number(), minValue(-180), maxValue(180)),
  accuracy_meters: pipe(number(), minValue(0), maxValue(100)),
  heading_degrees: nullish(number(), null),
  speed_mps: nullish(number(), null),
});

export function goOnline(driver: User, json: Record<string, unknown>) {
  if (driver.driver?.status !== 'ACTIVE') throw new Refusal(403, 'ACTIVE_DRIVER_REQUIRED');
  const problem = vehicleProblem(driver);
  if (problem) throw new Refusal(409, problem);
  const duty = dutyOf(driver);
  const fix = position(json);
  passDuty(driver);
  if (!isDriving(driver) && secondsLeft(driver) === 0) throw new Refusal(409, 'FATIGUE_REST_REQUIRED');
  count(driver);
  duty.location = fix;
  duty.breakWanted = false;
  if (isOnline(driver)) return;
  duty.countedAt = timestamp();
  duty.cycleStartedAt ??= timestamp();
  duty.session = { id: randomUUID(), session_status: 'ACTIVE', started_at: timestamp(), ended_at: null };
}

export function goOffline(driver: User) {
  if (isDriving(driver)) throw new Refusal(409, 'DRIVER_HAS_ACTIVE_JOB');
  const duty = dutyOf(driver);
  if (!duty.session || !isOnline(driver)) return;
  const end = timestamp(now() - idle(driver));
  count(driver);
  if (secondsLeft(driver) === 0) duty.lockedAt = end;
  Object.assign(duty.session, { session_status: 'ENDED', ended_at: end });
  keepShift(driver, duty.session.started_at, end);
}

/**
 * A driver who is suspended, wants a break, has driven long enough, has put the phone away or has no vehicle goes
 * offline, but not before the ride is over. After a long rest, the driving time is counted from zero.
 */
export function passDuty(driver: User): boolean {
  const duty = dutyOf(driver);
  if (isOnline(driver)) {
    if (isDriving(driver) || !dutyEnd(driver)) return false;
    goOffline(driver);
    return true;
  }
  const over = restEnd(duty.session?.ended_at);
  if (!duty.cycleStartedAt || !over || Date.parse(over) > now()) return false;
  rest(duty, over);
  return true;
}

/** For the page /local/: shows what follows on twelve hours of driving, or on six of rest, without the hours. */
export function passHours(driver: User) {
  const duty = dutyOf(driver);
  if (isOnline(driver)) duty.used = mostHours * 3600;
  else if (duty.cycleStartedAt) rest(duty, timestamp());
  else throw new Refusal(409, 'NOTHING_TO_HURRY');
  passDuty(driver);
}

const rest = (duty: Duty, over: string) =>
  Object.assign(duty, { used: 0, cycleStartedAt: null, lockedAt: null, restedAt: over });

const restEnd = (begun: string | null | undefined) =>
  begun ? timestamp(Date.parse(begun) + restHours * 3_600_000) : null;

export function report(driver: User, json: Record<string, unknown>) {
  if (!isOnline(driver)) throw new Refusal(409, 'DRIVER_OFFLINE');
  count(driver);
  dutyOf(driver).location = position(json);
}

export function breakAfterRide(driver: User, wanted = true) {
  dutyOf(driver).breakWanted = wanted;
  // The ride may have ended while the phone was asking.
  startBreak(driver);
}

/** The ride is over: a driver who asked for a break, or has to stop, goes offline now. */
export const startBreak = (driver: User) => void passDuty(driver);

/** The same for the driver of a ride that somebody else may have ended. */
export function startBreakAfter(job: Job) {
  const driver = users.get(job.driver_user_id ?? '');
  if (driver) startBreak(driver);
}

function position(json: Record<string, unknown>) {
  const fix = read(Fix, json, 'INVALID_LOCATION');
  const taken = typeof json.recorded_at === 'number' ? json.recorded_at : now();
  return { ...fix, recorded_at: timestamp(Math.min(taken, now())) };
}

function dutyOf(driver: User): Duty {
  return duties.of(driver.id, () => ({ session: null, used: 0, cycleStartedAt: null, location: null }));
}

export function isOnline(driver: User): boolean {
  const { session } = dutyOf(driver);
  return session !== null && session.ended_at === null;
}

/** Where the driver's phone is, as far as anybody knows. */
export const fixOf = (driver: User): Fix | null =>
  phoneFix(driver, rideOf(driver)) ?? dutyOf(driver).location;

export function freshFix(driver: User): Fix {
  const fix = fixOf(driver);
  if (!fix || now() - Date.parse(fix.recorded_at) > fixSeconds * 1000)
    throw new Refusal(409, 'DRIVER_LOCATION_STALE');
  return fix;
}

/** May be asked for a ride now. */
export const isFree = (driver: User) => hindrance(driver) === null;

/** Why the driver can't be asked for any ride now, in words; null when nothing is in the way. */
export function hindrance(driver: User): string | null {
  if (!isOnline(driver)) return 'is offline';
  return dutyEnd(driver) ?? (isDriving(driver) ? 'has a trip already' : null);
}

/** Why a driver who is online goes offline as soon as nobody is in the car. */
function dutyEnd(driver: User): string | null {
  if (driver.driver?.status !== 'ACTIVE') return 'is suspended';
  if (dutyOf(driver).breakWanted) return 'takes a break';
  if (silence(driver) >= reachable) return 'has put the phone away';
  if (!hasHours(driver)) return 'has used up the driving time';
  return drivesSafely(driver) ? null : 'waits for a review of the car';
}

/** Has the app open, as far as one can tell. */
export const isPresent = (driver: User) => silence(driver) < present;

export const hasHours = (driver: User) => secondsLeft(driver) > 0;

function silence(driver: User): number {
  const { location } = dutyOf(driver);
  return location ? now() - Date.parse(location.recorded_at) : Infinity;
}

/** How long ago the driver stopped working without a word: the phone was put away, or the service stood still. */
function idle(driver: User): number {
  const silent = silence(driver) - reachable;
  if (silent <= 0 || isDriving(driver)) return 0;
  return Math.max(0, Math.min(silent, now() - lastRideEnd(driver) - reachable));
}

/** Whoever had somebody in the car was at work, also while the phone was silent. */
const lastRideEnd = (driver: User) =>
  Math.max(
    0,
    ...jobs
      .values()
      .filter((job) => job.driver_user_id === driver.id)
      .map((job) => Date.parse(endOf(job) ?? '') || 0),
  );

/** Online seconds that were not counted yet. */
function uncounted(driver: User): number {
  const { session, countedAt } = dutyOf(driver);
  if (!session || session.ended_at) return 0;
  return Math.max(0, now() - idle(driver) - Date.parse(countedAt ?? session.started_at)) / 1000;
}

function count(driver: User) {
  const duty = dutyOf(driver);
  const rested = isOnline(driver) && idle(driver) >= restHours * 3_600_000;
  if (rested) Object.assign(duty, { used: 0, cycleStartedAt: timestamp(), restedAt: timestamp() });
  else duty.used += uncounted(driver);
  duty.countedAt = timestamp();
}

export const secondsLeft = (driver: User): number =>
  Math.max(0, Math.floor(mostHours * 3600 - dutyOf(driver).used - uncounted(driver)));

/** Each time online is a session of its own. */
export const sessionOf = (driver: User): string | null =>
  isOnline(driver) ? (dutyOf(driver).session?.id ?? null) : null;

export function rideOf(driver: User): Job | undefined {
  return jobs.values().find((job) => job.driver_user_id === driver.id && isActive(job));
}

/** One ride or a shared journey: whom the driver has to drive. */
export const drivenBy = (driver: User) => rideOf(driver) ?? journeyOf(driver);
const isDriving = (driver: User) => Boolean(drivenBy(driver));

export function dutyRecord(driver: User) {
  passDuty(driver);
  const duty = dutyOf(driver);
  const online = isOnline(driver);
  return {
    runtime: {
      is_online: online,
      seconds_until_fatigue_limit: secondsLeft(driver),
      max_online_hours: mostHours,
      mandatory_break_hours: restHours,
    },
    duty: {
      active_job_id: rideOf(driver)?.id ?? null,
      current_session_id: online ? duty.session?.id : null,
      fatigue_cycle_started_at: duty.cycleStartedAt,
      last_qualifying_rest_at: duty.restedAt ?? null,
      fatigue_locked_at: duty.lockedAt ?? null,
      fatigue_unlock_at: restEnd(duty.lockedAt),
      break_after_job: Boolean(duty.breakWanted),
    },
    session: duty.session && { ...duty.session, driver_user_id: driver.id },
    location: fixOf(driver),
  };
}
