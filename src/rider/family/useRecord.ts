import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { hasStatus } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { serviceNow } from '../../core/serviceTime';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import type { ReadState } from '../../core/useReading';

type Options = {
  /** Nothing is read while this is false. */
  enabled?: boolean;
  /** With these statuses the service says that there is nothing to be had. */
  unavailable?: readonly number[];
};

/**
 * A record about somebody's money or trips. It is read when they look at it, and off the screen while it is read anew
 * or the app is away. Another key is another record.
 */
export function useRecord<T>(key: string, load: () => Promise<T>, options: Options = {}) {
  const { enabled = true, unavailable = [403, 404, 503] } = options;
  const newest = useNewest();
  const [{ get, set: hold, subscribe }] = useState(() =>
    createShared<{ key: string } & Held<T>>({ key, ...nothing }),
  );
  const held = useSyncExternalStore(subscribe, get);

  async function refresh() {
    const still = newest.begin();
    hold({ key, ...nothing });
    if (!enabled || AppState.currentState !== 'active') return;
    const read = await load().then(
      (data): Held<T> => ({ data, state: 'ready', updatedAt: serviceNow() }),
      (error): Held<T> => {
        const isGone = unavailable.some((status) => hasStatus(error, status));
        return { ...nothing, state: isGone ? 'unavailable' : 'error' };
      },
    );
    if (still()) hold({ key, ...read });
  }
  function hide() {
    newest.drop();
    hold({ key, ...nothing });
  }

  const ask = useEffectEvent(() => void refresh());
  // biome-ignore lint/correctness/useExhaustiveDependencies: another record is read anew
  useEffect(() => ask(), [key, enabled]);
  useForeground(() => void refresh(), hide);
  // With another key the old record goes at once, and not only when the new one has been read.
  const { data, state, updatedAt }: Held<T> = held.key === key && enabled ? held : nothing;
  return { data, state, updatedAt, refresh };
}

type Held<T> = { data: T | null; state: ReadState; updatedAt: number };
const nothing = { data: null, state: 'loading', updatedAt: 0 } as const;
