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
  /** Its driver looks elsewhere for as long as it runs. */
  aside: boolean;
  /** What there is to collect in cash now that it is over, in cents. Until that is known, there may be something. */
  cash?: number;
  /** Of a parcel that was just delivered; it takes the place of the trip's own page. */
  receipt?: TripReceipt;
};

/** The one in front comes first. */
export type DrivenPages = readonly DrivenPage[];

export const pageOf = (id: string): DrivenPage => ({ id, from: 'home', aside: false });

/** The page that the home shows; `active` is the trip that runs. */
export const shownPage = (pages: DrivenPages, active: string | null) =>
  pages.find(({ id, aside }) => !aside || id !== active);

/** A trip has begun. It opens if it may, and if no cash of an earlier one comes first. */
export function withBegun(pages: DrivenPages, id: string, opens: boolean): DrivenPages {
  if (pages.some((page) => page.id === id)) return pages;
  const waits = !opens || pages.some(({ cash }) => cash !== 0);
  return waits ? [...pages, { ...pageOf(id), aside: true }] : [pageOf(id)];
}

/** Its driver wants to see this one now. */
export const withOpened = (pages: DrivenPages, id: string, from: Tab): DrivenPages => [
  { ...(pages.find((page) => page.id === id) ?? pageOf(id)), from, aside: false },
  ...pages.filter((page) => page.id !== id),
];

/** Its driver leaves this one. While the trip runs its page only waits, and is back once there is an end to be seen. */
export const withLeft = (pages: DrivenPages, id: string, active: string | null): DrivenPages =>
  pages.flatMap((page) => {
    if (page.id !== id) return [page];
    // The page hears first that its trip is over.
    return id === active && page.cash === undefined ? [{ ...page, aside: true }] : [];
  });

/** Its driver wants the home itself: only what there may be to collect stays before it. */
export const withHome = (pages: DrivenPages): DrivenPages =>
  pages.filter(({ cash }) => cash !== 0).map((page) => ({ ...page, aside: true }));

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
