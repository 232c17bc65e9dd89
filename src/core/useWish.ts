import { useEffect, useEffectEvent } from 'react';

/**
 * Does what another page asks this one for, such as the schedule that somebody chooses under Activity. The other page
 * keeps the wish, so it may be there before this page is, or wait until it can be seen. Whoever fulfils a wish has it
 * taken back, or the next page to open would do it again.
 */
export function useWish<T>(wish: T | false | null | undefined, fulfil: (wish: T) => void) {
  const act = useEffectEvent(fulfil);
  useEffect(() => {
    if (wish) act(wish);
  }, [wish]);
}
