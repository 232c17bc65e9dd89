import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { endedLately, type Job, wasCalledOff } from '../../core/records/trip';
import { recallRunningRide } from '../keptRide';
import { isEndSeen } from '../runningRide';
import { isUnderWay, type RiderRidesSnapshot } from './riderRides';

type Props = {
  owner: string;
  rides: RiderRidesSnapshot | undefined;
  /** Nothing lies over the home, and the rider sits in no other car. */
  free: boolean;
  /** The trip whose page is open. */
  open: string | undefined;
  onFound: (id: string) => void;
};

/** Where the phone keeps the ids of all trips under way, each until its rider has read how it ended. */
const place = (owner: string) => `vuro.rider.unread.${owner}`;

/**
 * A ride may end, or find no driver, while its page is closed: its rider reads in another one, or the phone has ended
 * the app. Then nobody has seen yet what it came to, and what is to be paid.
 */
export function useMissedReceipt({ owner, rides, free, open, onFound }: Props) {
  // Read before anything else: the home soon writes in the same places what it hears of the rider's trips now.
  const [recalled] = useState(() =>
    Promise.all([recallRunningRide('rider', owner), readLocalValue(place(owner))]).catch(() => []),
  );
  /**
   * The rides whose end is still to be told: those that ran as the app ended, and those `followed` since it opened. There
   * may be two, as the next one is looked for before the first is over.
   */
  const [awaited, setAwaited] = useState<readonly { id: string; followed: boolean }[]>([]);
  useEffect(() => {
    void recalled.then((ids) => {
      const unseen = ids.flatMap((saved) => saved?.split(' ') ?? []).map((id) => ({ id, followed: false }));
      setAwaited((now) => [...now, ...unseen]);
    });
  }, [recalled]);
  const running = rides?.active.jobs.filter(isUnderWay) ?? [];
  const begun = running.filter((trip) => awaited.every(({ id }) => id !== trip.id));
  if (begun.length > 0) setAwaited([...awaited, ...begun.map(({ id }) => ({ id, followed: true }))]);

  // Each opens by itself only once. Without a connection its page can't say how the ride ended, and would open again
  // whenever the rider closes it.
  const told = useRef(new Set<string>());
  // A parcel that arrives is no news to who sent it, but one that came to nothing is: support may have ended it.
  const isAwaited = (trip: Job) =>
    (trip.service_code !== 'SEND' || wasCalledOff(trip)) &&
    awaited.some(({ id, followed }) => id === trip.id && (followed || endedLately(trip)));
  /** The rides whose rider has read how they ended, and has left that page. */
  const read = useRef(new Set<string>());
  const follow = useEffectEvent((past: readonly Job[]) => {
    const ended = past.filter(isAwaited);
    for (const { id } of ended) if (id !== open && isEndSeen(id)) read.current.add(id);
    const unread = ended.filter(({ id }) => !read.current.has(id));
    // A ride that still looks for its driver may find none while the app is closed.
    const kept = [...unread, ...running].map(({ id }) => id).join(' ');
    writeLocalValue(place(owner), kept || null).catch(() => undefined);
    const isNews = (trip: Job) => isAwaited(trip) && !told.current.has(trip.id) && !isEndSeen(trip.id);
    const over = free && past.find(isNews);
    if (!over) return;
    told.current.add(over.id);
    onFound(over.id);
  });
  const past = rides?.recent.jobs;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these may bring news
  useEffect(() => {
    if (past) follow(past);
  }, [past, free, open, awaited]);
}
