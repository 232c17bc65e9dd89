import { useEffect, useState, useSyncExternalStore } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { localStore } from '../../core/localStore';
import { hasDriver } from '../../core/records/trip';
import { useAction } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import { usePolling, usePollValue } from '../../core/usePolling';
import { useAlertQuestion } from '../../device/useAlertQuestion';
import type { EarlierTrip } from '../../rider/booking/plan';
import type { ShareStanding } from '../../rider/rideShare/rideShareRequest';
import type { JobDetail } from '../../trip/tripRecords';
import type { Tab } from '../../ui/page/TabBar';
import { keepRunningRide } from '../keptRide';
import { knownRide } from '../runningRide';
import { availabilitySchema, balanceSchema, bookingGates } from './bookingGates';
import { homeCalls } from './homeCalls';
import { tripToRepeat, tripToRetry } from './rebooking';
import { nearestRide, pastTrips, ridesReader, takesTheRider } from './riderRides';
import { createSavedRequests } from './savedRequests';
import { toFreshPlanner } from './shellState';
import { useFaresDue } from './useFaresDue';
import { useMissedReceipt } from './useMissedReceipt';
import { useOlderTrips } from './useOlderTrips';

type Host = { api: ApiClient; tab: Tab; onTab: (tab: Tab) => void; restricted: boolean };

