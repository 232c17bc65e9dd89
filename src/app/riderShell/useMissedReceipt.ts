import { useEffect, useEffectEvent, useState } from 'react';
import type { Job } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { recallRunningRide } from '../runningRide';
import type { RiderRidesSnapshot } from './riderRides';

/** Later, a receipt is nothing that anybody waits for: it is found under Activity. */
const news = 6 * 3_600_000;
const endedLately = ({ completed_at, ended_early_at }: Job) =>
  serviceNow() - Date.parse(completed_at || ended_early_at || '') < news;

/**
 * Phones end the app while its rider is on the way. When the ride was over before they came back, nobody has seen its
 * receipt yet.
 */
export function useMissedReceipt(
  owner: string,
  rides: RiderRidesSnapshot | undefined,
  onFound: (id: string) => void,
) {
  // Read at once: what is heard of the rider's trips is soon written in its place.
  const [recalled] = useState(() => recallRunningRide(owner).catch(() => null));
  const look = useEffectEvent((ran: string | null) => {
    const trip = rides?.recent.jobs.find(({ id }) => id === ran);
    if (trip && endedLately(trip)) onFound(trip.id);
  });
  const known = rides?.recentLoaded === true;
  useEffect(() => {
    if (known) void recalled.then(look);
  }, [known, recalled]);
}
