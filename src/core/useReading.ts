import { useEffect, useState, useSyncExternalStore } from 'react';
import { createShared } from './bus';
import { createNewest } from './useNewest';

export type ReadState = 'loading' | 'ready' | 'error' | 'unavailable';

/**
 * What a page reads when it opens and when it is told to. The last good answer stays while the next one is on its way,
 * and when that fails.
 */
export function useReading<T>(first: T, state: ReadState) {
  const [reading] = useState(() => createReading(first, state));
  useEffect(() => reading.close, [reading]);
  const now = useSyncExternalStore(reading.subscribe, reading.get);
  const { get, read, put } = reading;
  return { ...now, get, read, put };
}

export function createReading<T>(first: T, state: ReadState) {
  const { get, set, subscribe } = createShared({ data: first, state });
  const newest = createNewest();
  return {
    get,
    subscribe,
    close: newest.drop,

    /** Gives the answer; null when it failed, or came after a newer one was asked for. */
    async read(load: () => Promise<T>): Promise<T | null> {
      const still = newest.begin();
      set({ ...get(), state: 'loading' });
      const answer = await load().then(
        (data) => ({ data }),
        () => null,
      );
      if (!still()) return null;
      set(answer ? { ...answer, state: 'ready' } : { ...get(), state: 'error' });
      return answer?.data ?? null;
    },

    /** Takes what was learned in another way. A read that began before may know less, and is dropped. */
    put(data: T, state: ReadState = 'ready') {
      newest.drop();
      set({ data, state });
    },
  };
}
