import { useEffect, useRef, useState } from 'react';
import { requestFor } from '../../core/act';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import type { Point } from '../../core/records/trip';
import { sendOrFind } from '../../core/sending/lostAnswer';
import { serviceNow } from '../../core/serviceTime';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { samePlace } from '../../maps/useAddressSearch';
import {
  type Arrival,
  arrivalOf,
  arrivalTime,
  type DestinationChoice,
  type DestinationSettings,
  destinationFailure,
  destinationSchema,
  draftOf,
  isSaved,
  type PlaceDraft,
  type PlaceKind,
} from './destination';

export const destinationTitle = 'Trips towards destination';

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
  // A driver who accepts a trip leaves the page, and hears elsewhere what came of a save.
  const { busy, error, run, setError } = useAction({ page: destinationTitle });
  const say = useOutcome(destinationTitle);
  const [view, setView] = useState<'setup' | 'automatic' | 'edit'>('setup');
  const [choice, setChoice] = useState<DestinationChoice | null>(null);
  const [arrival, setArrival] = useState<Arrival>(() => arrivalOf(null, 0));
  const [automatic, setAutomatic] = useState(false);
  const [place, setPlace] = useState<PlaceDraft | null>(null);
  /** The favourites when the place was opened. */
  const [known, setKnown] = useState<DestinationSettings['favourites']>([]);
  /** The page from which a place was opened. */
  const [before, setBefore] = useState<typeof view>('setup');
  const [owner] = useState(() => api.session?.user.id ?? '');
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
  /**
   * Saves a change. If the answer gets lost, the settings are read again, and `isDone` tells whether they hold it. A
   * driver's second try looks there first, too: the first one may have arrived.
   */
  const write = async (
    method: 'PUT' | 'DELETE',
    path: string,
    body: object | undefined,
    isDone: (now: DestinationSettings) => boolean,
  ) => {
    const find = async () => {
      const now = await poll.refresh();
      return now && isDone(now);
    };
    if (error && (await find())) return;
    // Somebody else may have signed in while the settings were read.
    const send = () => requestFor(api, owner, `/v1/driver/destination/${path}`, method, body);
    await sendOrFind<unknown>(send, find).catch((failure: unknown) => {
      const text = failure instanceof ApiError ? destinationFailure(failure.code) : undefined;
      throw text ? new Error(text) : failure;
    });
  };
  /** After a save. `then` leads on from this page, so it isn't called for a driver who has left it meanwhile. */
  const saved = async (then: () => void) => {
    say('Your changes are saved.');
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
      setKnown(settings.favourites);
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
        await write('PUT', 'active', { ...choice, arrive_by }, (now) => leadsTo(now, choice, arrive_by));
        await saved(onClose);
      }),
    savePlace: () =>
      void run(async () => {
        if (!place) return;
        const { kind, ...body } = place;
        const was = settings && draftOf(settings, kind, place.id).point;
        type Favourite = DestinationSettings['favourites'][number];
        const isIt = ({ id }: Favourite) =>
          body.id ? id === body.id : known.every((each) => each.id !== id);
        const isNamed = ({ name }: Favourite) => name === place.name.trim();
        const isThere = ({ point }: Favourite) => samePlace(point, place.point);
        // The press before may have saved the new favourite, and only its answer got lost. It isn't added twice.
        if (error && kind === 'favourite')
          body.id ??= (await poll.refresh())?.favourites.find(
            (each) => isIt(each) && (isNamed(each) || isThere(each)),
          )?.id;
        await write('PUT', `place/${kind}`, body, (now) =>
          kind === 'favourite'
            ? now.favourites.some((each) => isIt(each) && isNamed(each) && isThere(each))
            : samePlace(now[kind] ?? null, place.point),
        );
        await saved(() => {
          go('setup');
          // A driver who had chosen this place as destination now heads for its new address.
          if (place.point && was && samePlace(choice?.point ?? null, was))
            setChoice({ label: place.name, point: place.point });
        });
      }),
    removePlace: () =>
      void run(async () => {
        if (!place) return;
        const { kind, id } = place;
        const query = id ? `?id=${encodeURIComponent(id)}` : '';
        await write('DELETE', `place/${kind}${query}`, undefined, (now) => !isSaved(now, place));
        await saved(() => go('setup'));
      }),
    saveAutomatic: () =>
      void run(async () => {
        const isDone = (now: DestinationSettings) => now.automatic_home_enabled === automatic;
        await write('PUT', 'automatic-home', { enabled: automatic }, isDone);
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

const leadsTo = ({ active }: DestinationSettings, { label, point }: DestinationChoice, by: string | null) =>
  active?.label === label &&
  samePlace(active.point, point) &&
  Object.is(Date.parse(active.arrive_by ?? ''), Date.parse(by ?? ''));
