import type { Job } from '../../core/records/trip';
import type { TripReceipt } from '../../trip/tripRecords';
import type { Tab } from '../../ui/page/TabBar';

/**
 * The home's page of a trip that this phone knew as running. There is one from when the trip begins until its driver
 * leaves what became of it, whatever else runs by then: it may say what to collect in cash.
 */
export type DrivenPage = {
  id: string;
  /** Where leaving it leads. */
  from: Tab;
  /** The trip, perhaps this one, for as long as which its driver looks elsewhere. */
  aside: string | null;
  /** What there is to collect in cash now that it is over, in cents. Until that is known, there may be something. */
  cash?: number;
  /** Of a parcel that was just delivered; it takes the place of the trip's own page. */
  receipt?: TripReceipt;
};

/** The one in front comes first, and leaving it leads to the next. */
export type DrivenPages = readonly DrivenPage[];

export const pageOf = (id: string): DrivenPage => ({ id, from: 'home', aside: null });

/** The page that the home shows while this trip runs, if any does. */
export const shownPage = (pages: DrivenPages, running: string | null) =>
  pages.find(({ aside }) => aside === null || aside !== running);

/** A trip has begun. It waits behind what there may be to collect, and behind what its driver is reading. */
export const withBegun = (pages: DrivenPages, id: string, reading: boolean): DrivenPages =>
  pages.some((page) => page.id === id)
    ? pages
    : [...(reading ? pages : pages.filter(({ cash }) => cash !== 0)), pageOf(id)];

/** Its driver wants to see this one now. */
export const withOpened = (pages: DrivenPages, id: string, from: Tab): DrivenPages => [
  { ...(pages.find((page) => page.id === id) ?? pageOf(id)), from, aside: null },
  ...pages.filter((page) => page.id !== id),
];

/** Its driver leaves this one. What doesn't say yet how its trip ended is back once no trip keeps its driver from it. */
export const withLeft = (pages: DrivenPages, id: string, running: string | null): DrivenPages =>
  pages.flatMap((page) => {
    if (page.id !== id) return [page];
    return running !== null && page.cash === undefined ? [{ ...page, aside: running }] : [];
  });

/** Its driver wants the home itself: only what there may be to collect stays before it. */
export const withHome = (pages: DrivenPages, running: string | null): DrivenPages =>
  pages
    .filter(({ cash }) => cash !== 0)
    .map((page) => (page.id === running ? { ...page, aside: running } : page));

/** A past trip, in place of another tab's page. */
export type PastPage = { id: string; tab: Tab; from: Tab };

/** It takes the place of the page on which it was chosen; chosen on the home, it shows under Trips. */
export const pastPage = (id: string, from: Tab): PastPage => ({
  id,
  tab: from === 'home' ? 'history' : from,
  from,
});

/** The trips as they are known after a further reading: its own come first, as they are now. */
export const withLatest = (latest: readonly Job[], known: readonly Job[]): Job[] => {
  const read = new Set(latest.map(({ id }) => id));
  return [...latest, ...known.filter(({ id }) => !read.has(id))];
};
