/*
 * Shows the rides under way in a family and lets a traveller share one of theirs with the owner. A
 * share is stored per job, but whether it counts is worked out in `permissionOf` at each reading,
 * from the place, the time and the general pause. `rideMonitor` filters and pages the rides by
 * that permission. `changeSharing` reads a request and leaves the decision to `decide`, which
 * stores a new share under the next revision.
 */
import {
  integer,
  literal,
  minValue,
  null_,
  number,
  pipe,
  strictObject,
  string,
  uuid,
  variant,
} from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { table } from '../core/store.ts';
import { fixOf } from '../trip/duty.ts';
import { isActive, type Job, jobs, type User, users } from '../world.ts';
import { ridesOf } from './bookings.ts';
import { type Family, families, familyOf, peopleOf, roleIn, travellerIn } from './families.ts';

export const monitorContract = 'VURO_FAMILY_MONITOR_1';
const pageSize = 25;
/**
 * How long an answer of the monitor may be relied on: its `valid_until` is this far after
 * `server_time`.
 */
const leaseMs = 6000;
const fixMs = 30_000;
const shareMs = 12 * 3_600_000;

/**
 * What a traveller has said about one ride. It belongs to their place in the family: whoever leaves and comes back has
 * said nothing yet.
 */
type Share = { revision: number; place: string | null; until: string | null };
const shares = table<Share>('family shares');
/**
 * Stands in for all jobs without a share, so it must not be written to; `decide` stores a new
 * object instead.
 */
const none: Share = { revision: 0, place: null, until: null };

const switches = table<boolean>('family sharing');
export const isSharingPaused = () => switches.get('paused') ?? false;
export const pauseSharing = (paused: boolean) => switches.set('paused', paused);

/** While these hold, the owner may follow the ride. */
function permissionOf(job: Job, family: Family) {
  const share = shares.get(job.id) ?? none;
  // Whoever rejoins gets a place with a new id, so an old share no longer matches and reads as
  // `NOT_SHARED`. Its revision is still reported, since the next change has to name it.
  const isMember = family.members.some(({ id, user }) => id === share.place && user === job.rider_user_id);
  if (!share.place || !share.until || !isMember)
    return { revision: share.revision, permission: 'NOT_SHARED', expires_at: null };
  const stands = Date.parse(share.until) > now();
  // A pause leaves the stored share alone: once it is lifted, a share that hasn't expired is
  // `ACTIVE` again.
  const permission = stands ? (isSharingPaused() ? 'PAUSED' : 'ACTIVE') : 'EXPIRED';
  return { revision: share.revision, permission, expires_at: share.until };
}

const Offset = pipe(number(), integer(), minValue(0));

/** The rides under way that the reader may follow: their own, and to the owner also those that are shared with them. */
export function rideMonitor(user: User, familyId: string, query: URLSearchParams) {
  const family = familyOf(user, familyId);
  // Without an offset this is `Number(null)`, so 0 and the first page. Text that is no number
  // becomes NaN and is refused.
  const offset = read(Offset, Number(query.get('offset')));
  const role = roleIn(family, user);
  // Rides of somebody who has since left the family are dropped with this set.
  const people = new Set(peopleOf(family).map(({ id }) => id));
  const at = now();
  const seen = ridesOf(family)
    .filter((job) => isActive(job) && people.has(job.rider_user_id))
    .map((job) => tripOf(job, family, user))
    .filter((trip) => trip.is_yours || (role === 'OWNER' && trip.permission === 'ACTIVE'));
  // Counted after the filter, so the total gives away no hidden rides. Of 60, offset 25 leads on
  // to 50, and offset 50 shows the last ten with no next one.
  const end = offset + pageSize;
  return {
    contract: monitorContract,
    user_id: user.id,
    family_id: family.id,
    family_label: family.label,
    role,
    scope: role === 'OWNER' ? 'YOUR_AND_CONSENTED_TRIPS' : 'YOUR_TRIPS_ONLY',
    sharing_enabled: !isSharingPaused(),
    server_time: timestamp(at),
    valid_until: timestamp(at + leaseMs),
    offset,
    total_count: seen.length,
    trips: seen.slice(offset, end),
    next_offset: end < seen.length ? end : null,
    billing_integrated: false,
    membership_grants_tracking: false,
  };
}

