import { useSyncExternalStore } from 'react';
import { runningRide } from '../rider/booking/runningRide';
import { EmergencyButton } from '../rider/journey/EmergencyButton';
import { SosButton } from '../trip/driverTripKit';
import { safetyRide } from '../trip/safetyRide';
import type { Root } from './useRoot';

/** The emergency button of the page that can't be seen: a driver's always, a rider's while a ride runs. */
export function EmergencyHelp({ root: { role, state, change } }: { root: Root }) {
  const ride = useSyncExternalStore(runningRide.subscribe, runningRide.get);
  if (!state.session || (role === 'rider' && !ride)) return null;
  return role === 'driver' ? (
    <SosButton onPress={() => change({ emergencyVisible: true })} />
  ) : (
    <EmergencyButton onPress={() => safetyRide.set(ride)} />
  );
}
