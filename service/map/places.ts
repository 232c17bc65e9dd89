/*
 * Builds one list of places out of the gazetteer, invented businesses and the street network, and
 * answers text searches, id lookups, nearby requests and address requests from it. The list is
 * made on the first request and then shared, so callers must not change its entries. Doors are not
 * stored: closestDoor turns a spot into a house number and atDoor turns a number back into a spot,
 * and both must use the same plot length and the same side for odd numbers. A door's id is its
 * street's id with "@" and the number behind it.
 */
import { type Kind, landmarks, parks, suburbs } from './gazetteer.ts';
import { between, dice, distance, type Place, type Spot, toPlace, toSpot } from './ground.ts';
import { firstNames } from './names.ts';
import type { Road } from './network.ts';
import { nearestCorner, streets } from './streets.ts';

/** An address as a phone's geocoder gives it. */
export type Address = {
  name: string;
  streetNumber: string | null;
  street: string | null;
  district: string;
  city: string;
  region: string;
};
export type Found = {
  id: string;
  name: string;
  kind: Kind | 'address' | 'suburb';
  spot: Spot;
  district: string;
  city: string;
};

/**
 * The order counts, because gather takes a run of at least three from the front: cafe, restaurant
 * and shop come up in each district, the later kinds less often. A draw of 0.5 gives 3 + 2 = 5
 * kinds, which ends with college.
 */
const businesses: [kind: Kind, names: string[]][] = [
  ['cafe', ['Café', 'Coffee Bar', 'Bakery']],
  ['restaurant', ['Grill', 'Kitchen', 'Pizzeria']],
  ['shop', ['Pharmacy', 'Books', 'Corner Shop', 'Florist']],
  ['lodging', ['Guest House', 'Lodge']],
  ['college', ['Primary School', 'High School']],
  ['fuel', ['Service Station']],
  ['hospital', ['Clinic', 'Dental Practice']],
];

const districts = suburbs.map(([name, city, lat, lng]) => ({ name, city, spot: toSpot({ lat, lng }) }));
/**
 * An equal distance keeps the earlier entry. The list must not be empty, since reduce has no
 * starting value here and would throw.
 */
const nearest = <T extends { spot: Spot }>(list: readonly T[], spot: Spot): T =>
  list.reduce((best, each) => (distance(each.spot, spot) < distance(best.spot, spot) ? each : best));

/**
 * A match may come from any word in all, while own holds just the name's words and decides whether
 * the name begins with what was typed.
 */
type Known = Found & { own: string[]; all: string[] };

let known: Known[] | undefined;

/** Suburbs, landmarks, made-up businesses and every street, in the order in which people mean them. */
function places(): Known[] {
  // Ids are positions in gather's list, so adding or moving an entry there changes what the ids
  // after it point to.
  known ??= gather().map((place, index) => {
    const own = words(place.name);
    return {
      ...place,
      id: `place.${index}`,
      own,
      all: [...own, ...words(`${place.district} ${place.city}`)],
    };
  });
  return known;
}

