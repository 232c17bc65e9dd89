import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { announceAutoAcceptedTrip } from '../../device/driverAlerts';
import { useRing } from '../../driver/duty/useRing';
import type { Tab } from '../../ui/TabBar';
import { followActiveTrip, liveTrip, type OpenTrip, pastTrip } from './shellTrips';

/** Long enough to be heard from the back seat. */
const ringing = 8000;

type Props = {
  tab: Tab;
  onTab: (tab: Tab) => void;
  /** The driver's running trip; undefined until that is known. */
  activeJob: string | null | undefined;
};

/** Which trip is open, where it shows, and where its closing leads. */
export function useShellTrips({ tab, onTab, activeJob }: Props) {
  const [trip, setTrip] = useState<OpenTrip | null>(null);
  const [returnTab, setReturnTab] = useState<Tab>('home');
  const [news, setNews] = useState<string | null>(null);
  useRing(news !== null);
  useEffect(() => {
    if (news === null) return undefined;
    const timer = setTimeout(() => setNews(null), ringing);
    return () => clearTimeout(timer);
  }, [news]);
  const before = useRef<string | null>(undefined);
  const acceptedByHand = useRef(new Set<string>());

  const show = (next: OpenTrip) => {
    setTrip(next);
    onTab(next.tab);
  };
  const choose = (next: OpenTrip) => {
    setReturnTab(tab);
    show(next);
  };

  const follow = useEffectEvent((active: string | null | undefined) => {
    if (active === undefined) return;
    const { opens, announced } = followActiveTrip({
      active,
      before: before.current,
      open: trip,
      acceptedByHand: acceptedByHand.current,
    });
    before.current = active;
    if (!active) return;
    if (opens) show(liveTrip(active));
    if (!announced) return;
    // Nobody tapped anything, so nobody may be looking.
    setNews(active);
    announceAutoAcceptedTrip(active).catch(() => undefined);
  });
  useEffect(() => follow(activeJob), [activeJob]);

  return {
    trip,
    /** The driver chose a past trip, or the running one. */
    openPast: (id: string) => choose(pastTrip(id, tab)),
    openLive: (id: string) => choose(liveTrip(id)),
    /** Shows the running trip without a word on where the driver was. */
    showLive: (id: string) => show(liveTrip(id)),
    close: () => setTrip(null),
    back() {
      setTrip(null);
      onTab(returnTab);
    },
    /** The driver asked for this trip: that it begins is no news. */
    expect: (id: string) => void acceptedByHand.current.add(id),
  };
}
