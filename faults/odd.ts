import { isDeepStrictEqual } from 'node:util';
import fc from 'fast-check';

// One general way to make an answer or a saved record odd, and to say what a reader must never make of it.

const ways = ['removed', 'emptied', 'swapped', 'made huge'] as const;
export type Path = readonly string[];
/** All that a reader was told, by the path of the call or the key in the store. */
export type Told = Readonly<Record<string, unknown>>;
/** One part of a record that isn't as it should be. `other` says what stands there in its place. */
export type Oddity = { at: number; way: (typeof ways)[number]; other: number };

export const oddities = fc.array(
  fc.record({ at: fc.nat(), way: fc.constantFrom(...ways), other: fc.nat() }, { noNullPrototype: true }),
  { minLength: 1, maxLength: 3 },
);

/** Every place in a record, a whole before its parts. */
export const placesIn = (record: unknown, path: Path = []): Path[] =>
  Object.entries(isWhole(record) ? record : {}).flatMap(([key, part]) => [
    [...path, key],
    ...placesIn(part, [...path, key]),
  ]);

export const isWhole = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
export const partAt = (record: unknown, path: Path): unknown =>
  path.reduce((whole, key) => (isWhole(whole) ? whole[key] : undefined), record);
const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value);

/** A copy with another value at that place; undefined removes what is there. */
export function withPart(record: Told, path: Path, value: unknown): Told {
  const copy = structuredClone(record);
  const whole = partAt(copy, path.slice(0, -1));
  const key = path.at(-1) ?? '';
  if (!isWhole(whole) || !(key in whole)) return copy;
  if (value !== undefined) whole[key] = structuredClone(value);
  else if (Array.isArray(whole)) whole.splice(Number(key), 1);
  else delete whole[key];
  return copy;
}

export const placeOf = <P>({ at }: Oddity, places: readonly P[]) => places[at % places.length] as P;

export function makeOdd(record: Told, places: readonly Path[], odd: readonly Oddity[]): Told {
  // What is removed from a list moves those behind it, so it goes last.
  const inOrder = odd.toSorted((a, b) => Number(a.way === 'removed') - Number(b.way === 'removed'));
  return inOrder.reduce((changed, each) => {
    const path = placeOf(each, places);
    return withPart(changed, path, oddValue(partAt(record, path), each, record, places));
  }, record);
}

function oddValue(value: unknown, { way, other }: Oddity, record: unknown, places: readonly Path[]) {
  if (way === 'removed') return undefined;
  if (way === 'emptied') return { list: [], object: {}, string: '' }[kindOf(value) as 'list'] ?? null;
  if (way === 'made huge') {
    if (Array.isArray(value)) return Array.from({ length: 100 }, () => value).flat();
    return typeof value === 'string' ? value.repeat(1000) : 1e300;
  }
  // Nobody can tell that a street stands where a name should, so a text gives way to a number or a list, say. Digits in
  // quotes pass for a number, too, and are left out.
  const others = places
    .map((path) => partAt(record, path))
    .filter((each) => kindOf(each) !== kindOf(value) && !/^\d+$/.test(typeof each === 'string' ? each : ''));
  return others[other % others.length] ?? null;
}

/** How records and rows say that they don't know; a card of no known brand is an OTHER. */
const absent: readonly unknown[] = [undefined, null, '', '—', 'OTHER'];

/** Where an accepted record shows something else than the unchanged one does at the same place. */
export function wrongIn(shown: unknown, real: unknown, path = ''): string[] {
  if (absent.includes(shown) || real == null || typeof shown === 'boolean') return [];
  if (Array.isArray(shown) && Array.isArray(real)) {
    return shown.flatMap((item, at) => {
      const faults = real.map((each) => wrongIn(item, each, `${path}.${at}`));
      return faults.some((none) => !none.length) ? [] : (faults[0] ?? [`${path}.${at}`]);
    });
  }
  if (isWhole(shown) && isWhole(real))
    return Object.entries(shown).flatMap(([key, part]) => wrongIn(part, real[key], `${path}.${key}`));
  // One that was made huge is the same name a thousand times.
  const isSame =
    typeof shown === 'string' && typeof real === 'string' ? shown.startsWith(real) : shown === real;
  return isSame ? [] : [`${path} is ${JSON.stringify(shown)?.slice(0, 60)}, not ${JSON.stringify(real)}`];
}

/** The items of all lists of this name. */
const itemsOf = (record: unknown, list: string): unknown[] =>
  placesIn(record)
    .filter((path) => path.at(-1) === list)
    .flatMap((path) => partAt(record, path) ?? []);

export const lostItems = (shown: unknown, real: unknown, list: string) => {
  const left = itemsOf(shown, list);
  return itemsOf(real, list).filter((item) => !left.some((each) => isDeepStrictEqual(each, item)));
};
