/*
 * Builds the question of what several categories would cost on one route, and turns the untyped
 * answer into prices by category with the route's time and line. `estimatesBody` shapes what is
 * sent and `readRideEstimates` takes what comes back; neither sends a request nor keeps state.
 */
import * as v from 'valibot';
import { flag, listOf, number } from '../../core/answers';
import { drawableRoute, type RouteLine } from '../../maps/mapPoint';
import type { RideTierCode } from '../../trip/rideCatalogue';
import type { Plan } from './plan';
import type { WholeRoute } from './planRoute';

const estimateSchema = v.looseObject({
  vehicle_tier_code: v.string(),
  standard_total_cents: number,
  standard_estimated_wait_seconds: number,
  standard_available: flag,
  ride_share_discount_percent: number,
  pet_cleaning_surcharge_cents: number,
});
/** What a category would cost, for its card only: a ride is booked at a quote's price. */
export type TierEstimate = v.InferOutput<typeof estimateSchema>;

/**
 * The estimates stay unknown here and go through `estimateSchema` in a second step, so this check
 * asks only for a list and a route.
 */
const answerSchema = v.looseObject({
  estimates: v.array(v.unknown()),
  route: v.looseObject({ duration_seconds: number, geometry: v.optional(v.unknown()) }),
});

export type RideEstimates = {
  /**
   * A category that got no estimate has no entry, so a lookup can give undefined.
   */
  byTier: Readonly<Partial<Record<string, TierEstimate>>>;
  routeSeconds: number | null;
  route: RouteLine | null;
};

export function readRideEstimates(answer: unknown): RideEstimates {
  const read = v.safeParse(answerSchema, answer);
  if (!read.success) throw new Error('Ride estimates are unavailable.');
  const { route } = read.output;
  const estimates = v.parse(listOf(estimateSchema), read.output.estimates);
  // Should a code come twice, the later estimate replaces the earlier one.
  return {
    byTier: Object.fromEntries(estimates.map((estimate) => [estimate.vehicle_tier_code, estimate])),
    routeSeconds: route.duration_seconds ?? null,
    route: drawableRoute(route.geometry),
  };
}

type Choice = Pick<Plan, 'passengers' | 'women' | 'assisted' | 'petFriendly' | 'rideShare'>;

/**
 * `women_only` is true for Women+ and Women++ alike; which of the two it is doesn't go along.
 */
export const estimatesBody = (route: WholeRoute, choice: Choice, codes: readonly RideTierCode[]) => ({
  tier_codes: codes,
  pickup_lat: route.pickup.lat,
  pickup_lng: route.pickup.lng,
  dropoff_lat: route.destination.lat,
  dropoff_lng: route.destination.lng,
  passenger_count: choice.passengers,
  stops: route.stops.map(({ lat, lng, address }) => ({ lat, lng, address })),
  women_only: choice.women !== null,
  assisted: choice.assisted,
  pet_friendly: choice.petFriendly,
  ride_share: choice.rideShare,
});
