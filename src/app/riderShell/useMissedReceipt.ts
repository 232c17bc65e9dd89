import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { endedLately, type Job } from '../../core/records/trip';
import { isEndSeen, recallRunningRide, useRideInReach } from '../runningRide';
import { type RiderRidesSnapshot, takesTheRider } from './riderRides';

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
  const [recalled] = useState(() => recallRunningRide('rider', owner).catch(() => null));
  /** The rides whose end is still to be told. The next one may be searched for before the first is over. */
  const [awaited, setAwaited] = useState<readonly { id: string; followed: boolean }[]>([]);
  useEffect(() => {
    void recalled.then(
      (id) =>
        id &&
        setAwaited((now) => (now.some((ride) => ride.id === id) ? now : [...now, { id, followed: false }])),
    );
  }, [recalled]);
  const current = rides?.active.jobs.find(takesTheRider)?.id;
  if (current && !awaited.some(({ id }) => id === current)) {
    setAwaited([...awaited, { id: current, followed: true }]);
  }

  /** Sent away at the pickup, its driver may still be there. */
  const near = useRideInReach();
  // Once, or a page that can't be read without a connection could never be left.
  const told = useRef(new Set<string>());
  const tell = useEffectEvent((past: readonly Job[], rides: typeof awaited, near: string | null) => {
    const isNews = (trip: Job) =>
      trip.service_code !== 'SEND' &&
      (trip.id === near ||
        rides.some(({ id, followed }) => id === trip.id && (followed || endedLately(trip)))) &&
      !told.current.has(trip.id) &&
      !isEndSeen(trip.id);
    const over = past.find(isNews);
    if (!over) return;
    told.current.add(over.id);
    onFound(over.id);
  });
  const past = rides?.recent.jobs;
  useEffect(() => {
    if (past && free) tell(past, awaited, near);
  }, [past, free, awaited, near]);
}
