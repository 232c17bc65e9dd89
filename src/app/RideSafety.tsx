import { useEffect, useSyncExternalStore } from 'react';
import { safetyRide } from '../trip/safetyRide';
import { TripSafety } from '../trip/TripSafety';

const close = () => safetyRide.set(null);

/** A rider's way to help, for as long as the rider wants it. */
export function RideSafety() {
  const ride = useSyncExternalStore(safetyRide.subscribe, safetyRide.get);
  useEffect(() => close, []);
  return ride ? <TripSafety job={{ id: ride }} onClose={close} /> : null;
}
