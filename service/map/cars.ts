import { between, dice, distance, heading, type Place, type Spot, toPlace, toSpot } from './ground.ts';
import { length, wayBetween } from './route.ts';
import { nearestCorner, streets, type Way } from './streets.ts';

/** A trip along the streets, from which the car's place follows for every moment. */
export type Drive = Way & { startedAt: number; speed: number };

export const drive = (from: Place, to: Place, startedAt: number, speed = 1): Drive => ({
  ...wayBetween(from, to),
  startedAt,
  speed,
});

/** A car that stands. */
export const parked = (place: Place): Drive => ({
  spots: [toSpot(place)],
  seconds: 0,
  startedAt: 0,
  speed: 1,
});

/** Where the car is, which way it points, and what lies ahead of it. */
export function carAt({ spots, seconds, startedAt, speed }: Drive, now: number) {
  const driven = seconds ? Math.min(1, Math.max(0, ((now - startedAt) / 1000) * speed) / seconds) : 1;
  let left = driven * length(spots);
  let next = 1;
  while (next < spots.length - 1) {
    const step = distance(spots[next - 1] as Spot, spots[next] as Spot);
    if (left <= step) break;
    left -= step;
    next += 1;
  }
  const from = spots[next - 1] as Spot;
  const to = spots[next] ?? from;
  const spot = between(from, to, Math.min(1, left / (distance(from, to) || 1)));
  const ahead: Way = { spots: [spot, ...spots.slice(next)], seconds: seconds * (1 - driven) };
  return { place: toPlace(spot), heading: heading(from, to), ahead, arrived: driven === 1 };
}

/** A few cars that go their rounds about a place, known only roughly, as other drivers are to a rider. */
export function carsAround(place: Place, now: number) {
  const { spots } = streets();
  const here = toSpot(place);
  const round = 600_000;
  // Whoever asks from the same square of streets sees the same cars.
  const [east, north] = [Math.round(here[0] / 1500), Math.round(here[1] / 1500)];
  return Array.from({ length: 7 }, (_, car) => {
    const begun = Math.floor(now / round + car / 7);
    const random = dice(east * 7919 + north * 104_729 + car * 1_299_709 + begun * 15_485_863);
    const somewhere = (): Place => {
      const spot: Spot = [east * 1500 + (random() - 0.5) * 3600, north * 1500 + (random() - 0.5) * 3600];
      return toPlace(spots[nearestCorner(spot)] as Spot);
    };
    const way = drive(somewhere(), somewhere(), (begun - car / 7) * round, 0.6);
    const { lat, lng } = carAt(way, now).place;
    return {
      lat: Math.round(lat * 2000) / 2000,
      lng: Math.round(lng * 2000) / 2000,
      count: car === 0 ? 2 : 1,
    };
  });
}
