import type { PollingState } from './usePolling';

/** A poll that never runs, for pictures of what shows one. */
export function fakePoll<T = never>(told: Partial<PollingState<T>> = {}): PollingState<T> {
  const state = { data: undefined, error: '', updatedAt: 0, loading: false, ...told };
  return {
    ...state,
    refresh: async () => state.data,
    peek: () => state,
    follow: () => () => undefined,
  };
}
