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

/** How long the phone rings for a trip that was accepted automatically, in milliseconds. */
const ringing = 8000;

type Props = {
  driver: string;
  tab: Tab;
  onTab: (tab: Tab) => void;
  /** The driver's running trip; undefined until that is known. */
  activeJob: string | null | undefined;
  /** The shared ride that the driver is on. Its own page shows when none of these does. */
  shared: string | null;
};

/** Which pages of trips are open, and where leaving them leads. */
export function useShellTrips({ driver, tab, onTab, activeJob, shared }: Props) {
  const { pages, setPages, recalled } = useKeptPages(driver);
  // Just after the start, the phone remembers a trip's page and can't tell yet whether the trip still runs. A driver who
  // leaves the page then finds it again with the answer.
  const running = activeJob === undefined ? 'unknown' : (activeJob ?? shared);
  const driven = shownPage(pages, running);
  const [past, setPast] = useState<PastPage | null>(null);
  const [news, setNews] = useState<string | null>(null);
  const [question, setQuestion] = useState<{ topic: string; jobId: string } | null>(null);
  // A driver who calls for help doesn't have to talk against the ringing.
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
    setPages((all) => withBegun(all, active, { reading: waits }));
    if (!waits) onTab('home');
    if (atStart || wanted) return;
    // The trip was accepted for the driver, who may not be looking at the phone.
    setNews(active);
    announceAutoAcceptedTrip(active).catch(() => undefined);
  });
  useEffect(() => follow(recalled ? activeJob : undefined), [recalled, activeJob]);

  /** The pages once the driver has gone elsewhere from the one that shows on the home. */
  const passed = (all: DrivenPages) => (tab === 'home' && driven ? withLeft(all, driven.id, running) : all);

  /** Closes a past trip that was left open on this tab, for a driver who comes for the tab's own page, such as Help. */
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
    /** The driver chose the running trip on a page of the app, to which leaving the trip leads back. */
    openLive(id: string) {
      setPages((all) => withOpened(driven?.id === id ? all : passed(all), id, tab));
      onTab('home');
    },
    /** The driver chose it on the buttons that float over other apps: leaving it leads to the home. */
    showLive(id: string) {
      setPages((all) => withOpened(all, id, 'home'));
      onTab('home');
    },
    /** The driver accepts this trip by hand: it doesn't ring when the service names it as running. */
    expect: (id: string) => void acceptedByHand.current.add(id),
    /** The service has given the driver the trip that they accepted. */
    begin(id: string) {
      setPages((all) => withBegun(all, id));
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
    /** The trip about which the driver wants help, until the help tab has taken it. */
    question,
    questionTaken: () => setQuestion(null),
    ask(jobId: string, topic = 'TRIPS_PASSENGERS') {
      setQuestion({ topic, jobId });
      uncover('help');
      onTab('help');
    },
    /** Another page leads to this tab's own. */
    leadTo(to: Tab) {
      uncover(to);
      onTab(to);
    },
  };
}
export type ShellTrips = ReturnType<typeof useShellTrips>;
