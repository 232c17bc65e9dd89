import { useEffect, useEffectEvent } from 'react';

/**
 * Does what somebody has asked for elsewhere: they choose "Schedule a ride" under Activity, and the planner opens its
 * schedule. The wish is state above the page, so it may come before the page is there, and is held back by `false` until
 * the page can be seen. `fulfil` also takes it back, or the next page to open would do it again.
 */
export function useWish<T>(wish: T | false | null | undefined, fulfil: (wish: T) => void) {
  const act = useEffectEvent(fulfil);
  useEffect(() => {
    if (wish) act(wish);
  }, [wish]);
}
