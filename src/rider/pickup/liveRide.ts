import { isExpired, type RouteLine, validMapPoint } from '../../maps/mapPoint';
import { type LiveMap, routeAge } from '../../maps/tripTracking';
import { minutes, remainingEstimate } from '../../trip/timing';

type Maybe<T> = T | null | undefined;
type DriverPosition = NonNullable<NonNullable<LiveMap['driver']>['location']>;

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

/**
 * What may be shown of the driver at this moment. When anything was measured is left out: most answers differ in
 * nothing else.
 */
export function shownRide(live: Maybe<LiveMap>, fresh: boolean, now: number) {
  const position = fresh ? livePosition(live, now) : null;
  const seconds = position ? remainingEstimate(live?.route, now) : undefined;
  return {
    position: position && { lat: position.lat, lng: position.lng, heading_degrees: position.heading_degrees },
    line: position && liveLine(live, now),
    left:
      seconds === undefined
        ? null
        : // Every second anew, so it is written as a time of day only where that shows.
          { minutes: minutes(seconds), until: Math.floor((now + seconds * 1000) / 60_000) * 60_000 },
  };
}
export type ShownRide = ReturnType<typeof shownRide>;
