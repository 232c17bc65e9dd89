import * as v from 'valibot';
import { flag, listOf, number, text } from '../../core/answers';
import { hasDriver, type Job, type JobStatus } from '../../core/records/trip';
import { driverEntries } from '../../maps/tripTracking';
import { hasEnded, isPickup, type SharedJourney, sharedJourneySchema } from '../../trip/sharedJourney';
import { timeZA } from '../../ui/formats/times';
import type { RideShareStored } from './rideSharePending';

const settlement = v.looseObject({
  members: listOf(
    v.looseObject({
      rider_user_id: text,
      rider_total_cents: number,
      original_standard_total_cents: number,
      discount_cents: number,
    }),
  ),
});

/** A shared ride from the search for fellow riders to its fare. */
export const rideShareSchema = v.looseObject({
  request: v.looseObject({
    id: v.string(),
    /** WAITING, MATCHED, EXPIRED or CANCELLED */
    status: v.string(),
    match_deadline_at: text,
    pickup_address: text,
    dropoff_address: text,
    vehicle_tier_code: text,
    passenger_count: number,
    created_at: text,
    /** When support took the rider out of a ride that went on without them. */
    taken_out_at: text,
  }),
  group: v.fallback(
    v.nullish(
      v.looseObject({
        id: v.string(),
        reserved_driver_user_id: text,
        /** When nobody looks for a driver any more. */
        search_ends_at: text,
        /** Whether a driver is being asked just now. */
        driver_asked: flag,
      }),
    ),
    null,
  ),
  journey: v.fallback(v.nullish(sharedJourneySchema), null),
  /** Told until everybody has arrived. */
  driver: v.fallback(v.nullish(v.looseObject(driverEntries)), null),
  settlement: v.fallback(v.nullish(settlement), null),
});
export type RideShareRequest = v.InferOutput<typeof rideShareSchema>;

/** Until when fellow riders are looked for, and then a driver, and what the rider can do meanwhile. */
function searchLine({ request, group, journey }: RideShareRequest): string | null {
  const { status, match_deadline_at: deadline } = request;
  if (status === 'WAITING' && deadline)
    return `VURO looks for people who go your way until ${timeZA(deadline)}. If you don’t want to wait, open Ride Share and convert to Solo.`;
  const searches = status === 'MATCHED' && !journey && !group?.reserved_driver_user_id;
  return searches && group?.search_ends_at
    ? `VURO looks for your shared ride until ${timeZA(group.search_ends_at)}. If nothing comes of it, you can book another ride then.`
    : null;
}

export const isOver = (status: string | undefined) => status === 'EXPIRED' || status === 'CANCELLED';

type Riding = SharedJourney | null | undefined;
const memberOf = (journey: Riding, rider: string | undefined) =>
  journey?.members.find(({ rider_user_id }) => rider_user_id === rider);

export const hasArrived = (journey: Riding, rider: string | undefined) =>
  Boolean(journey && hasEnded(journey)) || memberOf(journey, rider)?.member_status === 'DROPPED_OFF';

/** The driver stands at this rider's own pickup. */
export const isAtDoor = ({ request, journey }: RideShareRequest, rider: string | undefined) =>
  memberOf(journey, rider)?.member_status === 'WAITING_FOR_PICKUP' &&
  journey?.stops.some(
    (stop) => isPickup(stop) && stop.stop_status === 'ARRIVED' && stop.address === request.pickup_address,
  ) === true;

/** A shared ride as it stands beside the rider's other trips; null once it is over for them. */
export function tripOf(ride: RideShareRequest, { userId, plan }: RideShareStored): Job | null {
  const { request, journey } = ride;
  if (isOver(request.status) || hasArrived(journey, userId)) return null;
  const aboard = memberOf(journey, userId)?.member_status === 'ON_BOARD';
  const comes = isAtDoor(ride, userId) ? 'DRIVER_ARRIVED' : 'DRIVER_EN_ROUTE';
  const { pickup, destination } = plan;
  return {
    id: request.id,
    rider_user_id: userId,
    service_code: 'RIDE',
    payment_method: 'RIDE_SHARE',
    job_status: !journey ? 'SEARCHING' : aboard ? 'IN_PROGRESS' : comes,
    pickup_lat: pickup.lat,
    pickup_lng: pickup.lng,
    pickup_address: pickup.address,
    dropoff_lat: destination.lat,
    dropoff_lng: destination.lng,
    dropoff_address: destination.address,
    vehicle_tier_code: plan.tierCode,
    passenger_count: plan.passengers,
    created_at: request.created_at,
    stops: [],
  };
}

type Ride = RideShareRequest | null | undefined;

/** How a shared ride stands for its rider, and a sentence for the home; null where only its page can say that. */
export type ShareStanding = { stage: JobStatus | 'over'; line: string | null };

/** Null until the service has told; a request that it `refused` has no `ride`. */
export function standingOf(ride: Ride, trip: Job | null | undefined, refused: boolean): ShareStanding | null {
  if (ride === undefined && !refused) return null;
  if (refused || (ride && !trip)) {
    const how = !ride || isOver(ride.request.status) ? endLine(ride) : 'You have arrived.';
    return { stage: 'over', line: `${how} Open Ride Share before you book another ride.` };
  }
  if (!trip || !hasDriver(trip)) return { stage: 'SEARCHING', line: ride ? searchLine(ride) : null };
  const line =
    trip.job_status === 'DRIVER_ARRIVED' ? 'Your driver has arrived.' : 'Your shared ride is under way.';
  return { stage: trip.job_status, line };
}

/** Why a shared ride that is over didn't bring the rider to where they go. */
export function endLine(ride: Ride): string {
  const { request, group } = ride ?? {};
  if (request?.taken_out_at)
    return 'VURO took you out of this shared ride, and it goes on without you. You pay nothing for it.';
  if (group?.reserved_driver_user_id) return 'VURO ended your shared ride. You pay nothing for it.';
  if (group) return 'No driver could take your shared ride. You pay nothing for it.';
  return request?.status === 'EXPIRED'
    ? 'VURO found nobody who goes your way. You pay nothing for this request.'
    : 'You pay nothing for this request.';
}

/** How long fellow riders are still looked for. */
export function matchingLine(deadline: string | null | undefined, now: number): string {
  const at = Date.parse(deadline ?? '');
  if (Number.isNaN(at)) return 'Matching window is being checked.';
  const seconds = Math.ceil((at - now) / 1000);
  return seconds > 0
    ? `Up to ${Math.ceil(seconds / 60)} min remain in this matching window.`
    : 'This matching window has ended. Refresh to confirm the outcome.';
}
