import * as v from 'valibot';
import { degrees, listOf, number, text } from '../../core/answers';
import { drawableRoute, type MapMarker, type RouteLine } from '../../maps/mapPoint';
import type { Offer } from './offer';

const place = v.looseObject({ lat: degrees, lng: degrees });

export const offerMapSchema = v.looseObject({
  offer_id: v.string(),
  job_id: v.string(),
  expires_at: v.string(),
  route: v.fallback(v.nullish(v.looseObject({ geometry: v.unknown() })), undefined),
  destination: v.fallback(v.nullish(v.looseObject({ ...place.entries, address: text })), undefined),
  stops: listOf(place),
  /** Where the driver was last */
  driver: v.fallback(
    v.nullish(v.looseObject({ ...place.entries, heading_degrees: number, expires_at: text })),
    undefined,
  ),
});
/** What an offer's map shows beside the pickup. */
export type OfferMap = v.InferOutput<typeof offerMapSchema>;

export const belongsTo = (map: OfferMap, offer: Offer, now: number) =>
  map.offer_id === offer.id && map.job_id === offer.job_id && Date.parse(map.expires_at) > now;

/** The map itself leaves out what has no position, and the car once its position is old. */
export function offerPicture({ pickup }: Offer, map: OfferMap | null) {
  const markers = [
    { ...pickup, label: 'Pickup', kind: 'pickup' },
    map?.destination && { ...map.destination, label: 'Destination', kind: 'destination' },
    ...(map?.stops ?? []).map((stop, n) => ({ ...stop, label: `Stop ${n + 1}`, kind: 'stop' })),
    map?.driver && { ...map.driver, label: 'Your car', kind: 'driver' },
  ];
  return {
    markers: markers.filter(Boolean) as MapMarker[],
    route: drawableRoute(map?.route?.geometry) as RouteLine | null,
  };
}
