import type { Job } from '../../core/records/trip';
import type { TripReceipt } from '../../trip/tripRecords';
import type { Tab } from '../../ui/page/TabBar';

/**
 * A trip's page on the driver's home. It opens as the trip begins, and closes once the driver has read how it ended, even
 * if the next trip runs by then: the page may say what the last rider has to pay in cash.
 */
export type DrivenPage = {
  id: string;
  /** The tab to which leaving the page leads. */
  from: Tab;
  /** The driver left the page while this trip ran, its own or the next one. The page is back once that trip is over. */
  aside: string | null;
  /** What the driver has to collect in cash, in cents. Missing until the trip is over: there may be something. */
  cash?: number;
  /** What a parcel has brought, shown in place of the trip once it is delivered. */
  receipt?: TripReceipt;
};

/** The driver sees the first one; leaving it leads to the next. */
export type DrivenPages = readonly DrivenPage[];

export const pageOf = (id: string): DrivenPage => ({ id, from: 'home', aside: null });

/** The page that the driver sees on the home: the first one that they haven't left for the trip that runs. */
export const shownPage = (pages: DrivenPages, running: string | null) =>
  pages.find(({ aside }) => aside === null || aside !== running);

/**
 * A trip has begun. Its page comes last: the driver first sees what there may be to collect from the rider before. Pages
 * with nothing to collect make way for it, unless the driver is `reading` one.
 */
export const withBegun = (pages: DrivenPages, id: string, { reading = false } = {}): DrivenPages =>
  pages.some((page) => page.id === id)
    ? pages
    : [...(reading ? pages : pages.filter(({ cash }) => cash !== 0)), pageOf(id)];

/** The driver asks for this trip: its page comes first. */
export const withOpened = (pages: DrivenPages, id: string, from: Tab): DrivenPages => [
  { ...(pages.find((page) => page.id === id) ?? pageOf(id)), from, aside: null },
  ...pages.filter((page) => page.id !== id),
];

/** The driver leaves this page. If a trip runs, and the page hasn't said yet how its own ended, it is back after that. */
export const withLeft = (pages: DrivenPages, id: string, running: string | null): DrivenPages =>
  pages.flatMap((page) => {
    if (page.id !== id) return [page];
    return running !== null && page.cash === undefined ? [{ ...page, aside: running }] : [];
  });

/** The driver asks for the home itself, and sees it unless there may be cash to collect from a trip that is over. */
export const withHome = (pages: DrivenPages, running: string | null): DrivenPages =>
  pages
    .filter(({ cash }) => cash !== 0)
    .map((page) => (page.id === running ? { ...page, aside: running } : page));

/** A past trip that the driver reads on this `tab`, in place of the tab's own page. */
export type PastPage = { id: string; tab: Tab; from: Tab };

/** It takes the place of the page on which it was chosen; chosen on the home, it shows under Trips. */
export const pastPage = (id: string, from: Tab): PastPage => ({
  id,
  tab: from === 'home' ? 'history' : from,
  from,
});

/** The list after its newest trips were read again: these come first, and replace what was known of them. */
export const withLatest = (latest: readonly Job[], known: readonly Job[]): Job[] => {
  const read = new Set(latest.map(({ id }) => id));
  return [...latest, ...known.filter(({ id }) => !read.has(id))];
};
