import { createContext, use, useEffect, useEffectEvent } from 'react';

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
