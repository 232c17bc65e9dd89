import * as v from 'valibot';
import { listOf, number, text } from '../../core/answers';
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
  }),
  group: v.fallback(v.nullish(v.looseObject({ id: v.string(), reserved_driver_user_id: text })), null),
  journey: v.fallback(v.nullish(sharedJourneySchema), null),
  /** Told until everybody has arrived. */
  driver: v.fallback(v.nullish(v.looseObject(driverEntries)), null),
  settlement: v.fallback(v.nullish(settlement), null),
});
export type RideShareRequest = v.InferOutput<typeof rideShareSchema>;

export const isOver = (status: string | undefined) => status === 'EXPIRED' || status === 'CANCELLED';

/** How long fellow riders are still looked for. */
export function matchingLine(deadline: string | null | undefined, now: number): string {
  const at = Date.parse(deadline ?? '');
  if (Number.isNaN(at)) return 'Matching window is being checked.';
  const seconds = Math.ceil((at - now) / 1000);
  return seconds > 0
    ? `Up to ${Math.ceil(seconds / 60)} min remain in this matching window.`
    : 'This matching window has ended. Refresh to confirm the outcome.';
}
