import * as v from 'valibot';
import { listOf, number, text } from '../../core/answers';
import { rideTierLabel } from '../../trip/rideCatalogue';

export const shareOfferSchema = v.looseObject({
  id: v.string(),
  group_id: text,
  expires_at: v.string(),
  pickup_address: text,
  pickup_distance_meters: number,
  /** The way to the first pickup */
  estimated_pickup_seconds: number,
  required_passenger_capacity: number,
  requested_tiers: listOf(v.string()),
});
/** A call to drive several riders in one journey. */
export type ShareOffer = v.InferOutput<typeof shareOfferSchema>;

export const tiersLabel = ({ requested_tiers: tiers }: ShareOffer) =>
  tiers.map(rideTierLabel).join(' + ') || 'Shared passenger ride';

export function pickupLine(offer: ShareOffer): string {
  const { pickup_distance_meters: metres, estimated_pickup_seconds: seconds } = offer;
  const eta = seconds == null ? 'ETA unavailable' : `about ${Math.max(1, Math.ceil(seconds / 60))} min`;
  const distance = metres == null ? [] : [`${(metres / 1000).toFixed(1)} km`];
  return [offer.pickup_address || 'Shared pickup area', ...distance, eta].join(' · ');
}
