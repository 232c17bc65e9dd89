import { Refusal } from '../core/refusal.ts';
import { isActive, type Job, jobs, type User } from '../world.ts';

/** A ride as one of its two people asks for it; to others it doesn't exist. */
export function ownRide({ user, params }: { user: User; params: { id: string } }): Job {
  const job = jobs.get(params.id);
  if (!job || ![job.rider_user_id, job.driver_user_id].includes(user.id))
    throw new Refusal(404, 'JOB_NOT_FOUND');
  return job;
}

/**
 * A ride as one of its two people reads it. Once it is over, its driver no longer learns what the rider asked for or
 * reported: somebody who was sent away in fear may still stand at the door.
 */
export const shownTo = ({ id }: User, job: Job): Job =>
  id === job.rider_user_id || isActive(job)
    ? job
    : { ...job, dispatch_pause_reason: null, assistance_notes: null, music_request: null };

export function jobOf(id: string): Job {
  const job = jobs.get(id);
  if (!job) throw new Refusal(404, 'JOB_NOT_FOUND');
  return job;
}

/** Whatever has to happen at a place may happen so far from it. */
export const reachMetres = 250;

/** When a ride was over, however it ended. */
export const endOf = (job: Job) => job.completed_at ?? job.ended_early_at ?? job.cancelled_at;

/** How long riders or parcels were under way; null where nobody was. */
export function drivenSeconds(job: Job): number | null {
  const end = endOf(job);
  return job.started_at && end ? Math.floor((Date.parse(end) - Date.parse(job.started_at)) / 1000) : null;
}

/** How long a driver was on the way with these: one who takes several people at once drives but once. */
export function drivenTogether(trips: readonly Job[]): number {
  const spans = trips
    .flatMap((job) => (job.started_at ? [[job.started_at, endOf(job) ?? job.started_at]] : []))
    .map((ends) => ends.map((at) => Date.parse(at)) as [number, number])
    .toSorted(([one], [other]) => one - other);
  let until = 0;
  let seconds = 0;
  for (const [from, to] of spans) {
    seconds += Math.max(0, Math.floor((to - Math.max(from, until)) / 1000));
    until = Math.max(until, to);
  }
  return seconds;
}

/** Where the car stops next, or stands now, before the destination. */
export const nextStop = (job: Job) =>
  job.stops.find(({ stop_status }) => stop_status === 'PENDING' || stop_status === 'ARRIVED');
