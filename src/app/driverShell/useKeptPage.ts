import { useEffect, useEffectEvent, useState } from 'react';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import type { Job } from '../../core/records/trip';

type Props = {
  owner: string;
  /** The trip whose page is open. */
  open: string | null;
  /** A trip runs, and opens by itself. */
  running: boolean;
  /** The latest trips that are over; absent until they are known. */
  over: readonly Pick<Job, 'id'>[] | undefined;
  onFound: (id: string) => void;
};

/**
 * Phones end the app while its driver follows the way in another one. When the ride was over before they came back, its
 * page is there again: it says what became of it, and what to collect in cash.
 */
export function useKeptPage({ owner, open, running, over, onFound }: Props) {
  const place = `vuro.driver.trip-page.${owner}`;
  const [read, setRead] = useState(false);
  const known = over !== undefined;
  const recall = useEffectEvent((id: string | null) => {
    setRead(true);
    if (id && !open && !running && over?.some((trip) => trip.id === id)) onFound(id);
  });
  useEffect(() => {
    if (known) readLocalValue(place).then(recall, () => recall(null));
  }, [known, place]);
  useEffect(() => {
    if (read) writeLocalValue(place, open).catch(() => undefined);
  }, [read, place, open]);
}
