import { useEffect, useRef, useState } from 'react';
import type { ApiClient } from '../core/apiClient';
import type { Point } from '../core/records/trip';
import { useLineBack } from '../core/useLineBack';
import { randomUUID } from '../platform/crypto';
import { findNamedPlaces } from './location';
import { readMapToken } from './mapConfig';
import type { MapPoint } from './mapPoint';
import { type PlaceChoice, placesNear, retrieve, type Suggestion, suggest } from './placeSearch';

const unavailable = 'Live place search is unavailable. You can still choose a place on the map.';
const unconfirmed = 'That place could not be confirmed. Try another result or choose it on the map.';
const typingPause = 450;

/** The field that is being edited, and what decides the search for it. */
export type Editing = {
  field: string;
  typed: string;
  place: Point | null;
  pickup: MapPoint | null;
  /** The place is being chosen on the map instead. */
  onMap: boolean;
};

type Results = { of: string; field: string; suggestions: Suggestion[]; places: PlaceChoice[] };
const nothing: Results = { of: '', field: '', suggestions: [], places: [] };

/** Results carry the question that they answer: what was asked for another field or text shows nowhere. */
export function useDestinationSearch(api: ApiClient, { field, typed, place, pickup, onMap }: Editing) {
  const [session] = useState(randomUUID);
  const [token, setToken] = useState('');
  const [error, setError] = useState('');
  const [attempt, setAttempt] = useState(0);
  useLineBack(() => error && setAttempt(attempt + 1));
  const [results, setResults] = useState(nothing);
  const [asking, setAsking] = useState('');
  const [nearby, setNearby] = useState<{ of: string; places: PlaceChoice[] }>({ of: '', places: [] });

  const query = place ? '' : typed.trim();
  const [lat, lng] = [pickup?.lat, pickup?.lng];
  const edit = JSON.stringify([field, typed, Boolean(place), onMap]);
  const question = query.length < 2 ? '' : JSON.stringify([field, query, token, lat, lng, attempt]);
  // Once the field is filled or emptied, what was found for it must not come back with the next text.
  if (!question && results !== nothing) setResults(nothing);
  const surroundings =
    token && pickup && field !== 'pickup' && !place && !query ? `${token} ${lat} ${lng}` : '';

  const latestEdit = useRef('');
  useEffect(() => {
    latestEdit.current = edit;
    return () => {
      latestEdit.current = '';
    };
  }, [edit]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt asks for it again
  useEffect(() => {
    let open = true;
    readMapToken(api).then(
      (known) => {
        if (!open) return;
        setToken(known);
        setError('');
      },
      () => open && setError(unavailable),
    );
    return () => {
      open = false;
    };
  }, [api, attempt]);

  useEffect(() => {
    if (!question) return;
    let current = true;
    const near = lat === undefined || lng === undefined ? null : { lat, lng };
    const timer = setTimeout(async () => {
      setAsking(question);
      setError('');
      const suggestions = token ? await suggest({ token, session, near }, query).catch(() => null) : null;
      if (!current) return;
      const places = query.length < 3 ? [] : await namedPlaces(query).catch(() => null);
      if (!current) return;
      setResults({ of: question, field, ...once(places ?? [], suggestions ?? []) });
      if (!suggestions && !places) setError(unavailable);
      setAsking('');
    }, typingPause);
    return () => {
      current = false;
      clearTimeout(timer);
    };
  }, [question, field, query, token, lat, lng, session]);

  useEffect(() => {
    if (!surroundings || lat === undefined || lng === undefined) return;
    let current = true;
    const keep = (places: PlaceChoice[]) => current && setNearby({ of: surroundings, places });
    placesNear(token, { lat, lng }).then(keep, () => keep([]));
    return () => {
      current = false;
    };
  }, [surroundings, token, lat, lng]);

  const searching = asking !== '' && (asking === question || asking === edit);
  const shown = question && !searching && results.field === field ? results : nothing;
  const answered = question !== '' && shown.of === question;
  return {
    error,
    /** The search has ended without a place. */
    empty: answered && !error && shown.suggestions.length + shown.places.length === 0,
    clearError: () => setError(''),
    searching,
    suggestions: shown.of === question ? shown.suggestions : [],
    places: shown.places,
    nearby: surroundings && nearby.of === surroundings ? nearby.places : [],
    nearbyLoading: surroundings !== '' && nearby.of !== surroundings,

    /** The place behind a suggestion, or nothing when the user has gone on meanwhile. */
    async confirm(suggestion: Suggestion): Promise<Point | null> {
      if (!token) return null;
      setAsking(edit);
      setError('');
      const point = await retrieve({ token, session, near: pickup }, suggestion.mapbox_id).catch(() => null);
      setAsking((now) => (now === edit ? '' : now));
      if (latestEdit.current !== edit) return null;
      if (!point) setError(unconfirmed);
      return point;
    },
  };
}

/** The phone's geocoder and the map's search often know the same place; then it is listed as the phone has it. */
function once(places: readonly PlaceChoice[], suggestions: readonly Suggestion[]) {
  const seen: { name: string; where: string }[] = [];
  const isNew = (called: string, where = '') => {
    const name = called.toLowerCase();
    const area = where.toLowerCase();
    const known = seen.some((other) => other.name === name && other.where.includes(area));
    if (!known) seen.push({ name, where: area });
    return !known;
  };
  return {
    places: places.filter(({ name, subtitle }) => isNew(name, subtitle)),
    suggestions: suggestions.filter(({ name, place_formatted }) => isNew(name, place_formatted)),
  };
}

async function namedPlaces(query: string): Promise<PlaceChoice[]> {
  const found = await findNamedPlaces(query).catch(() => findNamedPlaces(`${query}, South Africa`));
  return found.slice(0, 6).map(({ name, subtitle, point }, index) => ({
    id: `native:${point.lat.toFixed(5)}:${point.lng.toFixed(5)}:${index}`,
    name,
    subtitle,
    point,
    maki: 'marker',
    categories: ['place'],
  }));
}
