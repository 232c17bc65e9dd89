import { useLayoutEffect } from 'react';
import { createShared } from '../core/bus';
import { useHidden } from '../ui/Shown';

/** The ride of which the open page itself shows the car and the way to help. On all others, a bar has them. */
export const rideInSight = createShared<string | null>(null);

/** For a page that does so. Nothing has to be taken back: hidden or closed, it no longer counts. */
export function useRideInSight(id: string | null | undefined) {
  const hidden = useHidden();
  useLayoutEffect(() => {
    if (!id || hidden) return undefined;
    rideInSight.set(id);
    // Another page may show by now.
    return () => void (rideInSight.get() === id && rideInSight.set(null));
  }, [id, hidden]);
}