/** What the rider's tabs know and do: the trips, the saved requests, and whether a new ride can be planned. */
export function useRiderShell({ api, tab, onTab, restricted }: Host) {
  const [owner] = useState(api.session?.user.id ?? '');
  const action = useAction();
  const [readRides] = useState(() => ridesReader(api));
  const rides = usePolling(readRides, owner, 8000);
  const availability = usePolling(
    async () => readAnswer(availabilitySchema, await api.request(homeCalls.availability)),
    owner,
    8000,
  );
  const balance = usePolling(
    async () => readAnswer(balanceSchema, await api.request(homeCalls.balance)),
    owner,
    15_000,
  );

  const refresh = { rides: rides.refresh, availability: availability.refresh, balance: balance.refresh };
  const onOrder = useAlertQuestion();
  const [requests] = useState(() =>
    createSavedRequests({ api, owner, store: localStore, refresh, tell: action.setError, onOrder }),
  );
  const shell = useSyncExternalStore(requests.subscribe, requests.get);
  useEffect(() => {
    void requests.restore();
    return requests.close;
  }, [requests]);

  const ridesFresh = usePollValue(rides, ({ updatedAt }, now) => now - updatedAt <= 20_000);
  const balanceAge = usePollValue(balance, ({ updatedAt }, now) => now - updatedAt < 30_000);
  const balanceFresh = balanceAge && balance.data !== undefined && !balance.error;
  const [planned, setPlanned] = useState(false);
  const [begun, setBegun] = useState(false);
  const gates = bookingGates({
    shell,
    planned,
    begun,
    restricted,
    ridesKnown: rides.data !== undefined,
    availability: availability.data,
    balance: balance.data,
    balanceFresh,
  });
  if (gates.plannerAlive !== planned) setPlanned(gates.plannerAlive);

  const active = rides.data?.active.jobs;
  /** The shared ride stands in no list of trips: its own page tells. */
  const [share, setShare] = useState<ShareStanding>();
  const shared =
    shell.share && share && share.stage !== 'over'
      ? [{ id: shell.share.requestId ?? '', job_status: share.stage }]
      : [];
  const trips = active && [...shared, ...active];
  const ride = trips && nearestRide(trips);
  const aboard = ride?.job_status === 'IN_PROGRESS';
  // Until its page has told, the phone may have kept that the rider is on it. Then only a car in which they sit counts more.
  const kept = useSyncExternalStore(knownRide.subscribe, () => knownRide.get().running);
  const known = !shell.share || share !== undefined || aboard || kept !== shell.share.requestId;
  // A parcel's sender has to know the car, too.
  const running = known ? trips && ((ride ?? trips.find(hasDriver))?.id ?? null) : undefined;
  useMissedReceipt({
    owner,
    rides: rides.data,
    // Beside another tab, the next car's bar would lead past it.
    free: !aboard && !shell.share && !shell.trip && (!ride || tab === 'home'),
    open: shell.trip?.id,
    // The page lies over the home, and takes the rider from no other tab.
    onFound: (id) => requests.change({ trip: { id, details: false, from: 'home' } }),
  });
  useEffect(() => {
    if (running !== undefined) keepRunningRide('rider', owner, running).catch(() => undefined);
  }, [owner, running]);

  const onShareStanding = (standing: ShareStanding) => {
    // If its page is closed, the rider hasn't read yet what the shared ride came to.
    if (standing.stage === 'over') requests.change({ shareOpen: true });
    setShare(standing);
  };

  const recent = rides.data?.recent;
  // biome-ignore lint/correctness/useExhaustiveDependencies: its turn may come as the request has been sent, or a trip closes.
  useEffect(() => {
    if (active && recent) requests.settle([...active, ...recent.jobs]).catch(() => undefined);
  }, [requests, shell, active, recent]);

  const older = useOlderTrips(api, owner, recent);
  const faresDue = useFaresDue(api, recent?.jobs ?? [], shell.trip?.id);
  const world = { api, owner, refresh };
  const stay = useNewest();
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever has gone elsewhere meanwhile isn't taken from there
  useEffect(() => stay.drop, [stay, tab, shell.trip]);
  const planAgain = async (found: Promise<EarlierTrip>, intent?: 'retry' | 'change') => {
    const stays = stay.begin();
    const trip = await found;
    if (!stays()) return;
    requests.change(toFreshPlanner(requests.get(), { trip, intent }));
    onTab('home');
  };

  // No call lists a shared ride: only the phone that booked it knows it.
  const sharing = availability.data?.can_plan === false && active?.some(takesTheRider) === false;

  const openTrip = (id: string, { details = false } = {}) => {
    // A shared ride has a page of its own until its rider is done with it.
    const shares = id === shell.share?.requestId;
    requests.change(shares ? { trip: null, shareOpen: true } : { trip: { id, details, from: tab } });
    onTab('home');
  };

  return {
    owner,
    action,
    rides,
    availability,
    balance,
    faresDue,
    requests,
    shell,
    ridesElsewhere: sharing && !shell.share,
    /** It is known whether a ride can be planned now, or why that isn't known. */
    decided:
      (shell.restored || shell.unreadable.length > 0) &&
      [rides, availability].every((poll) => poll.data !== undefined || poll.error !== ''),
    ...gates,
    onBegun: setBegun,
    balanceFresh,
    plannerDisabled:
      !gates.mayBook || action.busy || Boolean(rides.error || availability.error) || !ridesFresh,
    jobs: [...(rides.data?.active.jobs ?? []), ...(recent?.jobs ?? []), ...older.jobs],
    past: pastTrips(recent?.jobs ?? [], older.jobs),
    moreTrips: older.more,

    openTrip,
    shareLine: share?.line ?? null,
    onShareStanding,
    /** What its page heard last still holds: it is over, or the rider is in the car. */
    sharedRideKnown: share?.stage === 'over' || (aboard && sharing),
    closeTrip() {
      onTab(shell.trip?.from ?? 'home');
      requests.change({ trip: null, planning: true });
      // A ride that ended on the screen leaves the way free at once.
      void rides.refresh();
      void availability.refresh();
    },
    /** Books a ride again for which no driver was found. */
    async rebook({ job }: JobDetail, intent: 'retry' | 'change' = 'change') {
      const paidUp = balanceFresh && !balance.data?.booking_blocked;
      await planAgain(tripToRetry(world, shell, paidUp, job.id), intent);
    },
    async rebookActivity(id: string) {
      if (restricted) throw new Error('Complete your account setup before booking.');
      await planAgain(tripToRepeat(world, shell, id));
    },
    scheduleActivity() {
      requests.change({ prefill: null, trip: null, planning: true, scheduleWanted: gates.mayPlan });
      onTab('home');
    },
    /** The messages open over the home's map, and lead back to it; during a ride, to that as it was left. */
    showMap() {
      const trip = ride && shell.trip?.id === ride.id ? shell.trip : null;
      requests.change({ trip, planning: true });
      onTab('home');
    },
    loadOlderHistory: older.load,
    async refreshHistory() {
      const fresh = await rides.refresh();
      if (!fresh || fresh.recentError) {
        throw new Error(fresh?.recentError || 'Could not refresh your trips. Your loaded trips are kept.');
      }
      older.drop();
    },
  };
}
export type RiderShell = ReturnType<typeof useRiderShell>;
