import { useEffect, useEffectEvent } from 'react';

/**
 * Does on this page what somebody has asked for on another: they choose "Schedule a ride" under Activity, and the
 * planner opens its schedule. The wish is state above both pages, so it may come before this one is there. Pass `false`
 * while the page can't be seen. `fulfil` also has to take the wish back, or the next page to open would fulfil it
 * again.
 */
export function useWish<T>(wish: T | false | null | undefined, fulfil: (wish: T) => void) {
  const act = useEffectEvent(fulfil);
  useEffect(() => {
    if (wish) act(wish);
  }, [wish]);
}
