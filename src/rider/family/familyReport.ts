import * as v from 'valibot';
import { beginActOf } from '../../core/act';
import { cents, readAnswer, time } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { endedStatuses } from '../../core/records/trip';
import { serviceParts } from '../../trip/schedule';
import { uuid } from './familyBooking';
import { address, label } from './familyOptions';

export const reportPageSize = 25;
const count = cents;
const month = v.pipe(v.string(), v.regex(/^20\d\d-(0[1-9]|1[0-2])$/));

const totals = { trip_count: count, known_count: count, unknown_count: count, fare_cents: cents };
type Totals = Record<keyof typeof totals, number>;
const addsUp = ({ trip_count, known_count, unknown_count }: Totals) =>
  known_count + unknown_count === trip_count;

const trip = v.pipe(
  v.looseObject({
    job_id: uuid,
    traveller_id: uuid,
    traveller_label: label,
    pickup: address,
    destination: address,
    category: v.picklist([
      'ECONOMY',
      'COMFORT',
      'PREMIUM',
      'XL',
      'XXL',
      'XL_LUXURY',
      'XXL_LUXURY',
      'BAKKIE',
      'LITE',
    ]),
    status: v.picklist(endedStatuses),
    trip_at: time,
    /** Null until the fare is final. */
    fare_cents: v.nullable(cents),
    disposition: v.nullable(v.picklist(['REVIEW_PENDING', 'BILLED', 'WAIVED'])),
  }),
  v.check((it) => it.disposition !== 'REVIEW_PENDING' || it.fare_cents === null),
);
const member = v.pipe(
  v.looseObject({ traveller_id: uuid, traveller_label: label, ...totals }),
  v.check((it) => it.trip_count > 0 && addsUp(it)),
);

const schema = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_FAMILY_RIDES_1'),
  user_id: v.string(),
  family_id: uuid,
  family_label: label,
  role: v.picklist(['OWNER', 'MEMBER']),
  scope: v.string(),
  server_time: time,
  month,
  service_timezone: v.literal('Africa/Johannesburg'),
  offset: count,
  next_offset: v.nullable(count),
  booking_enabled: v.boolean(),
  billing_integrated: v.literal(false),
  live_location_shared: v.literal(false),
  payment_receipt: v.literal(false),
  ...totals,
  // One trip that can't be read fails the whole report: the totals couldn't be relied on either.
  trips: v.array(trip),
  members: v.array(member),
});
type Report = v.InferOutput<typeof schema>;

/** One page of a month's trips that were booked for a family, with the totals of the whole month. */
export async function readFamilyRideReport(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  familyId: string,
  /** "2027-03"; without one the service gives the latest. */
  wanted?: string,
  offset = 0,
) {
  const failure = () => new ApiError('FAMILY_RIDE_RESPONSE_INVALID');
  const asked = v.is(uuid, familyId) && (wanted === undefined || v.is(month, wanted)) && v.is(count, offset);
  if (!asked) throw failure();
  const act = beginActOf(api, owner);
  const from = wanted === undefined ? '' : `month=${wanted}&`;
  const answer = await api.request(`/v1/me/family/${familyId}/ride-report?${from}offset=${offset}`);
  act.check();
  const report = readAnswer(schema, answer, failure);
  const same =
    report.user_id === owner &&
    report.family_id === familyId &&
    report.month === (wanted ?? report.month) &&
    report.offset === offset;
  if (!same || !isWhole(report) || !isAllowed(report)) throw failure();
  return {
    owner,
    familyId,
    familyLabel: report.family_label,
    role: report.role,
    month: report.month,
    serverTime: report.server_time,
    enabled: report.booking_enabled,
    offset,
    nextOffset: report.next_offset,
    tripCount: report.trip_count,
    knownCount: report.known_count,
    unknownCount: report.unknown_count,
    fareCents: report.fare_cents,
    trips: report.trips,
    members: report.members,
  };
}
export type FamilyRideReport = Awaited<ReturnType<typeof readFamilyRideReport>>;

/** The page holds the trips that it should, and the members' totals are the month's. */
function isWhole(report: Report): boolean {
  const { trips, members, offset, trip_count, next_offset } = report;
  const end = offset + reportPageSize;
  const travellers = new Set(members.map(({ traveller_id }) => traveller_id));
  const names = Object.keys(totals) as (keyof Totals)[];
  return (
    addsUp(report) &&
    next_offset === (end < trip_count ? end : null) &&
    trips.length === Math.min(reportPageSize, Math.max(0, trip_count - offset)) &&
    new Set(trips.map(({ job_id }) => job_id)).size === trips.length &&
    travellers.size === members.length &&
    trips.every(({ traveller_id }) => travellers.has(traveller_id)) &&
    names.every((name) => members.reduce((sum, each) => sum + each[name], 0) === report[name])
  );
}

/** Members see only trips of their own, and nobody those of another month. */
function isAllowed({ role, scope, user_id, month, trips, members }: Report): boolean {
  const owns = role === 'OWNER';
  return (
    scope === (owns ? 'CURRENT_SHARED_TRIPS' : 'YOUR_TRIPS_ONLY') &&
    (owns || [...trips, ...members].every(({ traveller_id }) => traveller_id === user_id)) &&
    trips.every(({ trip_at }) => serviceParts(Date.parse(trip_at)).date.startsWith(month))
  );
}
