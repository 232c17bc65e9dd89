/*
 * Turns one month of a family's rides that are no longer active into a paged report, with totals
 * for the month and per traveller. rideReport checks the query, narrows the jobs to the people the
 * asker may see, and has tripOf flatten each job into a row. The month filter and the sorting work
 * on those rows, because tripOf settles which time counts as trip_at. totalsOf runs over the
 * complete month and the page is cut out afterwards, so the totals don't change from page to page.
 */
import { integer, minValue, number, pipe, regex, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { paymentOf } from '../trip/payment.ts';
import { isActive, type Job, type User } from '../world.ts';
import { ridesOf } from './bookings.ts';
import { type Family, familyOf, peopleOf, roleIn, travellerIn } from './families.ts';

const pageSize = 25;
const Month = pipe(string(), regex(/^20\d\d-(0[1-9]|1[0-2])$/));
const Offset = pipe(number(), integer(), minValue(0));

/** The South African month of an instant. */
const monthOf = (at: number) => timestamp(at + 2 * 3_600_000).slice(0, 7);

/** A month of the rides that a family's people booked for it. Its owner sees them all, everybody else their own. */
export function rideReport(user: User, familyId: string, query: URLSearchParams) {
  const family = familyOf(user, familyId);
  // Months follow South African time, two hours ahead of UTC: a ride at 22:30 UTC on 31 January
  // belongs to February.
  const month = read(Month, query.get('month') ?? monthOf(now()));
  // A missing offset is null, which Number turns into 0, the first page; text such as 'abc'
  // becomes NaN and fails the schema.
  const offset = read(Offset, Number(query.get('offset')));
  const role = roleIn(family, user);
  // Whoever left takes along what they had shared.
  const people = role === 'OWNER' ? peopleOf(family).map(({ id }) => id) : [user.id];
  const trips = ridesOf(family)
    .filter((job) => !isActive(job) && people.includes(job.rider_user_id))
    .map((job) => tripOf(job, family))
    .filter(({ trip_at }) => monthOf(Date.parse(trip_at)) === month)
    .toSorted((one, other) => Date.parse(other.trip_at) - Date.parse(one.trip_at));
  // With 60 trips, offset 25 gives 50 as the next offset; offset 50 gives 75, past the last trip,
  // so next_offset is null.
  const end = offset + pageSize;
  return {
    contract: 'VURO_FAMILY_RIDES_1',
    user_id: user.id,
    family_id: family.id,
    family_label: family.label,
    role,
    scope: role === 'OWNER' ? 'CURRENT_SHARED_TRIPS' : 'YOUR_TRIPS_ONLY',
    month,
    service_timezone: 'Africa/Johannesburg',
    server_time: timestamp(),
    booking_enabled: true,
    billing_integrated: false,
    live_location_shared: false,
    payment_receipt: false,
    offset,
    next_offset: end < trips.length ? end : null,
    ...totalsOf(trips),
    trips: trips.slice(offset, end),
    members: [...Map.groupBy(trips, (trip) => trip.traveller_id)].map(([traveller_id, own]) => ({
      traveller_id,
      traveller_label: travellerIn(family, traveller_id),
      ...totalsOf(own),
    })),
  };
}

function tripOf(job: Job, family: Family) {
  const free = job.job_status === 'NO_DRIVER_FOUND' || job.ending_disposition === 'WAIVED';
  return {
    job_id: job.id,
    traveller_id: job.rider_user_id,
    traveller_label: travellerIn(family, job.rider_user_id),
    pickup: job.pickup_address,
    destination: job.dropoff_address,
    category: job.vehicle_tier_code,
    status: job.job_status,
    trip_at: job.completed_at ?? job.ended_early_at ?? job.cancelled_at ?? job.updated_at,
    fare_cents: free ? 0 : paymentOf(job).amount_cents,
    disposition: job.ending_disposition === 'CALCULATED' ? 'BILLED' : job.ending_disposition,
  };
}

function totalsOf(trips: ReturnType<typeof tripOf>[]) {
  // A fare of null is left out of the sum and counted as unknown, whereas a free ride's 0 is
  // known: 0, 4000 and null give three trips, two known fares and 4000 cents.
  const fares = trips.flatMap(({ fare_cents }) => fare_cents ?? []);
  return {
    trip_count: trips.length,
    known_count: fares.length,
    unknown_count: trips.length - fares.length,
    fare_cents: fares.reduce((sum, cents) => sum + cents, 0),
  };
}
