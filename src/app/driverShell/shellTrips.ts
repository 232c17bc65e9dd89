import type { Job } from '../../core/records/trip';
import type { TripReceipt } from '../../trip/tripRecords';
import type { Tab } from '../../ui/page/TabBar';

// Which trip runs is for the backend to say. These are pages, which the driver opens and leaves: each of them may show
// a trip that is over while another one runs.

/** The home's page of the trip that is driven, or that was until a moment ago. */
export type DrivenPage = {
  id: string;
  /** Where leaving it leads. */
  from: Tab;
  /** What the driver still has to collect in cash, in cents; 0 for nothing. The page stays for it. */
  cash: number;
  /** Of a parcel that was just delivered; it takes the place of the trip's own page. */
  receipt?: TripReceipt;
};

export const pageOf = (id: string): DrivenPage => ({ id, from: 'home', cash: 0 });

/** Whether somebody called this trip off. A driver who looked elsewhere then finds its page, which says what became of it. */
export const wasCalledOff = (id: string, over: readonly Pick<Job, 'id' | 'job_status'>[] = []) =>
  over.some((trip) => trip.id === id && trip.job_status === 'CANCELLED');

/** A past trip, in place of another tab's page. */
export type PastPage = { id: string; tab: Tab; from: Tab };

/** It takes the place of the page on which it was chosen; chosen on the home, it shows under Trips. */
export const pastPage = (id: string, from: Tab): PastPage => ({
  id,
  tab: from === 'home' ? 'history' : from,
  from,
});

type Following = {
  /** The driver's running trip, if there is one. */
  active: string | null;
  /** The one that ran before; undefined when nothing was known yet. */
  before: string | null | undefined;
  driven: DrivenPage | null;
  /** A page of a trip lies before the driver. */
  reading: boolean;
  acceptedByHand: ReadonlySet<string>;
};

/** Whether a trip that has begun to run opens by itself, and whether the driver has to be told of it. */
export function followActiveTrip({ active, before, driven, reading, acceptedByHand }: Following) {
  if (!active || active === before || active === driven?.id) return { opens: false, announced: false };
  const wanted = acceptedByHand.has(active);
  return { opens: !driven?.cash && (wanted || !reading), announced: before !== undefined && !wanted };
}

/** The trips as they are known after a further reading: its own come first, as they are now. */
export const withLatest = (latest: readonly Job[], known: readonly Job[]): Job[] => {
  const read = new Set(latest.map(({ id }) => id));
  return [...latest, ...known.filter(({ id }) => !read.has(id))];
};
