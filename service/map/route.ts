import { distance, type Place, type Spot, toPlace, toSpot } from './ground.ts';
import { findWay, type Way } from './streets.ts';

export type Route = { metres: number; seconds: number; line: Place[] };

/** Off the streets cars crawl: up a driveway, or across land that the map doesn't know. */
const metresPerSecond = 7;

/** The way from door to door; far from all known streets it goes straight there. */
export function wayBetween(from: Place, to: Place): Way {
  const [start, goal] = [toSpot(from), toSpot(to)];
  const way = findWay(start, goal);
  const [first = start, last = goal] = [way.spots[0], way.spots.at(-1)];
  const detour = distance(start, first) + distance(last, goal);
  const direct = distance(start, goal);
  if (direct <= detour) return { spots: [start, goal], seconds: direct / metresPerSecond };
  return { spots: [start, ...way.spots, goal], seconds: way.seconds + detour / metresPerSecond };
}

/** The way past all of these places, in their order. */
export function route(places: readonly Place[]): Route {
  const ways = places.slice(1).map((to, index) => wayBetween(places[index] as Place, to));
  const spots = ways.flatMap((way) => way.spots);
  return {
    metres: Math.round(length(spots)),
    seconds: Math.round(ways.reduce((sum, way) => sum + way.seconds, 0)),
    line: spots.map(toPlace),
  };
}

export const length = (spots: readonly Spot[]) =>
  spots.reduce((sum, spot, index) => sum + distance(spots[index - 1] ?? spot, spot), 0);

export const asLine = (line: readonly Place[]) => ({
  type: 'LineString',
  coordinates: line.map(({ lat, lng }) => [lng, lat]),
});
