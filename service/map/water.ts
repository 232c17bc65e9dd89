/*
 * Turns the gazetteer's dams and rivers into shapes on the map. Each dam becomes a circle with a
 * wavy edge, and inDam and shores both read that same edge, so the outline and the test for water
 * agree up to a fixed margin. Rivers run through course, which lays a curve through their places,
 * and then get a wobble that depends on position alone.
 */
import { dams, rivers } from './gazetteer.ts';
import { distance, type Spot, toSpot } from './ground.ts';

const ponds = dams.map(([name, radius, lat, lng], seed) => ({
  name,
  radius,
  seed,
  middle: toSpot({ lat, lng }),
}));
type Pond = (typeof ponds)[number];

/** A shore with bays, the same one at every look. */
const shore = ({ radius, seed }: Pond, angle: number) =>
  radius *
  (0.78 +
    0.16 * Math.sin(2 * angle + seed) +
    0.1 * Math.sin(5 * angle + 2 * seed) +
    0.05 * Math.sin(9 * angle));

export const inDam = (spot: Spot): boolean =>
  ponds.some((pond) => {
    const away = distance(pond.middle, spot);
    // The bay factors add up to at most 1.09, so a spot beyond 1.1 radii is outside the edge and
    // needs no sines.
    if (away > pond.radius * 1.1) return false;
    return away < shore(pond, Math.atan2(spot[1] - pond.middle[1], spot[0] - pond.middle[0])) + 25;
  });

export const shores = ponds.map((pond) => ({
  name: pond.name,
  shore: Array.from({ length: 72 }, (_, index): Spot => {
    const angle = (index / 36) * Math.PI;
    const radius = shore(pond, angle);
    return [pond.middle[0] + radius * Math.cos(angle), pond.middle[1] + radius * Math.sin(angle)];
  }),
}));

export const streams = rivers.map(([name, ...places]) => ({
  name,
  way: course(places.map(([lat, lng]) => toSpot({ lat, lng }))).map(
    ([x, y]): Spot => [x + 60 * Math.sin(y / 260) + 25 * Math.sin(y / 90), y + 60 * Math.sin(x / 240)],
  ),
}));

/** A smooth way through the given places, with a point about every 250 metres. */
export function course(places: Spot[]): Spot[] {
  const last = places.length - 1;
  // The first and last places stand in for the neighbours that they lack.
  const at = (index: number) => places[Math.min(last, Math.max(0, index))] as Spot;
  return places.flatMap((from, index) => {
    if (index === last) return [from];
    // Places 600 metres apart give round(2.4) = 2 steps, at t = 0 and 0.5; the next place opens
    // the next stretch. Without the minimum of one, a place close to its successor would drop out.
    const steps = Math.max(1, Math.round(distance(from, at(index + 1)) / 250));
    return Array.from({ length: steps }, (_, step) =>
      curve(at(index - 1), from, at(index + 1), at(index + 2), step / steps),
    );
  });
}

/** Catmull-Rom: passes through every place and turns gently between them. */
function curve(before: Spot, from: Spot, to: Spot, after: Spot, t: number): Spot {
  const one = (axis: 0 | 1) =>
    0.5 *
    (2 * from[axis] +
      (to[axis] - before[axis]) * t +
      (2 * before[axis] - 5 * from[axis] + 4 * to[axis] - after[axis]) * t * t +
      (3 * from[axis] - before[axis] - 3 * to[axis] + after[axis]) * t * t * t);
  return [one(0), one(1)];
}
