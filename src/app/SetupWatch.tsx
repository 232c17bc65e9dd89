import { useSyncExternalStore } from 'react';
import { usePolling } from '../core/usePolling';
import { readActiveTrips, tripUnderWay } from './riderShell/riderRides';
import { useRideInReach } from './runningRide';
import type { Root } from './useRoot';

/**
 * A rider whose profile is incomplete has to complete it, but not during a trip. If one begins while they are on the
 * set-up, or ends while they are on the home, a new check of the account takes them to the other. The home asks for the
 * trips itself; on the set-up, that is done here.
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
