import { Refusal } from '../core/refusal.ts';
import { forDrivers, forRiders, type SignedInCall } from '../sessions.ts';
import { isActive, type Job, jobs, type User } from '../world.ts';

export const routes = [
  forRiders('GET', '/v1/jobs/:id', ({ user, params }) => detail(jobs.get(params.id), 'rider_user_id', user)),
  forDrivers('GET', '/v1/driver/jobs/:id', ({ user, params }) =>
    detail(jobs.get(params.id), 'driver_user_id', user),
  ),

  forRiders('GET', '/v1/rider/jobs', (call) => page(call, (job) => job.rider_user_id === call.user.id)),
  forDrivers('GET', '/v1/driver/jobs', (call) => page(call, (job) => job.driver_user_id === call.user.id)),
];

/** The running jobs, or with the scope "recent" the ended ones; newest first. */
function page({ query }: SignedInCall, own: (job: Job) => boolean) {
  const active = query.get('scope') !== 'recent';
  const all = [...jobs.values()]
    .filter((job) => own(job) && isActive(job) === active)
    .toSorted((one, other) => other.created_at.localeCompare(one.created_at));
  const offset = number(query.get('offset'), 0, all.length);
  const end = offset + (number(query.get('limit'), 0, 50) || 25);
  return { jobs: all.slice(offset, end), next_offset: end < all.length ? end : null };
}

function number(text: string | null, least: number, most: number): number {
  return Math.min(Math.max(Math.trunc(Number(text)) || 0, least), most);
}

function detail(job: Job | undefined, side: 'rider_user_id' | 'driver_user_id', user: User) {
  if (job?.[side] !== user.id) throw new Refusal(404, 'JOB_NOT_FOUND');
  return { job, stops: job.stops };
}
