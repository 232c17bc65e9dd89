import { isExpired, type RouteLine, validMapPoint } from '../../maps/mapPoint';
import { type LiveMap, routeAge } from '../../maps/tripTracking';

type Maybe<T> = T | null | undefined;
export type DriverPosition = NonNullable<NonNullable<LiveMap['driver']>['location']>;

/** Where the driver is, if that was measured just now; clocks may differ by a few seconds. */
export function livePosition(live: Maybe<LiveMap>, now: number): DriverPosition | null {
  const position = live?.driver?.location;
  const age = now - Date.parse(position?.recorded_at ?? '');
  const current = age >= -5000 && age <= 30_000 && !isExpired(position?.expires_at, now);
  return position && current && validMapPoint(position) ? position : null;
}

const longestLine = 20_000;

/** The way ahead, which means something only beside the driver's position. */
export function liveLine(live: Maybe<LiveMap>, now: number): RouteLine | null {
  const line = live?.route?.geometry;
  const counts = livePosition(live, now) !== null && routeAge(live?.route, now) !== null;
  return counts && line && line.coordinates.length <= longestLine ? line : null;
}
