import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import { sendOrFind } from '../../core/sending/lostAnswer';
import { changedElsewhere, refill } from '../../core/sending/refill';
import { useAction } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import { useAsk } from '../../ui/layers/useAsk';
import {
  type DriverPreferences,
  fromData,
  isEdited,
  isOn,
  type PreferenceChoices,
  type PreferenceVehicle,
  readDocuments,
  readPreferences,
  type VehicleDocumentEntry,
} from './preferences';

const path = '/v1/driver/preferences/v2';
export const preferencesTitle = 'Driver Preferences';
export const preferencesSaved = 'Preferences saved.';

type View = 'preferences' | 'vehicle' | 'automatic' | 'documents';

/** How a driver wants trips: as the backend keeps it, and as the driver has changed it here. */
export function usePreferences(api: ApiClient, onClose: () => void) {
  const ask = useAsk();
  const loading = useAction();
  // A driver who accepts a trip leaves the page, and hears elsewhere what came of a save.
  const action = useAction({ page: preferencesTitle });
  const say = useOutcome(preferencesTitle);
  const newest = useNewest();
  const [data, setData] = useState<DriverPreferences | null>(null);
  const [choices, setChoices] = useState<PreferenceChoices | null>(null);
  const [view, setView] = useState<View>('preferences');
  const [marked, setMarked] = useState<string>();
  const [documents, setDocuments] = useState<{ of: PreferenceVehicle; list: VehicleDocumentEntry[] } | null>(
    null,
  );
  const [saved, setSaved] = useState(false);
  const { busy } = action;

  const read = (failure = 'Could not load your preferences. Check your connection and try again.') =>
    api.request(path).then(readPreferences).catch(saying(failure));
  const take = (now: DriverPreferences) => {
    setData(now);
    setChoices(fromData(now));
    setMarked(now.vehicle_id ?? undefined);
  };
  const load = () => {
    action.setError('');
    return loading.run(async () => take(await read()));
  };
  const opened = useEffectEvent(() => void load());
  useEffect(() => opened(), []);

  const open = (next: View) => {
    newest.drop();
    action.setError('');
    setView(next);
  };
  /** After a lost answer, `find` gives the record if it holds what was sent. */
  const write = async (
    to: string,
    body: object,
    find: () => Promise<DriverPreferences | null>,
    failure: string,
  ) => {
    const send = () => api.request(to, 'PUT', body).then(readPreferences);
    take(await sendOrFind(send, find).catch(saying(failure)));
    setSaved(true);
    say(preferencesSaved);
    setView('preferences');
  };

  const edited = data !== null && choices !== null && isEdited(data, choices);
  /** Asks whether unsaved changes may be discarded, if there are any. */
  const mayDiscard = async (text: string) =>
    !edited ||
    (await ask({
      title: 'Unsaved preferences',
      text,
      answers: [
        { id: 'keep', title: 'Keep Editing' },
        { id: 'discard', title: 'Discard Changes', danger: true },
      ],
    })) === 'discard';

  const chosen = data?.vehicles.find(({ id }) => id === marked);
  return {
    api,
    data,
    choices,
    view,
    chosen,
    documents,
    busy,
    loading: loading.busy,
    error: action.error || loading.error,
    saved,
    load: () => void load(),
    open,
    change: (changes: PreferenceChoices) => {
      action.setError('');
      setSaved(false);
      setChoices(changes);
    },
    mark: (id: string) => {
      action.setError('');
      setMarked(id);
    },

    save: () =>
      void action.run(async () => {
        if (!data?.vehicle_id || !choices) return;
        setSaved(false);
        if (!data.tiers.some((tier) => isOn(choices, tier)))
          throw new Error('Enable at least one category to receive trips.');
        const failure = 'Couldn’t save your preferences. Try again.';
        const now = await read(failure);
        const next = refill(choices, fromData(data), fromData(now));
        // The driver may have changed vehicles on another phone: these choices were meant for the old one.
        if (now.vehicle_id !== data.vehicle_id || isEdited(next, choices)) {
          take(now);
          setChoices(next);
          throw new Error(changedElsewhere);
        }
        const body = { vehicle_id: data.vehicle_id, ...choices };
        const find = async () => {
          const now = await read().catch(() => null);
          return now?.vehicle_id === body.vehicle_id && !isEdited(now, choices) ? now : null;
        };
        await write(path, body, find, failure);
      }),

    driveChosen: async () => {
      if (!data || !chosen?.selectable) return;
      if (chosen.id === data.vehicle_id) return open('preferences');
      if (data.can_change_vehicle === false)
        return action.setError('Go offline before changing your vehicle.');
      if (!(await mayDiscard('Changing your vehicle will discard unsaved edits.'))) return;
      await action.run(async () => {
        setSaved(false);
        const find = async () => {
          const now = await read().catch((unread) => {
            // Nobody knows which vehicle riders are told to look for.
            setData(null);
            setView('preferences');
            throw unread;
          });
          return now.vehicle_id === chosen.id ? now : null;
        };
        await write(
          `${path}/vehicle`,
          { vehicle_id: chosen.id },
          find,
          'Couldn’t change your vehicle. Check that you’re offline and try again.',
        );
      });
    },

    showDocuments: async (of: PreferenceVehicle) => {
      setDocuments({ of, list: [] });
      open('documents');
      const still = newest.begin();
      const path = `/v1/driver/vehicles/${encodeURIComponent(of.id)}/documents`;
      const list = await api.request(path).then(readDocuments, () => null);
      if (!still()) return;
      if (list) setDocuments({ of, list });
      else action.setError('Could not load vehicle documents. Try again from your account.');
    },

    back: async () => {
      if (busy) return;
      if (view !== 'preferences') return open(view === 'documents' ? 'vehicle' : 'preferences');
      if (await mayDiscard('Discard your unsaved changes?')) onClose();
    },
    /** Leaves the page for another one. What is being saved can't be discarded any more. */
    leave: async (go: () => void) => {
      if (busy || !(await mayDiscard('Discard your unsaved changes?'))) return;
      onClose();
      go();
    },
  };
}
export type PreferencesState = ReturnType<typeof usePreferences>;

/** Whatever the backend refuses, the driver reads `text`. */
const saying = (text: string) => (failure: unknown) => {
  throw failure instanceof ApiError ? new Error(text) : failure;
};
