import * as v from 'valibot';
import type { ApiClient } from '../../core/apiClient';
import { unclearAnswer } from '../../core/apiError';
import { type Job, jobSchema } from '../../core/records/trip';
import type { SchedulePolicy } from '../../trip/schedule';
import { riderPickupPhase } from './pickupRules';

/** The rider can move the pickup until drivers are asked, and only a few times. `now` is the service's time. */
export function canMovePickup(job: Job, policy: SchedulePolicy | null, now: number): boolean {
  const { schedule_change_count: changes } = job;
  const most = policy?.maximum_reschedules;
  const phase = riderPickupPhase(job);
  // Until the rider's Security Check is done no driver is asked, and they may always move a night ride to the day.
  const waits = phase === 'unverified';
  return (
    job.job_status === 'SEARCHING' &&
    !job.driver_user_id &&
    !job.scheduled_dispatch_started_at &&
    (waits || Date.parse(job.scheduled_dispatch_at ?? '') > now) &&
    phase !== 'held' &&
    Number.isInteger(changes) &&
    Number.isInteger(most) &&
    (waits || Number(changes) < Number(most))
  );
}

const sameInstant = (one: string | null | undefined, other: string) =>
  Date.parse(one ?? '') === Date.parse(other);

function readJob(answer: unknown, id: string): Job | null {
  const read = v.safeParse(v.looseObject({ job: jobSchema }), answer);
  return read.success && read.output.job.id === id ? read.output.job : null;
}

export async function movePickup(api: ApiClient, { id }: Job, pickupAt: string) {
  const path = `/v1/jobs/${encodeURIComponent(id)}/schedule`;
  const moved = readJob(await api.request(path, 'PATCH', { scheduled_pickup_at: pickupAt }), id);
  if (!sameInstant(moved?.scheduled_pickup_at, pickupAt)) throw unclearAnswer();
}

/** A change whose answer was lost: the time asked for, and the ride as it was before. */
export type OpenChange = { pickupAt: string; before: Job };

/** Looks up whether such a change was saved; gives what to tell the rider. */
export async function checkChange(api: ApiClient, { pickupAt, before }: OpenChange): Promise<string> {
  const job = readJob(await api.request(`/v1/jobs/${encodeURIComponent(before.id)}`), before.id);
  if (!job) throw new Error('Refresh this trip before changing its schedule.');
  if (sameInstant(job.scheduled_pickup_at, pickupAt)) return 'Your pickup-time change was saved.';
  const same =
    job.scheduled_pickup_at === before.scheduled_pickup_at &&
    job.schedule_change_count === before.schedule_change_count;
  return same
    ? 'No change was found. Review the time before trying again.'
    : 'The schedule changed. Review the latest trip before editing again.';
}
