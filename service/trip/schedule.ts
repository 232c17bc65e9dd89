import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { instant } from '../fields.ts';
import { type Job, jobs, type User, users } from '../world.ts';
import { search } from './dispatch.ts';
import { eligibility } from './eligibility.ts';
import { note, take } from './machine.ts';

const minute = 60_000;
const day = 86_400_000;
/** So long before the pickup drivers begin to be asked. */
const searchMinutes = 15;
const identityHold = 'RIDER_SECURITY_VERIFICATION_REQUIRED';

export const schedulePolicy = {
  enabled: true,
  minimum_lead_minutes: 30,
  maximum_advance_days: 30,
  maximum_reschedules: 3,
  service_timezone: 'Africa/Johannesburg',
  utc_offset_minutes: 120,
};

/** The instant that a rider chose. */
export const readPickupTime = (value: unknown): number => Date.parse(read(instant, value));

export function checkPickupTime(at: number) {
  const { minimum_lead_minutes, maximum_advance_days } = schedulePolicy;
  if (!(at >= now() + minimum_lead_minutes * minute)) throw new Refusal(409, 'SCHEDULED_PICKUP_TOO_SOON');
  if (at > now() + maximum_advance_days * day) throw new Refusal(409, 'SCHEDULED_PICKUP_TOO_FAR');
}

/** Whether no driver has been looked for yet, because the pickup is still far away. */
export const waitsForTime = (job: Job) =>
  job.job_status === 'SEARCHING' && job.booking_mode === 'SCHEDULED' && !job.scheduled_dispatch_started_at;

/** The rides of this rider that wait for their time, the next one first. */
export const waitingRides = (rider: User): Job[] =>
  [...jobs.values()]
    .filter((job) => job.rider_user_id === rider.id && waitsForTime(job))
    .toSorted((one, other) => pickupOf(one) - pickupOf(other));

const pickupOf = (job: Job) => Date.parse(job.scheduled_pickup_at ?? '');

export function schedule(job: Job, at: number): Job {
  note(job, {
    booking_mode: 'SCHEDULED',
    dispatch_paused: true,
    dispatch_pause_reason: 'SCHEDULED_WAIT',
    scheduled_pickup_at: timestamp(at),
    scheduled_dispatch_at: timestamp(at - searchMinutes * minute),
  });
  passWait(job);
  return job;
}

export function reschedule(job: Job, value: unknown): Job {
  const at = readPickupTime(value);
  // The answer may have got lost, and the phone asks again.
  if (at === pickupOf(job)) return job;
  if (!waitsForTime(job)) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  // Whoever moved a ride into the night can always take it back to a time at which it may come.
  const held = job.dispatch_pause_reason === identityHold;
  if (!held && job.schedule_change_count >= schedulePolicy.maximum_reschedules)
    throw new Refusal(409, 'SCHEDULE_CHANGE_LIMIT_REACHED');
  checkPickupTime(at);
  job.schedule_change_count += 1;
  return schedule(job, at);
}

/** The search begins now, whenever the pickup is. */
export function bringForward(job: Job) {
  note(job, { scheduled_dispatch_at: timestamp() });
  passWait(job);
}

export const passSchedules = (): boolean =>
  [...jobs.values()].filter(waitsForTime).map(passWait).includes(true);

/** Tells whether anything has changed for a ride that waits for its time. */
function passWait(job: Job): boolean {
  const rider = users.get(job.rider_user_id);
  const held = !rider || eligibility(rider, pickupOf(job)).verification_required;
  const reason = held ? identityHold : 'SCHEDULED_WAIT';
  if (pickupOf(job) <= now()) {
    // Its rider reads why nobody came.
    note(job, { dispatch_pause_reason: reason });
    take(job, 'giveUp');
  } else if (!held && Date.parse(job.scheduled_dispatch_at ?? '') <= now()) {
    note(job, {
      dispatch_paused: false,
      dispatch_pause_reason: null,
      scheduled_dispatch_started_at: timestamp(),
    });
    search(job);
  } else if (job.dispatch_pause_reason !== reason) {
    note(job, { dispatch_pause_reason: reason });
  } else return false;
  return true;
}
