import '../riderNews.ts';
import { Refusal } from '../core/refusal.ts';
import { courierStatus } from '../courier/cash.ts';
import { forDrivers, forRiders, forUsers, type SignedInCall } from '../sessions.ts';
import { wasAsked } from '../trip/dispatch.ts';
import {
  cancelByRider,
  cancellationPreview,
  endEarly,
  endings,
  previewEnding,
  reasonFor,
  release,
} from '../trip/ending.ts';
import { unreadBy } from '../trip/messages.ts';
import { paymentOf } from '../trip/payment.ts';
import { awaitedOf } from '../trip/proposals.ts';
import { rate, ratingsFor } from '../trip/ratings.ts';
import { drivenSeconds, endOf, ownRide, shownTo } from '../trip/rides.ts';
import { liveMap } from '../trip/tracking.ts';
import { isActive, type Job, jobs, type User } from '../world.ts';

// Rides as both sides read and end them.
export const routes = [
  forRiders('GET', '/v1/rider/jobs', (call) => page(call, (job) => job.rider_user_id === call.user.id)),
  forDrivers('GET', '/v1/driver/jobs', (call) => page(call, (job) => job.driver_user_id === call.user.id)),
  forUsers('GET', '/v1/jobs/:id', (call) => followed(call, detail)),
  forDrivers('GET', '/v1/driver/jobs/:id', (call) => followed(call, driven)),
  forUsers('GET', '/v1/jobs/:id/live-map', (call) => liveMap(ownRide(call), call.user)),

  forRiders('GET', '/v1/jobs/:id/cancellation-preview', (call) => cancellationPreview(ownRide(call))),
  forRiders('POST', '/v1/jobs/:id/cancel', (call) =>
    detail(call.user, cancelByRider(call.user, ownRide(call), call.json)),
  ),
  // Once released, the ride is no longer the driver's; a repeat has nothing left to do.
  forDrivers('POST', '/v1/driver/jobs/:id/cancel', ({ user, params, json }) => {
    const job = jobs.get(params.id);
    if (job?.driver_user_id === user.id) release(user, job, json);
    else if (!job || !wasAsked(job, user.id)) throw new Refusal(404, 'JOB_NOT_FOUND');
    return {};
  }),

  forUsers('POST', '/v1/jobs/:id/ending-preview', (call) => ({
    preview: previewEnding(ownRide(call), call.json, call.user.role),
  })),
  forUsers('POST', '/v1/jobs/:id/end-early', (call) =>
    detail(call.user, endEarly(ownRide(call), call.json.preview_id)),
  ),
  forUsers('GET', '/v1/jobs/:id/ending', (call) => {
    const ending = endings.get(ownRide(call).id);
    if (!ending) throw new Refusal(404, 'ENDING_NOT_FOUND');
    const { disposition, fare } = ending;
    // If the driver wrote why the ride ended, support reads that, and the rider doesn't; nor the other way round.
    return {
      ending: { reason_code: reasonFor(call.user.role, ending), disposition, calculated_fare: fare },
    };
  }),

  forUsers('GET', '/v1/jobs/:id/payment-status', (call) => ({ payment: paymentOf(ownRide(call)) })),
  forUsers('GET', '/v1/jobs/:id/ratings', (call) => ratingsFor(ownRide(call), call.user)),
  forRiders('POST', '/v1/jobs/:id/rating', (call) => {
    rate(ownRide(call), call.user, call.json);
    return {};
  }),
];

const detail = (user: User, job: Job) => ({ job: shown(user, job), stops: job.stops });

function shown(user: User, job: Job) {
  const record = { ...shownTo(user, job), route_change_awaits_user_id: awaitedOf(job) };
  return job.service_code === 'SEND' ? { ...record, courier_status: courierStatus(job) } : record;
}

/** A driver reads also how long and how far it went. */
const driven = (user: User, job: Job) => ({
  ...detail(user, job),
  job: { ...shown(user, job), drive_seconds: drivenSeconds(job), distance_m: job.distance_meters },
});

/** What both read again and again while the ride is open also says whether the other one wrote. */
function followed(call: Parameters<typeof ownRide>[0], record: typeof detail) {
  const job = ownRide(call);
  return { ...record(call.user, job), unread_messages: unreadBy(job, call.user) };
}

/** The running jobs, the latest booked first, or with the scope "recent" those that are over, the latest ended first. */
function page({ user, query }: SignedInCall, own: (job: Job) => boolean) {
  const active = query.get('scope') !== 'recent';
  const all = [...jobs.values()]
    .filter((job) => own(job) && isActive(job) === active)
    .toSorted((one, other) => since(other).localeCompare(since(one)));
  const offset = number(query.get('offset'), 0, all.length);
  const end = offset + (number(query.get('limit'), 0, 50) || 25);
  return {
    jobs: all.slice(offset, end).map((job) => shown(user, job)),
    next_offset: end < all.length ? end : null,
  };
}

const since = (job: Job) => endOf(job) ?? (isActive(job) ? job.created_at : job.updated_at);

function number(text: string | null, least: number, most: number): number {
  return Math.min(Math.max(Math.trunc(Number(text)) || 0, least), most);
}
