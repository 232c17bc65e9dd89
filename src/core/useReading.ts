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

    /**
     * Gives the answer; null when it failed, or came after a newer one was asked for. A quiet read leaves the state
     * until it ends, and `stateOf` tells apart why one failed.
     */
    async read(
      load: () => Promise<T>,
      { quiet = false, stateOf = (_: unknown): ReadState => 'error' } = {},
    ): Promise<T | null> {
      const still = newest.begin();
      if (!quiet) set({ ...get(), state: 'loading' });
      const answer = await load().then(
        (data) => ({ data }),
        (error: unknown) => ({ failure: stateOf(error) }),
      );
      if (!still()) return null;
      const read = 'data' in answer;
      set(read ? { ...answer, state: 'ready' } : { ...get(), state: answer.failure });
      return read ? answer.data : null;
    },

    /** Takes what came in another way, say as the answer to a change. A read that began earlier is dropped. */
    put(data: T, state: ReadState = 'ready') {
      newest.drop();
      set({ data, state });
    },
  };
}
