import * as v from 'valibot';
import { mapVendor } from '../core/build';
import type { Point } from '../core/records/trip';
import type { MapPoint } from './mapPoint';

const text = v.fallback(v.optional(v.string()), undefined);
const texts = v.fallback(v.optional(v.array(v.string())), undefined);

const suggestionSchema = v.object({
  mapbox_id: v.string(),
  name: v.string(),
  place_formatted: text,
  maki: text,
  poi_category: texts,
});
export type Suggestion = v.InferOutput<typeof suggestionSchema>;

/** A place that can be chosen at once. */
export type PlaceChoice = {
  /** Unique in its list. */
  id: string;
  name: string;
  subtitle: string;
  point: Point;
  maki?: string;
  categories?: string[];
};

const limit = 10_000;

/** The map vendor's live place search, as one user's session of typing and choosing. */
export type PlaceSearch = { token: string; session: string; near: MapPoint | null };

export async function suggest({ token, session, near }: PlaceSearch, query: string): Promise<Suggestion[]> {
  const { suggestions } = await ask('suggest', {
    q: query,
    language: 'en',
    country: 'ZA',
    limit: '8',
    session_token: session,
    ...around(near),
    access_token: token,
  });
  return items(suggestions).flatMap((item) => {
    const suggestion = v.safeParse(suggestionSchema, item);
    return suggestion.success ? [suggestion.output] : [];
  });
}

export async function retrieve({ token, session, near }: PlaceSearch, id: string): Promise<Point | null> {
  const { features } = await ask(`retrieve/${encodeURIComponent(id)}`, {
    session_token: session,
    language: 'en',
    ...around(near),
    access_token: token,
  });
  return pointFromFeature(items(features)[0]);
}

/** In degrees, some thirty metres: nobody rides to where they stand. */
const sameSpot = 0.0003;

export async function placesNear(token: string, { lat, lng }: MapPoint): Promise<PlaceChoice[]> {
  const { features } = await ask('reverse', {
    longitude: String(lng),
    latitude: String(lat),
    language: 'en',
    country: 'ZA',
    types: 'poi',
    limit: '6',
    access_token: token,
  });
  return items(features)
    .flatMap((feature) => choiceFromFeature(feature) ?? [])
    .filter(({ point }) => Math.hypot(point.lat - lat, point.lng - lng) > sameSpot)
    .slice(0, 5);
}

const around = (near: MapPoint | null) => (near ? { proximity: `${near.lng},${near.lat}` } : null);
const items = (list: unknown): unknown[] => (Array.isArray(list) ? list : []);

async function ask(path: string, query: Record<string, string>): Promise<Record<string, unknown>> {
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), limit);
  const keys = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
  try {
    const answer = await fetch(`${mapVendor.api}/search/searchbox/v1/${path}?${keys.join('&')}`, {
      signal: stop.signal,
      headers: { 'Cache-Control': 'no-store' },
    });
    if (!answer.ok) throw new Error('The place search refused.');
    return Object(await answer.json());
  } finally {
    clearTimeout(timer);
  }
}

const details = v.looseObject({
  mapbox_id: text,
  name: text,
  full_address: text,
  place_formatted: text,
  maki: text,
  poi_category: texts,
});

export function pointFromFeature(feature: unknown): Point | null {
  const { properties, geometry } = Object(feature);
  const own = Object(Object(properties).coordinates);
  const pair = items(Object(geometry).coordinates);
  const lng = typeof own.longitude === 'number' ? own.longitude : pair[0];
  const lat = typeof own.latitude === 'number' ? own.latitude : pair[1];
  if (typeof lat !== 'number' || typeof lng !== 'number' || !Number.isFinite(lat + lng)) return null;
  const { full_address, name, place_formatted } = v.parse(details, Object(properties));
  const address = full_address || [name, place_formatted].filter(Boolean).join(', ') || 'Selected place';
  return { lat, lng, address };
}

function choiceFromFeature(feature: unknown): PlaceChoice | null {
  const point = pointFromFeature(feature);
  const { id, properties } = Object(feature);
  const { mapbox_id, name, place_formatted, maki, poi_category } = v.parse(details, Object(properties));
  if (!point || name === undefined) return null;
  return {
    id: String(mapbox_id ?? id ?? `${point.lat}:${point.lng}`),
    name,
    subtitle: place_formatted ?? point.address,
    point,
    maki,
    categories: poi_category,
  };
}
