import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';
import type { Job } from '../core/records/trip';

const sharedTrip = createShared<Job | null>(null);

/** The shared ride that this rider waits for or is on, or that this driver drives, told as any other trip. */
export const useSharedTrip = () => useSyncExternalStore(sharedTrip.subscribe, sharedTrip.get);

/** No list of trips names a shared ride. While it goes on, its own page tells the others of it. */
export function useTellSharedTrip(trip: Job | null | undefined) {
  const tell = useEffectEvent(() => sharedTrip.set(trip ?? null));
  // biome-ignore lint/correctness/useExhaustiveDependencies: every answer brings a new record, mostly with the same news
  useEffect(() => tell(), [trip?.id, trip?.job_status]);
  useEffect(() => () => sharedTrip.set(null), []);
}
