import { EmergencyButton } from '../trip/EmergencyButton';
import { safetyRide } from '../trip/safetyRide';
import { SosButton } from '../ui/kits/driverTripKit';
import { useRideInReach } from './runningRide';
import type { Root } from './useRoot';

/**
 * The emergency button for what stands in for a page or over it, such as the notice that there is no connection. A
 * driver always has it, a rider while a ride runs.
 */
export function EmergencyHelp({ root: { role, state, change } }: { root: Root }) {
  const ride = useRideInReach();
  if (!ride && !(role === 'driver' && state.session)) return null;
  return role === 'driver' ? (
    <SosButton onPress={() => change({ emergencyVisible: true })} />
  ) : (
    <EmergencyButton onPress={() => safetyRide.set(ride)} />
  );
}
