import { useState } from 'react';
import type { SharedJourney } from '../../trip/sharedJourney';
import type { ShareOffer } from './shareOffer';

type Props = {
  /** The offers that the driver could answer now. */
  live: readonly ShareOffer[];
  /** The journey that the driver is on, as far as the service told. */
  running: SharedJourney | null | undefined;
  refresh: () => Promise<unknown>;
};

/** Which shared offer the driver looks at, and the journey that came of one. */
export function useSharedRides({ live, running, refresh }: Props) {
  const [seen, setSeen] = useState<string | null>(null);
  const [open, setOpen] = useState(false);
  const [journey, setJourney] = useState<SharedJourney | null>(null);
  /** The journey whose fares are locked, or whose page was left. */
  const [over, setOver] = useState<string | null>(null);
  const free = !journey || journey.id === over;
  // Also a journey that ran before the app was opened, or whose acceptance was never answered. It stays until its fares
  // are locked and the driver has seen them.
  if (running && free && running.id !== over) setJourney(running);

  const close = () => setOpen(false);
  const [first] = live;
  return {
    offer: open ? live.find(({ id }) => id === seen) : undefined,
    /** The offer that the driver hasn't looked at yet. */
    unseen: first?.id === seen ? undefined : first?.id,
    view:
      first &&
      (() => {
        setSeen(first.id);
        setOpen(true);
      }),
    close,
    accepted(accepted: SharedJourney) {
      close();
      setJourney(accepted);
      void refresh();
    },
    declined() {
      close();
      void refresh();
    },
    journey,
    /** No journey keeps the driver from the next one: its riders can't book before their fares are locked. */
    free,
    end: setOver,
    leave() {
      setOver(journey?.id ?? null);
      setJourney(null);
      void refresh();
    },
  };
}
