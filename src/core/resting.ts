import { createContext, use, useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { createShared } from './bus';

/**
 * True on a page that waits, hidden, until it is shown again. It stays as it was and finishes what it is doing, but its
 * polls ask nothing, its camera is off, and what it opened above the screen hides with it.
 */
export const RestingContext = createContext(false);

/**
 * Calls as the page begins to rest, for it to forget what nobody may find there later: passwords, revealed numbers, and
 * steps that one more press would end.
 */
export function useRest(forget: () => void) {
  const resting = use(RestingContext);
  const begin = useEffectEvent(forget);
  useEffect(() => {
    if (resting) begin();
  }, [resting]);
}

/** How many pages wait for an answer that only they can show: does the rider's old password count, or the new one? */
const held = createShared(0);

/** Keeps a page open for as long as it waits for such an answer. */
export function useHoldOpen(waits: boolean) {
  useEffect(() => {
    if (!waits) return undefined;
    held.set(held.get() + 1);
    return () => held.set(held.get() - 1);
  }, [waits]);
}
/** Whether a page is held open so. What would close it, such as the bar that leads back to a ride, is disabled. */
export const useHeldOpen = () => useSyncExternalStore(held.subscribe, held.get) > 0;
