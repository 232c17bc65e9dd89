import { useSyncExternalStore } from 'react';
import { usePolling } from '../core/usePolling';
import { readActiveTrips, tripUnderWay } from './riderShell/riderRides';
import { useRideInReach } from './runningRide';
import type { Root } from './useRoot';

/**
 * A profile that has to be completed waits for a trip that is under way. The account is checked again only when the
 * page and the trips contradict each other: the home tells of these itself, and the set-up asks for nothing else.
 */
export function SetupWatch({ root: { api, state, verifyRole } }: { root: Root }) {
  const { verified, showingExistingTrips } = state;
  const underWay = useSyncExternalStore(tripUnderWay.subscribe, tripUnderWay.get);
  const waits = useRideInReach() !== null || underWay;
  usePolling(
    async () => {
      if (verified !== waits) await verifyRole();
      else if (!verified && !showingExistingTrips) await readActiveTrips(api);
      return null;
    },
    `${verified} ${waits}`,
    15_000,
  );
  return null;
}
