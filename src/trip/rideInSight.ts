import { useLayoutEffect, useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';
import { useMenuOpen, useTopLevel } from '../ui/layers/useTopLevel';
import { useHidden } from '../ui/Shown';

/** The ride whose car and emergency button the open page shows itself. On every other page, a bar shows them. */
const rideInSight = createShared<string | null>(null);

/** For a page that shows both. Once it is hidden or closed, the bar comes back by itself. */
export function useRideInSight(id: string | null | undefined) {
  const hidden = useHidden();
  useLayoutEffect(() => {
    if (!id || hidden) return undefined;
    rideInSight.set(id);
    // Another page may show by now.
    return () => void (rideInSight.get() === id && rideInSight.set(null));
  }, [id, hidden]);
}

/**
 * Whether a bar has to show the car of this ride and the way to help, since the page on top doesn't. The menu may lie over
 * the ride's own page, and so may what else has it `covered`.
 */
export function useOutOfSight(ride: string | null, { covered = false } = {}): ride is string {
  const seen = useSyncExternalStore(rideInSight.subscribe, rideInSight.get);
  const menuOpen = useMenuOpen();
  // Somebody who is calling for help needs all the room, and no bar.
  const helped = useTopLevel() === 'emergency';
  return ride !== null && !helped && (covered || menuOpen || seen !== ride);
}
