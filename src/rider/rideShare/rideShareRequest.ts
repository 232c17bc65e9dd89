import * as v from 'valibot';
import { flag, listOf, number, text } from '../../core/answers';
import { driverEntries } from '../../maps/tripTracking';
import { sharedJourneySchema } from '../../trip/sharedJourney';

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

/** Until when the service looks for fellow riders, and then for a driver; null once there is one, or none is to come. */
export function searchedUntil({ request, group, journey }: RideShareRequest): string | null {
  if (request.status === 'WAITING') return request.match_deadline_at ?? null;
  const searches = request.status === 'MATCHED' && !journey && !group?.reserved_driver_user_id;
  return (searches && group?.search_ends_at) || null;
}

export const isOver = (status: string | undefined) => status === 'EXPIRED' || status === 'CANCELLED';

/** Why a shared ride that is over didn't bring the rider to where they go. */
export function endLine({ request, group }: Pick<RideShareRequest, 'request' | 'group'>): string {
  if (request.taken_out_at)
    return 'VURO took you out of this shared ride, and it goes on without you. You pay nothing for it.';
  if (group?.reserved_driver_user_id) return 'VURO ended your shared ride. You pay nothing for it.';
  return group
    ? 'No driver could take your shared ride. You pay nothing for it.'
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
