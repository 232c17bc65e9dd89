import { useEffect, useSyncExternalStore } from 'react';
import { safetyRide } from '../trip/safetyRide';
import { TripSafety } from '../trip/TripSafety';
import { recallRunningRide, runningRide } from './runningRide';

const close = () => safetyRide.set(null);

/** A rider's way to help, for as long as the rider wants it; it knows of a ride that ran before the app started. */
export function RideSafety({ userId }: { userId: string | undefined }) {
  const ride = useSyncExternalStore(safetyRide.subscribe, safetyRide.get);
  useEffect(() => close, []);

  useEffect(() => {
    if (!userId) return undefined;
    let current = true;
    const keep = (id: string | null) => {
      if (current && id && !runningRide.get()) runningRide.set(id);
    };
    recallRunningRide(userId).then(keep, () => undefined);
    return () => {
      current = false;
      runningRide.set(null);
    };
  }, [userId]);
  return ride ? <TripSafety job={{ id: ride }} onClose={close} /> : null;
}
