import { randomUUID } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { countUse, secondsLeft } from '../core/limits.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { notificationsOf, notifyDriver } from '../notices.ts';
import { push } from '../pushes.ts';
import { showJourney } from '../rideShare/journeys.ts';
import { journeyOf } from '../rideShare/records.ts';
import { drivenBy } from '../trip/duty.ts';
import { jobs, type User } from '../world.ts';
import { pinTyped } from './pins.ts';

const signals = ['PROLONGED_STOP', 'LONGER_THAN_EXPECTED', 'ROUTE_DEVIATION'] as const;

export type Checkin = {
  id: string;
  driver_id: string;
  signal_type: (typeof signals)[number];
  /** The ride, or the shared journey, during which it came up. */
  job_id: string | null;
  opened_at: string;
  /** By which PIN it was answered. Nothing that a phone is told of an open check-in says which. */
  answered: 'normal' | 'duress' | null;
  /** Somebody has seen to a driver who typed the duress PIN. */
  helped?: true;
  notice: string;
};

const checkins = table<Checkin>('safety check-ins');
export const allCheckins = () => [...checkins.values()];
const newestOf = (user: User) => allCheckins().findLast((each) => each.driver_id === user.id);

/** Something looked odd on this driver's trip; one question at a time, and none of a trip that is over. */
export function openCheckin(user: User): Checkin {
  const job_id = drivenBy(user)?.id ?? null;
  const before = newestOf(user);
  if (before && !before.answered && before.job_id === job_id) return before;
  const next = before ? signals.indexOf(before.signal_type) + 1 : 0;
  const made: Checkin = {
    id: randomUUID(),
    driver_id: user.id,
    signal_type: signals[next % signals.length] ?? 'PROLONGED_STOP',
    job_id,
    opened_at: timestamp(),
    answered: null,
    notice: notifyDriver(user, {
      category: 'SAFETY',
      title: 'Are you okay?',
      body: 'We noticed something unusual during your trip. Confirm with your Safety PIN that you are safe.',
      target_kind: 'SAFETY',
      safety_open: true,
    }),
  };
  checkins.set(made.id, made);
  push(user, 'Are you okay?', 'Open Driver to answer a safety check-in.');
  return made;
}

/** What the driver's phone shows; nothing once a PIN has answered it, whichever. */
export function activeCheckin(user: User) {
  const checkin = newestOf(user);
  if (!checkin || checkin.answered) return null;
  const { id, signal_type, job_id } = checkin;
  return { id, status: 'OPEN', signal_type, trip: job_id && (showRide(job_id) ?? showShared(user, job_id)) };
}

function showRide(id: string) {
  const job = jobs.get(id);
  return (
    job && {
      id,
      status: job.job_status,
      pickup: job.pickup_address,
      destination: job.dropoff_address,
      duration_minutes: minutesSince(job.started_at),
    }
  );
}

function showShared(user: User, id: string) {
  const journey = journeyOf(user);
  if (journey?.id !== id) return null;
  const { journey_status: status, stops } = showJourney(journey);
  return {
    id,
    status,
    pickup: stops[0]?.address,
    destination: stops.at(-1)?.address,
    duration_minutes: minutesSince(stops[0]?.completed_at),
  };
}

const minutesSince = (start: string | null | undefined) =>
  start ? Math.floor((now() - Date.parse(start)) / 60_000) : null;

export function noteHelp(id: string) {
  const checkin = checkins.get(id);
  if (checkin?.answered !== 'duress') throw new Refusal(404, 'CHECKIN_NOT_OPEN');
  checkin.helped = true;
}

const outcomes = { normal: 'RESOLVED', duress: 'RESPONSE_RECEIVED' } as const;

/** Whoever lost the answer may type the same PIN again and hears the same. */
export async function answerCheckin(user: User, id: string, typed: string) {
  const tries = `check-in PIN ${user.id}`;
  const wait = secondsLeft(tries, 10, 900);
  if (wait > 0) throw new Refusal(429, 'CHECKIN_RATE_LIMITED', { retry_after_seconds: wait });
  const kind = await pinTyped(user, typed);
  const checkin = newestOf(user);
  if (checkin?.id !== id || (checkin.answered && checkin.answered !== kind))
    throw new Refusal(409, 'CHECKIN_NOT_OPEN');
  if (!kind) {
    countUse(tries);
    return 'NOT_RECOGNISED';
  }
  checkin.answered = kind;
  // Alike for both: whoever holds the phone reads these too.
  const notice = notificationsOf(user).find(({ key }) => key === checkin.notice);
  if (notice) notice.safety_open = false;
  return outcomes[kind];
}
