export type Place = { lat: number; lng: number };
/** Metres east and north of Church Square; flat enough for one province. */
export type Spot = readonly [x: number, y: number];

export const centre: Place = { lat: -25.7479, lng: 28.1881 };
const metresNorth = 110_900;
const metresEast = 111_320 * Math.cos((25.9 * Math.PI) / 180);

export const toSpot = ({ lat, lng }: Place): Spot => [
  (lng - centre.lng) * metresEast,
  (lat - centre.lat) * metresNorth,
];

export const toPlace = ([x, y]: Spot): Place => ({
  lat: round(centre.lat + y / metresNorth),
  lng: round(centre.lng + x / metresEast),
});

const round = (degrees: number) => Math.round(degrees * 1e6) / 1e6;

// Several times faster than Math.hypot, which millions of calls feel.
export const distance = (a: Spot, b: Spot) => Math.sqrt((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2);

export const between = (a: Spot, b: Spot, share: number): Spot => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
];

/** Degrees clockwise from north, as phones report a heading. */
export const heading = (a: Spot, b: Spot) =>
  (Math.round((Math.atan2(b[0] - a[0], b[1] - a[1]) * 180) / Math.PI) + 360) % 360;

/** The same numbers at every start, so that a place found today is there tomorrow. */
export function dice(seed: number) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}
