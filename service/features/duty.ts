import { randomUUID } from 'node:crypto';
import { maxValue, minValue, nullish, number, object, pipe } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { forDrivers } from '../sessions.ts';
import { isActive, jobs, type User } from '../world.ts';

const mostHours = 12;
const restHours = 6;

type Position = ReturnType<typeof position>;
type Duty = {
  session: { id: string; session_status: string; started_at: string; ended_at: string | null } | null;
  /** Online seconds of earlier sessions since the last long rest. */
  used: number;
  cycleStartedAt: string | null;
  location: Position | null;
};

const duties = table<Duty>('duty');

const Fix = object({
  lat: pipe(number(), minValue(-90), maxValue(90)),
  lng: pipe(number(), minValue(-180), maxValue(180)),
  accuracy_meters: pipe(number(), minValue(0), maxValue(100)),
  heading_degrees: nullish(number(), null),
  speed_mps: nullish(number(), null),
});

export const routes = [
  forDrivers('GET', '/v1/driver/duty', ({ user }) => record(user)),

  forDrivers('POST', '/v1/driver/go-online', ({ user, json }) => {
    if (user.driver?.status !== 'ACTIVE') throw new Refusal(403, 'ACTIVE_DRIVER_REQUIRED');
    const duty = dutyOf(user);
    const fix = position(json);
    const now = new Date().toISOString();
    const rested = Date.now() - Date.parse(duty.session?.ended_at ?? now) >= restHours * 3_600_000;
    if (rested) Object.assign(duty, { used: 0, cycleStartedAt: null });
    if (secondsLeft(duty) === 0) throw new Refusal(409, 'FATIGUE_REST_REQUIRED');
    duty.location = fix;
    if (isOnline(duty)) return record(user);
    duty.cycleStartedAt ??= now;
    duty.session = { id: randomUUID(), session_status: 'ACTIVE', started_at: now, ended_at: null };
    return record(user);
  }),

  forDrivers('POST', '/v1/driver/go-offline', ({ user }) => {
    if (activeJob(user)) throw new Refusal(409, 'DRIVER_HAS_ACTIVE_JOB');
    const duty = dutyOf(user);
    if (duty.session && isOnline(duty)) {
      duty.used += secondsOnline(duty);
      Object.assign(duty.session, { session_status: 'ENDED', ended_at: new Date().toISOString() });
    }
    return record(user);
  }),

  forDrivers('POST', '/v1/driver/location', ({ user, json }) => {
    const duty = dutyOf(user);
    if (!isOnline(duty)) throw new Refusal(409, 'DRIVER_OFFLINE');
    duty.location = position(json);
    return {};
  }),
];

function position(json: Record<string, unknown>) {
  const fix = read(Fix, json, 'INVALID_LOCATION');
  const taken = typeof json.recorded_at === 'number' ? json.recorded_at : Date.now();
  return { ...fix, recorded_at: new Date(Math.min(taken, Date.now())).toISOString() };
}

function dutyOf(user: User): Duty {
  return duties.of(user.id, () => ({ session: null, used: 0, cycleStartedAt: null, location: null }));
}

function isOnline({ session }: Duty): boolean {
  return session !== null && session.ended_at === null;
}

function secondsOnline({ session }: Duty): number {
  return session && !session.ended_at ? (Date.now() - Date.parse(session.started_at)) / 1000 : 0;
}

function secondsLeft(duty: Duty): number {
  return Math.max(0, Math.floor(mostHours * 3600 - duty.used - secondsOnline(duty)));
}

function activeJob(user: User): string | null {
  return jobs.values().find((job) => job.driver_user_id === user.id && isActive(job))?.id ?? null;
}

function record(user: User) {
  const duty = dutyOf(user);
  const online = isOnline(duty);
  return {
    runtime: {
      is_online: online,
      seconds_until_fatigue_limit: secondsLeft(duty),
      max_online_hours: mostHours,
      mandatory_break_hours: restHours,
    },
    duty: {
      active_job_id: activeJob(user),
      current_session_id: online ? duty.session?.id : null,
      fatigue_cycle_started_at: duty.cycleStartedAt,
      last_qualifying_rest_at: null,
      fatigue_locked_at: null,
      fatigue_unlock_at: null,
    },
    session: duty.session && { ...duty.session, driver_user_id: user.id },
    location: duty.location,
  };
}
