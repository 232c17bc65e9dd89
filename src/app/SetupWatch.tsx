import { usePolling } from '../core/usePolling';
import { useRideInReach } from './runningRide';
import type { Root } from './useRoot';

/** A profile that has to be completed waits for a trip that is under way. So the check is made again as trips begin and end. */
export function SetupWatch({ root: { verifyRole } }: { root: Root }) {
  usePolling(verifyRole, `${useRideInReach()}`, 15_000);
  return null;
}
