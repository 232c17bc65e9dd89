import { useSyncExternalStore } from 'react';
import { createShared } from '../bus';

/**
 * What someone typed and chose on a page that closes and opens again. The screen from which the page opens keeps it, so
 * that all is still there at the next visit. It is gone when the app ends.
 */
export function createKeptDraft<D extends object>(first: D) {
  const { get, set, subscribe } = createShared(first);
  return { get, subscribe, change: (next: Partial<D>) => set({ ...get(), ...next }) };
}
export type KeptDraft<D extends object> = ReturnType<typeof createKeptDraft<D>>;

export const useKeptDraft = <D extends object>({ subscribe, get }: KeptDraft<D>) =>
  useSyncExternalStore(subscribe, get);
