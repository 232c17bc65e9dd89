import { useLayoutEffect, useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';
import { useMenuOpen, useTopLevel } from '../ui/layers/useTopLevel';
import { useHidden } from '../ui/Shown';

/** The ride of which the open page itself shows the car and the way to help. On all others, a bar has them. */
const rideInSight = createShared<string | null>(null);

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

/** Whether a bar has to show the car of this ride and the way to help, since the page on top doesn't. */
export function useOutOfSight(ride: string | null): ride is string {
  const seen = useSyncExternalStore(rideInSight.subscribe, rideInSight.get);
  const covered = useMenuOpen();
  // Whoever calls for help needs neither, and all the room.
  const helped = useTopLevel() === 'emergency';
  return ride !== null && !helped && (covered || seen !== ride);
}