function gather(): Omit<Found, 'id'>[] {
  const { spots, roads } = streets();
  const random = dice(11);
  const at = (name: string, kind: Found['kind'], spot: Spot) => {
    const { name: district, city } = nearest(districts, spot);
    return { name, kind, spot, district, city };
  };
  const made = districts.flatMap(({ spot }) =>
    businesses.slice(0, 3 + Math.floor(random() * 5)).map(([kind, endings]) => {
      // The draw moves up to 750 metres along each axis and then snaps to a street corner. That
      // corner may lie in a neighbouring district, which is why at() looks the district up again
      // from the final spot.
      const corner = nearestCorner([spot[0] + (random() - 0.5) * 1500, spot[1] + (random() - 0.5) * 1500]);
      const name = firstNames[Math.floor(random() * firstNames.length)];
      const ending = endings[Math.floor(random() * endings.length)];
      return at(`${name} ${ending}`, kind, spots[corner] as Spot);
    }),
  );
  const named = new Map<string, Omit<Found, 'id'>>();
  for (const { name, corners } of roads) {
    // A street stands at its middle corner: index 2 of five corners. atDoor finds the road again
    // by this same formula, so the two must change together.
    const street = at(name, 'address', spots[corners[corners.length >> 1] as number] as Spot);
    const key = `${name}, ${street.district}`;
    // Roads that share a name within one district become a single entry, and the first one met is
    // kept.
    if (!named.has(key)) named.set(key, street);
  }
  return [
    ...landmarks.map(([name, kind, lat, lng]) => at(name, kind, toSpot({ lat, lng }))),
    ...districts.map(({ name, spot }) => at(name, 'suburb', spot)),
    ...parks.map(([name, , lat, lng]) => at(name, 'park', toSpot({ lat, lng }))),
    ...made,
    ...named.values(),
  ];
}

/**
 * NFD splits an accented letter into the letter and its mark, and the marks are then removed, so
 * "Café" is found by "cafe". Dots stay part of a word. The dropped words would otherwise have to
 * match too, and an address written by whole(), which ends in "Gauteng", would not be found again.
 */
const words = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .split(/[^\p{L}\p{N}.]+/u)
    .filter((word) => word && !['south', 'africa', 'gauteng'].includes(word));

/** What people may mean by a few letters, the closest first among equals. A house number finds its door. */
export function search(text: string, near: Place, limit: number): Found[] {
  const asked = words(text);
  // Leading digits are a house number only if more words follow. "12 Church" gives 12 and leaves
  // ["church"]; "12" alone stays a word to look for.
  const number = /^\d+$/.test(asked[0] ?? '') && asked.length > 1 ? Number(asked.shift()) : null;
  if (!asked.length) return [];
  const here = toSpot(near);
  return places()
    .filter((place) => number === null || place.kind === 'address')
    .flatMap((place) => {
      // Each word asked for must begin some word of the name, district or city; their order
      // doesn't matter.
      if (!asked.every((word) => place.all.some((each) => each.startsWith(word)))) return [];
      // Each step of rank weighs as much as 20 kilometres. A cafe 3,000 metres away whose name
      // begins with the first word scores 3,000; a street 500 metres away that does the same
      // scores 40,500 and comes later.
      const begins = place.own[0]?.startsWith(asked[0] as string) ? 0 : 1;
      const street = place.kind === 'address' ? 2 : 0;
      return [{ place, order: (begins + street) * 20_000 + distance(place.spot, here) }];
    })
    .toSorted((one, other) => one.order - other.order)
    .slice(0, limit)
    .map(({ place }) => (number === null ? place : atDoor(place, number)));
}

export const placeById = (id: string) => {
  // "place.12@7" is door 7 of the street place.12; without "@" the stored place itself comes back,
  // and an unknown id gives undefined.
  const [place, number] = id.split('@');
  const found = places().find((each) => each.id === place);
  return found && number ? atDoor(found, Number(number)) : found;
};

/** The places of business closest to a spot. */
export function nearby(place: Place, limit: number): Found[] {
  const here = toSpot(place);
  return places()
    .filter(({ kind }) => kind !== 'address' && kind !== 'suburb')
    .toSorted((one, other) => distance(one.spot, here) - distance(other.spot, here))
    .slice(0, limit);
}

/** The address at a spot: a known place right there, else the closest door of the closest street. */
export function addressAt(place: Place): Address | null {
  const spot = toSpot(place);
  const { name: district, city } = nearest(districts, spot);
  const door = closestDoor(spot);
  // The door is required even beside a known place: where the nearest corner has no road other
  // than a motorway, the answer is null.
  if (!door) return null;
  const street = door.road.name;
  const known = nearby(place, 1).find((each) => distance(each.spot, spot) < 30);
  // The app reads an address by its street where there is one; a known place is found by its name.
  const named = known
    ? { name: known.name, streetNumber: null, street: null }
    : { name: `${door.number} ${street}`, streetNumber: String(door.number), street };
  return { ...named, district, city, region: 'Gauteng' };
}

