import { useEffect, useRef, useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { Point } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { samePlace } from '../../maps/useAddressSearch';
import {
  type Arrival,
  arrivalOf,
  arrivalTime,
  type DestinationChoice,
  destinationFailure,
  destinationSchema,
  draftOf,
  type PlaceDraft,
  type PlaceKind,
} from './destination';

type Props = {
  api: ApiClient;
  onClose: () => void;
  /** Something was saved. */
  onUpdated: () => void;
};

/** Where a driver heads, the places they keep for that, and whether the last half hour leads home. */
export function useDestination({ api, onClose, onUpdated }: Props) {
  const poll = usePolling(
    async () => readAnswer(destinationSchema, await api.request('/v1/driver/destination')),
    api.session?.user.id ?? '',
    20_000,
  );
  const settings = poll.data;
  const { busy, error, run, setError } = useAction();
  const [view, setView] = useState<'setup' | 'automatic' | 'edit'>('setup');
  const [choice, setChoice] = useState<DestinationChoice | null>(null);
  const [arrival, setArrival] = useState<Arrival>(() => arrivalOf(null, 0));
  const [automatic, setAutomatic] = useState(false);
  const [place, setPlace] = useState<PlaceDraft | null>(null);
  /** The page from which a place was opened. */
  const [before, setBefore] = useState<typeof view>('setup');
  const open = useRef(true);
  useEffect(() => {
    open.current = true;
    return () => {
      open.current = false;
    };
  }, []);

  // Later answers never change what the driver is choosing.
  const [seeded, setSeeded] = useState(false);
  if (settings && !seeded) {
    setSeeded(true);
    const { active } = settings;
    if (active) setChoice({ label: active.label, point: active.point });
    setArrival(arrivalOf(active, poll.peek().updatedAt));
  }

  const go = (next: typeof view) => {
    setError('');
    setPlace(null);
    setView(next);
  };
  const write = (method: 'PUT' | 'DELETE', path: string, body?: object) =>
    api.request(`/v1/driver/destination/${path}`, method, body).catch((error: unknown) => {
      const text = error instanceof ApiError ? destinationFailure(error.code) : undefined;
      throw text ? new Error(text) : error;
    });
  /** After a write, here and on the home; a page that was closed meanwhile closes nothing any more. */
  const saved = async (then: () => void) => {
    if (open.current) then();
    onUpdated();
    await poll.refresh();
  };

  return {
    settings,
    loading: poll.loading,
    reload: () => void poll.refresh(),
    view,
    choice,
    arrival,
    automatic,
    place,
    busy,
    error,
    choose: setChoice,
    arrive: (changes: Partial<Arrival>) => setArrival({ ...arrival, ...changes }),
    changePlace: (changes: Partial<PlaceDraft>) => setPlace(place && { ...place, ...changes }),
    edit: (kind: PlaceKind, id?: string) => {
      if (!settings) return;
      setBefore(view);
      go('edit');
      setPlace(draftOf(settings, kind, id));
    },
    openAutomatic: () => {
      go('automatic');
      setAutomatic(settings?.automatic_home_enabled === true);
    },
    switchAutomatic: (on: boolean) => {
      const homeless = on && !settings?.home;
      setError(homeless ? 'Add Home to enable this feature.' : '');
      if (!homeless) setAutomatic(on);
    },
    /** Whether the page has a step to go back. */
    back: () => {
      if (view === 'setup') return false;
      go(view === 'edit' ? before : 'setup');
      return true;
    },

    setActive: () =>
      void run(async () => {
        if (!choice) return;
        const arrive_by = arrivalTime(arrival, serviceNow());
        await write('PUT', 'active', { ...choice, arrive_by });
        await saved(onClose);
      }),
    savePlace: () =>
      void run(async () => {
        if (!place) return;
        const { kind, ...body } = place;
        const was = settings && draftOf(settings, kind, place.id).point;
        await write('PUT', `place/${kind}`, body);
        await saved(() => {
          go('setup');
          // Whoever was on the way there means where it is now.
          if (place.point && was && samePlace(choice?.point ?? null, was))
            setChoice({ label: place.name, point: place.point });
        });
      }),
    removePlace: () =>
      void run(async () => {
        if (!place) return;
        const { kind, id } = place;
        await write('DELETE', `place/${kind}${id ? `?id=${encodeURIComponent(id)}` : ''}`);
        await saved(() => go('setup'));
      }),
    saveAutomatic: () =>
      void run(async () => {
        await write('PUT', 'automatic-home', { enabled: automatic });
        await saved(() => go('setup'));
      }),
    /** A pin from the map, for whichever place is being chosen. */
    pin: (point: Point) => {
      if (view === 'edit') setPlace(place && { ...place, point });
      else setChoice({ label: point.address, point });
    },
  };
}
export type DestinationState = ReturnType<typeof useDestination>;
