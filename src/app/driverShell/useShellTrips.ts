import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { announceAutoAcceptedTrip } from '../../device/driverAlerts';
import { useRing } from '../../driver/duty/useRing';
import { useTopLevel } from '../../ui/layers/useTopLevel';
import type { Tab } from '../../ui/page/TabBar';
import { useKeptPages } from './keptTrips';
import {
  type DrivenPage,
  type DrivenPages,
  type PastPage,
  pastPage,
  shownPage,
  withBegun,
  withHome,
  withLeft,
  withOpened,
} from './shellTrips';

/** Long enough to be heard from the back seat. */
const ringing = 8000;

type Props = {
  driver: string;
  tab: Tab;
  onTab: (tab: Tab) => void;
  /** The driver's running trip; undefined until that is known. */
  activeJob: string | null | undefined;
  /** The shared ride whose page lies behind those of trips. */
  shared: string | null;
};

/** Which pages of trips are open, and where leaving them leads. */
export function useShellTrips({ driver, tab, onTab, activeJob, shared }: Props) {
  const { pages, setPages, recalled } = useKeptPages(driver);
  // Until it is known whether one runs, a page that is left may be that of a running trip.
  const running = activeJob === undefined ? 'unknown' : (activeJob ?? shared);
  const driven = shownPage(pages, running);
  const [past, setPast] = useState<PastPage | null>(null);
  const [news, setNews] = useState<string | null>(null);
  // Nobody who calls for help has to talk against it.
  const helped = useTopLevel() === 'emergency';
  useRing(news !== null && !helped);
  useEffect(() => {
    if (news === null) return undefined;
    const timer = setTimeout(() => setNews(null), ringing);
    return () => clearTimeout(timer);
  }, [news]);
  const known = useRef(false);
  const acceptedByHand = useRef(new Set<string>());

  const follow = useEffectEvent((active: string | null | undefined) => {
    if (active === undefined) return;
    const atStart = !known.current;
    known.current = true;
    if (!active || pages.some(({ id }) => id === active)) return;
    const wanted = acceptedByHand.current.has(active);
    const reading = tab === past?.tab || (tab === 'home' && driven !== undefined);
    const waits = reading && !wanted;
    setPages((all) => withBegun(all, active, waits));
    if (!waits) onTab('home');
    if (atStart || wanted) return;
    // Nobody tapped anything, so nobody may be looking.
    setNews(active);
    announceAutoAcceptedTrip(active).catch(() => undefined);
  });
  useEffect(() => follow(recalled ? activeJob : undefined), [recalled, activeJob]);

  /** The driver goes on from the page that lies open on the home. */
  const passed = (all: DrivenPages) => (tab === 'home' && driven ? withLeft(all, driven.id, running) : all);

  /** A past trip that was left open on this tab would lie before the tab's own page. */
  const uncover = (which: Tab) => {
    if (past?.tab === which) setPast(null);
  };

  return {
    pages,
    /** The one that the home shows. */
    driven,
    past,
    uncover,
    openPast(id: string) {
      const page = pastPage(id, tab);
      setPast(page);
      onTab(page.tab);
    },
    /** The driver chose the running trip here. */
    openLive(id: string) {
      setPages((all) => withOpened(driven?.id === id ? all : passed(all), id, tab));
      onTab('home');
    },
    /** It comes forward from outside the app. */
    showLive(id: string) {
      setPages((all) => withOpened(all, id, 'home'));
      onTab('home');
    },
    /** The driver asked for this trip: that it begins is no news. */
    expect: (id: string) => void acceptedByHand.current.add(id),
    /** It is the driver's now. */
    begin(id: string) {
      setPages((all) => withBegun(all, id, false));
      onTab('home');
    },
    /** What a page tells of its own trip. */
    tell: (id: string, more: Pick<DrivenPage, 'cash' | 'receipt'>) =>
      setPages((all) => all.map((page) => (page.id === id ? { ...page, ...more } : page))),
    pass: () => setPages(passed),
    goHome: () => setPages((all) => withHome(all, running)),
    leave(id: string) {
      setPages((all) => withLeft(all, id, running));
      if (tab === 'home' && id === driven?.id) onTab(driven.from);
    },
    leavePast() {
      setPast(null);
      if (past) onTab(past.from);
    },
    /** Another page leads to this tab's own. */
    leadTo(to: Tab) {
      uncover(to);
      onTab(to);
    },
  };
}
export type ShellTrips = ReturnType<typeof useShellTrips>;
