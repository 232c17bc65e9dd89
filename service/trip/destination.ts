import { randomUUID } from 'node:crypto';
import { boolean, maxLength, minLength, nullable, object, optional, pipe, string, trim } from 'valibot';
import { now } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { instant, point } from '../fields.ts';
import { distance, type Place, toSpot } from '../map/ground.ts';
import { asLine, route } from '../map/route.ts';
import type { Job, User } from '../world.ts';
import { type Fix, fixOf, freshFix, secondsLeft, sessionOf } from './duty.ts';

const nearMetres = 2000;
const mostFavourites = 12;
/** With this much driving time left, automatic Home begins. */
const homeSeconds = 1800;

type Point = Place & { address: string };
type Active = { label: string; point: Point; arrive_by: string | null; mode: 'CHOSEN' | 'AUTO_HOME' };
type Places = {
  home: Point | null;
  work: Point | null;
  favourites: { id: string; name: string; point: Point }[];
  automatic_home_enabled: boolean;
  /** It ends with the time online in which it was chosen. */
  chosen: (Active & { session: string }) | null;
  /** The time online in which the driver turned automatic Home off. */
  declined: string | null;
};

const places = table<Places>('driver destinations');
const placesOf = (driver: User) =>
  places.of(driver.id, () => ({
    home: null,
    work: null,
    favourites: [],
    automatic_home_enabled: false,
    chosen: null,
    declined: null,
  }));

const isHomeTime = (driver: User) => secondsLeft(driver) <= homeSeconds;

/** Where the driver wants to end up; only rides that help with that are offered. */
export function destinationOf(driver: User): Active | null {
  const session = sessionOf(driver);
  const known = places.get(driver.id);
  if (!session || !known) return null;
  const { chosen, home, automatic_home_enabled, declined } = known;
  const late = chosen?.arrive_by && Date.parse(chosen.arrive_by) <= now();
  if (chosen?.session === session && !late) return chosen;
  const due = automatic_home_enabled && declined !== session && isHomeTime(driver);
  return due && home ? { label: 'Home', point: home, arrive_by: null, mode: 'AUTO_HOME' } : null;
}

/** Where a ride ends, if that is known. */
export type Ending = Partial<Pick<Job, 'dropoff_lat' | 'dropoff_lng'>>;

/** Whether the ride ends near the driver's destination, or at least brings the driver half of the way there, in time. */
export function leadsThere(
  driver: User,
  pickup: Place,
  { dropoff_lat: lat, dropoff_lng: lng }: Ending,
): boolean {
  const goal = destinationOf(driver);
  if (!goal || lat === undefined || lng === undefined) return true;
  const here = fixOf(driver) ?? pickup;
  const away = (place: Place) => distance(toSpot(place), toSpot(goal.point));
  if (away({ lat, lng }) > Math.max(nearMetres, away(here) / 2)) return false;
  const { seconds } = goal.arrive_by ? route([here, pickup, { lat, lng }, goal.point]) : { seconds: 0 };
  return !goal.arrive_by || now() + seconds * 1000 <= Date.parse(goal.arrive_by);
}

export function destinationSettings(driver: User) {
  const { home, work, favourites, automatic_home_enabled } = placesOf(driver);
  return {
    is_online: sessionOf(driver) !== null,
    active: destinationOf(driver),
    home,
    work,
    favourites,
    automatic_home_enabled,
    remaining_seconds: secondsLeft(driver),
  };
}

export function destinationRoute(driver: User) {
  const goal = destinationOf(driver);
  const fix = fixOf(driver);
  return { route: goal && fix && asLine(route([fix, goal.point]).line) };
}

const label = pipe(string(), trim(), minLength(1), maxLength(500));
const Choice = object({ point, label, arrive_by: nullable(instant) });

export function chooseDestination(driver: User, json: Record<string, unknown>) {
  const choice = read(Choice, json);
  const session = sessionOf(driver);
  if (!session) throw new Refusal(409, 'GO_ONLINE_FIRST');
  const fix = whereabouts(driver);
  const { arrive_by } = choice;
  if (arrive_by && Date.parse(arrive_by) < now() + route([fix, choice.point]).seconds * 1000)
    throw new Refusal(409, 'ARRIVAL_TIME_TOO_SOON');
  placesOf(driver).chosen = { ...choice, mode: 'CHOSEN', session };
}

function whereabouts(driver: User): Fix {
  try {
    return freshFix(driver);
  } catch {
    throw new Refusal(409, 'LOCATION_REQUIRED');
  }
}

export function dropDestination(driver: User) {
  const own = placesOf(driver);
  own.chosen = null;
  // Only at the end of the driving time does this turn automatic Home off. A gym given up in the morning doesn't.
  if (isHomeTime(driver)) own.declined = sessionOf(driver);
}

const SavedPlace = object({ point, name: optional(string(), ''), id: optional(string()) });

export function savePlace(driver: User, kind: string, json: Record<string, unknown>) {
  const { point: place, name, id } = read(SavedPlace, json);
  const own = placesOf(driver);
  if (kind === 'home' || kind === 'work') {
    own[kind] = place;
    return;
  }
  if (kind !== 'favourite') throw new Refusal(404, 'NOT_FOUND');
  const favourite = { id: id ?? randomUUID(), name: read(pipe(label, maxLength(50)), name), point: place };
  const known = own.favourites.findIndex((each) => each.id === id);
  if (id && known < 0) throw new Refusal(404, 'NOT_FOUND');
  if (!id && own.favourites.length >= mostFavourites) throw new Refusal(409, 'TOO_MANY_FAVOURITES');
  own.favourites.splice(id ? known : own.favourites.length, 1, favourite);
}

/** Removing what is gone already is as good. */
export function removePlace(driver: User, kind: string, id: string | null) {
  const own = placesOf(driver);
  if (kind === 'home') Object.assign(own, { home: null, automatic_home_enabled: false });
  else if (kind === 'work') own.work = null;
  else own.favourites = own.favourites.filter((each) => each.id !== id);
}

export function goHomeByItself(driver: User, json: Record<string, unknown>) {
  const enabled = read(boolean(), json.enabled);
  const own = placesOf(driver);
  if (enabled && !own.home) throw new Refusal(409, 'HOME_REQUIRED');
  own.automatic_home_enabled = enabled;
  own.declined = null;
}