// Two doors, one on each side, every twenty metres.
const plot = 20;

function closestDoor(spot: Spot): { road: Road; number: number } | undefined {
  const { spots, links } = streets();
  const corner = nearestCorner(spot);
  // A road that runs through the corner has a link in both directions, so the set keeps it from
  // being measured twice. Motorways have no doors.
  const roads = [...new Set((links[corner] ?? []).map(({ road }) => road))].filter(
    ({ rank }) => rank !== 'motorway',
  );
  // The road that passes closest wins. At 47 metres along it, floor(47 / 20) = 2 gives number 5 on
  // the left and 6 on the right.
  return roads
    .map((road) => ({
      road,
      ...along(
        road.corners.map((each) => spots[each] as Spot),
        spot,
      ),
    }))
    .toSorted((one, other) => one.away - other.away)
    .map(({ road, metres, left }) => ({ road, number: 2 * Math.floor(metres / plot) + (left ? 1 : 2) }))[0];
}

/** How far along a way its closest point to the spot lies, and on which side the spot is. */
function along(way: Spot[], spot: Spot) {
  let best = { away: Infinity, metres: 0, left: false };
  let passed = 0;
  for (const [index, to] of way.entries()) {
    const from = way[index - 1];
    if (!from) continue;
    // Two corners on the same spot would otherwise divide by zero.
    const length = distance(from, to) || 1;
    const [x, y] = [(to[0] - from[0]) / length, (to[1] - from[1]) / length];
    const [right, up] = [spot[0] - from[0], spot[1] - from[1]];
    // Projects the spot onto the segment and clamps it to the ends. From [0, 0] to [100, 0], the
    // spot [30, 12] gives 30 metres along and 12 away, and the positive cross product below puts
    // it on the left.
    const metres = Math.min(length, Math.max(0, right * x + up * y));
    const away = distance(between(from, to, metres / length), spot);
    if (away < best.away) best = { away, metres: passed + metres, left: x * up - y * right > 0 };
    passed += length;
  }
  return best;
}

function atDoor(street: Found, number: number): Found {
  const { spots, roads } = streets();
  // Names repeat across districts, so the middle corner has to match as well. If no road matches,
  // the way is empty and the door falls on the street's own spot.
  const road = roads.find(
    ({ name, corners }) =>
      name === street.name &&
      distance(spots[corners[corners.length >> 1] as number] as Spot, street.spot) < 1,
  );
  // The door sits in the middle of its plot: numbers 5 and 6 both give 2 * 20 + 10 = 50 metres.
  let left = Math.floor((number - 1) / 2) * plot + plot / 2;
  const way = (road?.corners ?? []).map((corner) => spots[corner] as Spot);
  const named = { ...street, id: `${street.id}@${number}`, name: `${number} ${street.name}` };
  for (const [index, to] of way.entries()) {
    const from = way[index - 1];
    if (!from) continue;
    const length = distance(from, to);
    if (left <= length) {
      // Odd numbers stand 8 metres to the left of the road's direction and even ones to the right,
      // as closestDoor counts them.
      const side = number % 2 ? 8 : -8;
      const [x, y] = between(from, to, left / length);
      return {
        ...named,
        spot: [x - (side * (to[1] - from[1])) / length, y + (side * (to[0] - from[0])) / length],
      };
    }
    left -= length;
  }
  // A number beyond the street's length lands on its last corner.
  return { ...named, spot: way.at(-1) ?? street.spot };
}

/**
 * The set drops repeats: a suburb is its own district, so its name appears once.
 */
export const whole = ({ name, district, city }: Found) =>
  [...new Set([name, district, city, 'Gauteng'])].join(', ');
export const position = ({ spot }: Found) => toPlace(spot);
