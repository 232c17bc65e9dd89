import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Job } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { isEndSeen, recallRunningRide } from '../runningRide';
import { type RiderRidesSnapshot, takesTheRider } from './riderRides';

/** Later, a receipt is nothing that anybody waits for: it is found under Activity. */
const news = 6 * 3_600_000;
const endedLately = ({ completed_at, ended_early_at }: Job) =>
  serviceNow() - Date.parse(completed_at || ended_early_at || '') < news;

type Props = {
  owner: string;
  rides: RiderRidesSnapshot | undefined;
  /** Nothing lies over the home, and no other ride runs. */
  free: boolean;
  onFound: (id: string) => void;
};

/**
 * A ride may end, or find no driver, while its page is closed: its rider reads in another one, or the phone has ended
 * the app. Then nobody has seen yet what it came to, and what is to be paid.
 */
export function useMissedReceipt({ owner, rides, free, onFound }: Props) {
  // Read at once: what is heard of the rider's trips is soon written in its place.
  const [recalled] = useState(() => recallRunningRide(owner).catch(() => null));
  const [last, setLast] = useState<{ id: string; followed: boolean } | null>(null);
  useEffect(() => {
    void recalled.then((id) => id && setLast((now) => now ?? { id, followed: false }));
  }, [recalled]);
  const current = rides?.active.jobs.find(takesTheRider)?.id;
  if (current && current !== last?.id) setLast({ id: current, followed: true });

  const over = current ? undefined : rides?.recent.jobs.find(({ id }) => id === last?.id);
  // Once, or a page that can't be read without a connection could never be left.
  const told = useRef('');
  const tell = useEffectEvent((trip: Job) => {
    if (told.current === trip.id || isEndSeen(trip.id)) return;
    told.current = trip.id;
    if (last?.followed || endedLately(trip)) onFound(trip.id);
  });
  useEffect(() => {
    if (over && free) tell(over);
  }, [over, free]);
}