function tripOf(job: Job, family: Family, viewer: User) {
  const share = permissionOf(job, family);
  const is_yours = job.rider_user_id === viewer.id;
  return {
    job_id: job.id,
    traveller_label: travellerIn(family, job.rider_user_id),
    is_yours,
    category: job.vehicle_tier_code,
    status: job.job_status,
    booking_mode: job.booking_mode,
    scheduled_pickup_at: job.scheduled_pickup_at,
    pickup: { lat: job.pickup_lat, lng: job.pickup_lng, address: job.pickup_address },
    destination: { lat: job.dropoff_lat, lng: job.dropoff_lng, address: job.dropoff_address },
    ...share,
    can_share: is_yours && roleIn(family, viewer) === 'MEMBER' && !isSharingPaused(),
    can_stop: is_yours && (share.permission === 'ACTIVE' || share.permission === 'PAUSED'),
    location: positionOf(job),
  };
}

/** Where the car is, as long as that is fresh. */
function positionOf(job: Job) {
  const driver = users.get(job.driver_user_id ?? '');
  const fix = driver && job.job_status !== 'SEARCHING' && !isSharingPaused() ? fixOf(driver) : null;
  // Without a readable time this is NaN, and NaN is not greater than anything. The check below is
  // therefore a negated `>`; with `<=` such a fix would get through.
  const until = Date.parse(fix?.recorded_at ?? '') + fixMs;
  if (!fix || !(until > now())) return null;
  const { lat, lng, recorded_at } = fix;
  return {
    ...{ lat, lng, recorded_at: timestamp(Date.parse(recorded_at)), expires_at: timestamp(until) },
    heading_degrees: fix.heading_degrees ?? null,
  };
}

const id = pipe(string(), uuid());
const asked = {
  request_id: id,
  family_id: id,
  job_id: id,
  expected_revision: pipe(number(), integer(), minValue(0)),
  confirmed: literal(true),
};
const Change = variant('action', [
  strictObject({ ...asked, action: literal('GRANT'), consent_version: literal('VURO_FAMILY_LIVE_1') }),
  strictObject({ ...asked, action: literal('REVOKE'), consent_version: null_() }),
]);

/** A traveller lets the owner follow one ride, or no longer. */
export function changeSharing(user: User, json: Record<string, unknown>) {
  // `request_id` and `confirmed` only have to be valid. They are dropped here, so the answer
  // doesn't repeat them.
  const { request_id: _, confirmed: __, ...change } = read(Change, json);
  const { status, share } = decide(user, change);
  return {
    ...change,
    status,
    revision: share.revision,
    expires_at: share.until,
    billing_integrated: false,
    membership_grants_tracking: false,
  };
}

type Asked = { family_id: string; job_id: string; expected_revision: number; action: 'GRANT' | 'REVOKE' };

function decide(user: User, { family_id, job_id, expected_revision, action }: Asked) {
  const share = shares.get(job_id) ?? none;
  const family = families.get(family_id);
  const job = jobs.get(job_id);
  // The owner has no place and gets `NOT_AVAILABLE`, in line with `can_share` above.
  const place = family?.members.find((member) => member.user === user.id);
  const isOwn = family && job && isActive(job) && job.rider_user_id === user.id;
  if (!isOwn || !place || !ridesOf(family).includes(job)) return { status: 'NOT_AVAILABLE', share };
  if (share.revision !== expected_revision) return { status: 'REVISION_CHANGED', share };
  const { permission } = permissionOf(job, family);
  // A paused share still counts as shared and can be stopped. An expired one doesn't: granting
  // renews it, and revoking it is `NO_CHANGE`.
  const shared = permission === 'ACTIVE' || permission === 'PAUSED';
  if (shared === (action === 'GRANT')) return { status: 'NO_CHANGE', share };
  if (action === 'GRANT' && isSharingPaused()) return { status: 'NOT_AVAILABLE', share };

  // Runs for twelve hours from now or from the planned pickup, whichever is later: at 08:00, a
  // pickup at 18:00 gives 06:00 the next day. Without a pickup time the parse gives NaN, which `||
  // 0` turns into a number that `now()` always beats.
  const until = timestamp(Math.max(now(), Date.parse(job.scheduled_pickup_at ?? '') || 0) + shareMs);
  const revision = share.revision + 1;
  const next =
    action === 'GRANT' ? { revision, place: place.id, until } : { revision, place: null, until: null };
  // Stopping keeps an entry instead of deleting it, so that the revision goes on rising: 1 when
  // granted, 2 when stopped. A request that still expects 0 can't take effect then.
  shares.set(job_id, next);
  return { status: action === 'GRANT' ? 'SHARED' : 'STOPPED', share: next };
}
