import * as v from 'valibot';
import { createBus } from '../core/bus';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { createQueue } from '../core/queue';
import { type Point, validPoint } from '../core/records/trip';
import { randomUUID } from '../platform/crypto';

export const placeKinds = ['home', 'work', 'favourite'] as const;
export type PlaceKind = (typeof placeKinds)[number];
export type SavedPlace = { id: string; userId: string; kind: PlaceKind; name: string; point: Point };
type Values = Pick<SavedPlace, 'kind' | 'name' | 'point'> & { id?: string };

const most = 12;
const longestName = 50;
const longestAddress = 400;
const mostBytes = 2000;
const unsaved = 'Could not save this place.';
const unremoved = 'Could not remove this place.';

const id = v.pipe(v.string(), v.regex(/^[\w-]{1,80}$/));
const idList = v.pipe(
  v.array(id),
  v.maxLength(most),
  v.check((ids) => new Set(ids).size === ids.length),
);
const record = v.object({
  id,
  userId: v.string(),
  kind: v.picklist(placeKinds),
  name: v.pipe(v.string(), v.regex(/\S/)),
  point: v.pipe(
    v.object({ lat: v.number(), lng: v.number(), address: v.string() }),
    v.check((point) => validPoint(point)),
  ),
});

const newUser = () => ({ inTurn: createQueue(), changes: createBus() });

type Store = { read: typeof readLocalValue; write: typeof writeLocalValue; newId: () => string };

/** A rider's named places. They stay on the phone. */
export function createPlacesStore({ newId, ...phone }: Store) {
  // What the phone itself says of a failure is for developers.
  const read = (key: string) => phone.read(key).catch(fail('Saved places could not be read.'));
  const write = (key: string, value: string | null, failure: string) =>
    phone.write(key, value).catch(fail(failure));
  const users = new Map<string, ReturnType<typeof newUser>>();
  const of = (userId: string) => {
    const user = users.get(userId) ?? newUser();
    users.set(userId, user);
    return user;
  };

  const readIds = async (userId: string): Promise<string[]> => {
    const saved = await read(keyOf(userId));
    if (saved === null) return [];
    const ids = v.safeParse(v.pipe(v.string(), v.parseJson(), idList), saved);
    if (!ids.success) throw new Error('Saved places could not be read.');
    return ids.output;
  };

  const list = async (userId: string): Promise<SavedPlace[]> => {
    const ids = await readIds(userId);
    const saved = await Promise.all(ids.map((each) => read(`${keyOf(userId)}.${each}`)));
    return saved.flatMap((text, index) => {
      const place = v.safeParse(v.pipe(v.string(), v.parseJson(), record), text);
      const own = place.success && place.output.userId === userId && place.output.id === ids[index];
      return own ? [place.output] : [];
    });
  };

  const saveNow = async (userId: string, values: Values): Promise<SavedPlace> => {
    const name = values.name.trim();
    const { kind, point } = values;
    const sound =
      placeKinds.includes(kind) &&
      name.length > 0 &&
      name.length <= longestName &&
      validPoint(point) &&
      point.address.length <= longestAddress;
    if (!sound) throw new Error('Confirm a location and a name of up to 50 characters.');

    const places = await list(userId);
    const ids = await readIds(userId);
    if (values.id && !places.some((place) => place.id === values.id)) {
      throw new Error('This place changed. Refresh before editing it.');
    }
    if (kind !== 'favourite' && places.some((place) => place.kind === kind && place.id !== values.id)) {
      throw new Error(`Your ${kind} is already saved. Edit that place instead.`);
    }
    if (!values.id && ids.length >= most) throw new Error('You can save up to 12 places on this phone.');

    const placeId = values.id ?? newId();
    if (!v.is(id, placeId)) throw new Error(unsaved);
    const { lat, lng, address } = point;
    const place = { id: placeId, userId, kind, name, point: { lat, lng, address: address.trim() } };
    const text = JSON.stringify(place);
    if (bytes(text) > mostBytes) throw new Error('Use a shorter place name or address.');
    await write(`${keyOf(userId)}.${placeId}`, text, unsaved);
    if (!values.id) await write(keyOf(userId), JSON.stringify([...ids, placeId]), unsaved);
    of(userId).changes.tell();
    return place;
  };

  const removeNow = async (userId: string, placeId: string) => {
    const ids = await readIds(userId);
    if (!ids.includes(placeId)) throw new Error('This place has already been removed.');
    await write(keyOf(userId), JSON.stringify(ids.filter((each) => each !== placeId)), unremoved);
    of(userId).changes.tell();
    await write(`${keyOf(userId)}.${placeId}`, null, unremoved);
  };

  // One at a time, so that two quick saves can't both be the twelfth place or the only home.
  return {
    list,
    save: async (userId: string, values: Values) => of(userId).inTurn(() => saveNow(userId, values)),
    remove: async (userId: string, placeId: string) => of(userId).inTurn(() => removeNow(userId, placeId)),
    subscribe: (userId: string, listener: () => void) => of(userId).changes.subscribe(listener),
  };
}

const fail = (text: string) => () => {
  throw new Error(text);
};

function keyOf(userId: string): string {
  if (!/^[\w-]{1,100}$/.test(userId)) throw new Error('Sign in to manage saved places.');
  return `vuro.rider.places.${userId}.v1`;
}

const bytes = (text: string) =>
  [...text].reduce((sum, character) => {
    const point = character.codePointAt(0) ?? 0;
    return sum + (point < 0x80 ? 1 : point < 0x800 ? 2 : point < 0x10000 ? 3 : 4);
  }, 0);

export const placesStore = createPlacesStore({
  read: readLocalValue,
  write: writeLocalValue,
  newId: randomUUID,
});
