import * as v from 'valibot';
import { degrees, flag, listOf, number, text } from '../../core/answers';
import type { Point } from '../../core/records/trip';

const pointSchema = v.looseObject({ lat: degrees, lng: degrees, address: v.fallback(v.string(), '') });
const place = v.fallback(v.nullish(pointSchema), undefined);

const activeSchema = v.looseObject({
  /** AUTO_HOME when the backend set it for the end of the driver's time */
  mode: text,
  label: v.string(),
  point: pointSchema,
  arrive_by: text,
});
/** Only trips that lead there are offered. */
export type ActiveDestination = v.InferOutput<typeof activeSchema>;

export const destinationSchema = v.looseObject({
  is_online: flag,
  active: v.nullish(activeSchema, null),
  home: place,
  work: place,
  favourites: listOf(v.looseObject({ id: v.string(), name: v.string(), point: pointSchema })),
  automatic_home_enabled: flag,
  /** Driving time that is left */
  remaining_seconds: number,
});
export type DestinationSettings = v.InferOutput<typeof destinationSchema>;

export type DestinationChoice = { label: string; point: Point };
export type PlaceKind = 'home' | 'work' | 'favourite';
/** A saved place that is being edited; a favourite has an id once it is saved. */
export type PlaceDraft = { kind: PlaceKind; id?: string; name: string; point: Point | null };

export const kindNames = { home: 'Home', work: 'Work', favourite: 'Favourite' } as const;

export function draftOf(settings: DestinationSettings, kind: PlaceKind, id?: string): PlaceDraft {
  if (kind !== 'favourite') return { kind, name: kindNames[kind], point: settings[kind] ?? null };
  const known = settings.favourites.find((each) => each.id === id);
  return { kind, id: known?.id, name: known?.name ?? '', point: known?.point ?? null };
}

export const isSaved = (settings: DestinationSettings, { kind, id }: PlaceDraft) =>
  draftOf(settings, kind, id).point !== null;

/** When the driver would like to be there, in the phone's own days and hours. */
export type Arrival = { wanted: boolean; day: number; time: string };
export const mostDays = 59;

/** Noon, so that no clock change moves the date. */
function dayFrom(now: number, offset: number): Date {
  const date = new Date(now);
  date.setHours(12, 0, 0, 0);
  date.setDate(date.getDate() + offset);
  return date;
}

/** Made at its first use: it takes long, and the driver's home needs this file at its start. */
let dates: Intl.DateTimeFormat | undefined;
export function dayLabel(offset: number, now: number): string {
  dates ??= new Intl.DateTimeFormat('en-ZA', { weekday: 'short', day: 'numeric', month: 'short' });
  return ['Today', 'Tomorrow'][offset] ?? dates.format(dayFrom(now, offset));
}

/** When the driver wants to be there; null for any time. An impossible time fails with what the driver reads. */
export function arrivalTime({ wanted, day, time }: Arrival, now: number): string | null {
  if (!wanted) return null;
  const [, hours, minutes] = /^([01]\d|2[0-3]):([0-5]\d)$/.exec(time.trim()) ?? [];
  if (!hours || !minutes) throw new Error('Enter an arrival time in 24-hour format, such as 18:30.');
  const date = dayFrom(now, day);
  date.setHours(Number(hours), Number(minutes), 0, 0);
  if (date.getTime() <= now + 60_000) throw new Error('Choose a later arrival time.');
  return date.toISOString();
}

export function arrivalOf(active: ActiveDestination | null, now: number): Arrival {
  const date = new Date(active?.arrive_by ?? Number.NaN);
  if (Number.isNaN(date.getTime())) return { wanted: false, day: 0, time: '18:30' };
  const time = [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
  const days = Math.round((date.setHours(0, 0, 0, 0) - new Date(now).setHours(0, 0, 0, 0)) / 86_400_000);
  return { wanted: true, day: Math.min(mostDays, Math.max(0, days)), time };
}

const failures: Partial<Record<string, string>> = {
  HOME_REQUIRED: 'Add Home to enable this feature.',
  ARRIVAL_TIME_TOO_SOON: 'Choose a later arrival time. There is not enough time for the direct journey.',
  GO_ONLINE_FIRST: 'Go online before setting a destination.',
  LOCATION_REQUIRED: 'A fresh GPS location is required. Check location access and try again.',
  TOO_MANY_FAVOURITES: 'You can save up to 12 favourites.',
  ROUTE_UNAVAILABLE: 'We could not verify the journey time. Try again.',
};
export const destinationFailure = (code: string) => failures[code];
