import { randomUUID } from 'node:crypto';
import { maxValue, minValue, nullish, number, object, pipe } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { journeyOf } from '../share/records.ts';
import { isActive, type Job, jobs, type User } from '../world.ts';
import { phoneFix } from './phones.ts';
import { drivesSafely } from './vehicleReviews.ts';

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
  /** Online seconds of earlier sessions since the last long rest. */
  used: number;
  cycleStartedAt: string | null;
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
  if (!drivesSafely(driver)) throw new Refusal(409, 'COURIER_BREAKDOWN_VEHICLE_REVIEW_REQUIRED');
  const duty = dutyOf(driver);
  const fix = position(json);
  const rested = now() - Date.parse(duty.session?.ended_at ?? timestamp()) >= restHours * 3_600_000;
  if (rested) Object.assign(duty, { used: 0, cycleStartedAt: null });
  if (secondsLeft(duty) === 0) throw new Refusal(409, 'FATIGUE_REST_REQUIRED');
  duty.location = fix;
  duty.breakWanted = false;
  if (isOnline(driver)) return;
  duty.cycleStartedAt ??= timestamp();
  duty.session = { id: randomUUID(), session_status: 'ACTIVE', started_at: timestamp(), ended_at: null };
}

export function goOffline(driver: User) {
  if (isDriving(driver)) throw new Refusal(409, 'DRIVER_HAS_ACTIVE_JOB');
  const duty = dutyOf(driver);
  if (!duty.session || !isOnline(driver)) return;
  duty.used += secondsOnline(duty);
  Object.assign(duty.session, { session_status: 'ENDED', ended_at: timestamp() });
}

export function report(driver: User, json: Record<string, unknown>) {
  if (!isOnline(driver)) throw new Refusal(409, 'DRIVER_OFFLINE');
  dutyOf(driver).location = position(json);
}

export function breakAfterRide(driver: User, wanted: boolean) {
  dutyOf(driver).breakWanted = wanted;
}

/** Ends the duty of those who asked for a break, now that their ride is over. */
export function startBreak(driver: User) {
  if (dutyOf(driver).breakWanted && !isDriving(driver)) goOffline(driver);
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
export const isFree = (driver: User) =>
  isOnline(driver) &&
  silence(driver) < reachable &&
  hasHours(driver) &&
  drivesSafely(driver) &&
  !isDriving(driver);

/** Has the app open, as far as one can tell. */
export const isPresent = (driver: User) => silence(driver) < present;

export const hasHours = (driver: User) => secondsLeft(dutyOf(driver)) > 0;

function silence(driver: User): number {
  const { location } = dutyOf(driver);
  return location ? now() - Date.parse(location.recorded_at) : Infinity;
}

function secondsOnline({ session }: Duty): number {
  return session && !session.ended_at ? (now() - Date.parse(session.started_at)) / 1000 : 0;
}

function secondsLeft(duty: Duty): number {
  return Math.max(0, Math.floor(mostHours * 3600 - duty.used - secondsOnline(duty)));
}

export function rideOf(driver: User): Job | undefined {
  return jobs.values().find((job) => job.driver_user_id === driver.id && isActive(job));
}

/** Has somebody to drive, one ride or a shared journey. */
const isDriving = (driver: User) => Boolean(rideOf(driver) ?? journeyOf(driver));

export function dutyRecord(driver: User) {
  const duty = dutyOf(driver);
  const online = isOnline(driver);
  return {
    runtime: {
      is_online: online,
      seconds_until_fatigue_limit: secondsLeft(duty),
      max_online_hours: mostHours,
      mandatory_break_hours: restHours,
    },
    duty: {
      active_job_id: rideOf(driver)?.id ?? null,
      current_session_id: online ? duty.session?.id : null,
      fatigue_cycle_started_at: duty.cycleStartedAt,
      last_qualifying_rest_at: null,
      fatigue_locked_at: null,
      fatigue_unlock_at: null,
      break_after_job: Boolean(duty.breakWanted),
    },
    session: duty.session && { ...duty.session, driver_user_id: driver.id },
    location: fixOf(driver),
  };
}
