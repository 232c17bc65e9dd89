import { serviceNow } from '../core/serviceTime';

/** What the app shows on a map. Screens hand over records that carry more than this. */
export type MapMarker = {
  lat: number;
  lng: number;
  label: string;
  /** `search` is a pickup to which no driver comes yet: it pulses while one is looked for. */
  kind: 'pickup' | 'search' | 'destination' | 'stop' | 'nearby' | 'driver';
  /** The marker is dropped from this moment on. */
  expires_at?: string;
  heading_degrees?: number | null;
  count?: number;
};

export type RouteLine = { type: 'LineString'; coordinates: [lng: number, lat: number][] };

export type MapPoint = { lat: number; lng: number };
export type MapCentre = MapPoint & { key?: number };

export function validMapPoint(value: unknown): value is MapPoint {
  const { lat, lng } = Object(value);
  return Number.isFinite(lat) && Number.isFinite(lng) && Math.abs(lat) <= 90 && Math.abs(lng) <= 180;
}

export function liveMarkers<T>(markers: readonly T[], now = serviceNow()): T[] {
  return markers.filter((marker) => validMapPoint(marker) && !isExpired(Object(marker).expires_at, now));
}

/** What has no time never expires; an unreadable time counts as past. */
export function isExpired(expiresAt: unknown, now: number): boolean {
  return Boolean(expiresAt) && !(Date.parse(String(expiresAt)) > now);
}

/** A line that the map can draw, or none: one bad position in it would stop the whole page. */
export function drawableRoute(route: unknown): RouteLine | null {
  const { coordinates } = Object(route);
  if (!Array.isArray(coordinates)) return null;
  const whole = coordinates.every(
    (pair) => Array.isArray(pair) && validMapPoint({ lng: pair[0], lat: pair[1] }),
  );
  return whole && coordinates.length > 1 ? { type: 'LineString', coordinates } : null;
}

/** What the phone's own position is called while it has no better name. */
export const ownPosition = 'Current location';

/** Saved as "Current location", a place would be another one tomorrow: it is kept and sent by its position. */
export const lasting = <Place extends MapPoint & { address: string }>(place: Place): Place =>
  place.address === ownPosition
    ? { ...place, address: `Map pin ${place.lat.toFixed(5)}, ${place.lng.toFixed(5)}` }
    : place;
