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

/** The way ahead, drawn only while it is known where on it the driver is. */
export function liveLine(live: Maybe<LiveMap>, now: number): RouteLine | null {
  const line = live?.route?.geometry;
  const counts = livePosition(live, now) !== null && routeAge(live?.route, now) !== null;
  return counts && line && line.coordinates.length <= longestLine ? line : null;
}

/** What may be shown of the driver now. Times of measurement are left out: most answers differ in nothing else. */
export function shownRide(live: Maybe<LiveMap>, fresh: boolean, now: number) {
  const position = fresh ? livePosition(live, now) : null;
  const seconds = position ? remainingEstimate(live?.route, now) : undefined;
  return {
    position: position && { lat: position.lat, lng: position.lng, heading_degrees: position.heading_degrees },
    line: position && liveLine(live, now),
    left:
      seconds === undefined
        ? null
        : // To the minute: the exact time changes every second, and the screen would be drawn anew for each.
          { minutes: minutes(seconds), until: Math.floor((now + seconds * 1000) / 60_000) * 60_000 },
  };
}
export type ShownRide = ReturnType<typeof shownRide>;
