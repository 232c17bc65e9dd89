import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Job } from '../../core/records/trip';
import { announceAutoAcceptedTrip } from '../../device/driverAlerts';
import { useRing } from '../../driver/duty/useRing';
import type { TripReceipt } from '../../trip/tripRecords';
import { useTopLevel } from '../../ui/layers/useTopLevel';
import type { Tab } from '../../ui/page/TabBar';
import { isEndSeen } from '../runningRide';
import {
  type DrivenPage,
  followActiveTrip,
  type PastPage,
  pageOf,
  pastPage,
  wasCalledOff,
} from './shellTrips';

/** Long enough to be heard from the back seat. */
const ringing = 8000;

type Props = {
  tab: Tab;
  onTab: (tab: Tab) => void;
  /** The driver's running trip; undefined until that is known. */
  activeJob: string | null | undefined;
  /** The latest trips that are over. */
  over?: readonly Pick<Job, 'id' | 'job_status'>[];
};

/** Which pages of trips are open, and where leaving them leads. */
export function useShellTrips({ tab, onTab, activeJob, over }: Props) {
  const [driven, setDriven] = useState<DrivenPage | null>(null);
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
  const before = useRef<string | null>(undefined);
  const acceptedByHand = useRef(new Set<string>());

  const show = (id: string, from: Tab = 'home') => {
    setDriven({ ...(driven?.id === id ? driven : pageOf(id)), from });
    onTab('home');
  };

  const follow = useEffectEvent((active: string | null | undefined) => {
    if (active === undefined) return;
    const { opens, announced } = followActiveTrip({
      active,
      before: before.current,
      driven,
      reading: (tab === 'home' && driven !== null) || tab === past?.tab,
      acceptedByHand: acceptedByHand.current,
    });
    const last = before.current;
    before.current = active;
    if (!active) {
      if (last && !driven && wasCalledOff(last, over) && !isEndSeen(last)) setDriven(pageOf(last));
      return;
    }
    if (opens) show(active);
    if (!announced) return;
    // Nobody tapped anything, so nobody may be looking.
    setNews(active);
    announceAutoAcceptedTrip(active).catch(() => undefined);
  });
  useEffect(() => follow(activeJob), [activeJob]);

  /** What a page tells of its own trip, which may have made way for the next one. */
  const told = (id: string, more: Partial<DrivenPage>) =>
    setDriven((page) => (page?.id === id ? { ...page, ...more } : page));

  /** A past trip that was left open on this tab would lie before the tab's own page. */
  const uncover = (which: Tab) => {
    if (past?.tab === which) setPast(null);
  };

  return {
    driven,
    past,
    uncover,
    openPast(id: string) {
      const page = pastPage(id, tab);
      setPast(page);
      onTab(page.tab);
    },
    /** The driver chose the running trip here. */
    openLive: (id: string) => show(id, tab),
    /** It comes forward by itself, or from outside the app. */
    showLive: (id: string) => show(id),
    /** The driver asked for this trip: that it begins is no news. */
    expect: (id: string) => void acceptedByHand.current.add(id),
    /** It is the driver's now. Cash that is still to be collected for the last one comes first. */
    begin: (id: string) => (driven?.cash ? onTab('home') : show(id)),
    collect: (id: string, cash: number) => told(id, { cash }),
    deliver: (receipt: TripReceipt) => told(receipt.jobId, { receipt }),
    close: () => setDriven(null),
    leave() {
      setDriven(null);
      if (driven) onTab(driven.from);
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
