import * as v from 'valibot';
import { beginActOf } from '../../../core/act';
import { cents as count, readAnswer, time } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { activeStatuses } from '../../../core/records/trip';
import { steadyNow } from '../../../platform/steadyClock';
import { uuid } from '../familyBooking';
import { label } from '../familyOptions';

export const contract = 'VURO_FAMILY_MONITOR_1';
export const invalidResponse = 'FAMILY_MONITOR_RESPONSE_INVALID';
export const pageSize = 25;
/** How long an answer about other people's rides may be shown. */
const lease = 6000;
const positionLives = 30_000;
const clocksDiffer = 5000;

const finite = v.pipe(v.number(), v.finite());
const spot = {
  lat: v.pipe(finite, v.minValue(-90), v.maxValue(90)),
  lng: v.pipe(finite, v.minValue(-180), v.maxValue(180)),
};
const place = v.object({ ...spot, address: v.string() });
const position = v.pipe(
  v.object({
    ...spot,
    recorded_at: time,
    expires_at: time,
    heading_degrees: v.nullable(v.pipe(finite, v.minValue(0), v.ltValue(360))),
  }),
  v.check((it) => Date.parse(it.expires_at) - Date.parse(it.recorded_at) === positionLives),
);

const trip = v.pipe(
  v.object({
    job_id: uuid,
    traveller_label: label,
    is_yours: v.boolean(),
    category: v.string(),
    status: v.picklist(activeStatuses),
    booking_mode: v.picklist(['IMMEDIATE', 'SCHEDULED']),
    scheduled_pickup_at: v.nullable(time),
    pickup: place,
    destination: place,
    /** Goes up each time that the traveller shares this ride, or stops. */
    revision: count,
    permission: v.picklist(['ACTIVE', 'PAUSED', 'EXPIRED', 'NOT_SHARED']),
    expires_at: v.nullable(time),
    can_share: v.boolean(),
    can_stop: v.boolean(),
    location: v.nullable(position),
  }),
  v.check((it) => it.permission === 'NOT_SHARED' || (it.expires_at !== null && it.revision > 0)),
  v.check((it) => it.is_yours || !it.can_stop),
  v.check((it) => it.status !== 'SEARCHING' || it.location === null),
);
export type MonitoredTrip = v.InferOutput<typeof trip>;

const page = v.pipe(
  v.object({
    ok: v.literal(true),
    contract: v.literal(contract),
    user_id: v.string(),
    family_id: v.string(),
    family_label: label,
    role: v.picklist(['OWNER', 'MEMBER']),
    scope: v.string(),
    sharing_enabled: v.boolean(),
    server_time: time,
    valid_until: time,
    offset: count,
    total_count: count,
    next_offset: v.nullable(count),
    trips: v.array(trip),
    billing_integrated: v.literal(false),
    membership_grants_tracking: v.literal(false),
  }),
  v.check((it) => Date.parse(it.valid_until) - Date.parse(it.server_time) === lease),
);
type Page = v.InferOutput<typeof page>;

function isWhole({ offset, total_count, next_offset, trips }: Page): boolean {
  const end = offset + pageSize;
  return (
    trips.length === Math.min(pageSize, Math.max(0, total_count - offset)) &&
    next_offset === (end < total_count ? end : null) &&
    new Set(trips.map(({ job_id }) => job_id)).size === trips.length
  );
}

/** Nobody sees a ride that isn't theirs unless it is being shared, and only its traveller can share it. */
function isAllowed({ role, scope, sharing_enabled: enabled, server_time, trips }: Page): boolean {
  const owns = role === 'OWNER';
  const at = Date.parse(server_time);
  return (
    scope === (owns ? 'YOUR_AND_CONSENTED_TRIPS' : 'YOUR_TRIPS_ONLY') &&
    trips.every(
      ({ is_yours, permission, can_share, location }) =>
        (is_yours || (owns && enabled && permission === 'ACTIVE')) &&
        can_share === (is_yours && !owns && enabled) &&
        (!location ||
          (enabled &&
            Date.parse(location.expires_at) > at &&
            Date.parse(location.recorded_at) <= at + clocksDiffer)),
    )
  );
}

const Offset = v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(1_000_000));

/** A page of the rides under way that the reader may follow. */
export async function readFamilyMonitor(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  familyId: string,
  offset = 0,
) {
  if (!v.is(uuid, familyId) || !v.is(Offset, offset)) throw new ApiError('INVALID_FAMILY_MONITOR');
  const failure = () => new ApiError(invalidResponse);
  const act = beginActOf(api, owner);
  // From before the question: a slow line makes nothing last longer.
  const askedAt = steadyNow();
  const answer = await api.request(`/v1/me/family/${familyId}/ride-monitor?offset=${offset}`);
  act.check();
  const read = readAnswer(page, answer, failure);
  const leaseUntil = askedAt + lease;
  const same = read.user_id === owner && read.family_id === familyId && read.offset === offset;
  if (!same || !isWhole(read) || !isAllowed(read) || steadyNow() >= leaseUntil) throw failure();
  return {
    familyLabel: read.family_label,
    role: read.role,
    sharingEnabled: read.sharing_enabled,
    serverTime: read.server_time,
    askedAt,
    leaseUntil,
    offset,
    nextOffset: read.next_offset,
    totalCount: read.total_count,
    trips: read.trips,
  };
}
export type FamilyMonitor = Awaited<ReturnType<typeof readFamilyMonitor>>;

/** Where the car is, while that is fresh by the service's time, which goes on here whatever the phone's clock says. */
export function freshPosition({ location }: MonitoredTrip, monitor: FamilyMonitor, now: number) {
  const serverNow = Date.parse(monitor.serverTime) + now - monitor.askedAt;
  return location && Date.parse(location.expires_at) > serverNow ? location : null;
}
