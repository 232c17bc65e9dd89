import type { Job } from '../../core/trip';
import type { Tab } from '../../ui/TabBar';

/** The open trip, and the tab on which it shows: a running one on the home, a past one in place of another page. */
export type OpenTrip = { id: string; tab: Tab };

export const liveTrip = (id: string): OpenTrip => ({ id, tab: 'home' });

/** A past trip takes the place of the page on which it was chosen; chosen on the home, it shows under Trips. */
export const pastTrip = (id: string, chosenOn: Tab): OpenTrip => ({
  id,
  tab: chosenOn === 'home' ? 'history' : chosenOn,
});

type Following = {
  /** The driver's running trip, if there is one. */
  active: string | null;
  /** The one that ran before; undefined when nothing was known yet. */
  before: string | null | undefined;
  open: OpenTrip | null;
  acceptedByHand: ReadonlySet<string>;
};

/** Whether a trip that has begun to run opens by itself, and whether the driver has to be told of it. */
export function followActiveTrip({ active, before, open, acceptedByHand }: Following) {
  if (!active || active === before || active === open?.id) return { opens: false, announced: false };
  const wanted = acceptedByHand.has(active);
  return { opens: !open || wanted, announced: before !== undefined && !wanted };
}

/** The trips as they are known after a further reading: its own come first, as they are now. */
export const withLatest = (latest: readonly Job[], known: readonly Job[]): Job[] => {
  const read = new Set(latest.map(({ id }) => id));
  return [...latest, ...known.filter(({ id }) => !read.has(id))];
};
