import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useClockValue } from '../../core/useClock';
import { usePolling } from '../../core/usePolling';
import { drawableRoute, type MapMarker } from '../../maps/mapPoint';
import { RideMap } from '../../maps/RideMap';
import { useRideInSight } from '../../trip/rideInSight';
import { Loading } from '../../ui/Loading';
import { Awaited, onDemand } from '../../ui/onDemand';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { useBegun } from '../../ui/useBegun';
import { destinationSchema } from '../destination/destination';
import { onlineCycleLabel, onlineSinceQualifyingRest } from '../duty/drivingTime';
import type { DutySnapshot } from '../duty/dutySnapshot';
import { carMarkers, isStanding } from './carPosition';
import type { AvailabilityProps } from './DriverAvailabilitySlider';
import { DriverHomeView } from './DriverHomeView';
import { DrivingTimeOverlays } from './DrivingTimeOverlays';
import type { HomePage } from './HomePages';
import { earningsSchema, insightsSchema } from './homeAnswers';
import { useCenter } from './useCenter';
import { useDriverDrivingTime } from './useDriverDrivingTime';

const HomePages = onDemand(async () => (await import('./HomePages')).HomePages);
const DriverRidePreferences = onDemand(
  async () => (await import('../preferences/DriverRidePreferences')).DriverRidePreferences,
);
const DriverDestinationFlow = onDemand(
  async () => (await import('../destination/DriverDestinationFlow')).DriverDestinationFlow,
);

type Props = AvailabilityProps & {
  api: ApiClient;
  header: ReactNode;
  /** It is the page in front. */
  visible: boolean;
  snapshot: DutySnapshot | undefined;
  /** When the snapshot came. */
  receivedAt: number;
  /** What went wrong, in the shell's words; `notice` says what became of the last change of duty. */
  warning: string;
  notice: string;
  noOffers: boolean;
  onRefresh: () => void;
  onTab: (tab: Tab) => void;
  onEarnings: () => void;
  /** The trip that runs. */
  activeRide: string | null;
  /** The ride, running or on offer, to which a button here leads. */
  inSight: string | null;
  /** Opens a ride that is to come or runs; `onPastTrip` one that is over. */
  onRide: (id: string) => void;
  onPastTrip: (id: string) => void;
  /** A page to which another tab leads. Always a new object, so that the same page can be asked for twice. */
  link: HomePage | null;
  onRecall?: () => void;
  onShareOffer?: () => void;
  onImmersive: (immersive: boolean) => void;
};

/** The map with the driver's car, and what the day has brought. It keeps its polls and its place while it hides. */
export function DriverHome({
  api,
  visible,
  snapshot,
  receivedAt,
  warning,
  onRefresh,
  onTab,
  link,
  activeRide,
  inSight,
  onImmersive,
  ...shell
}: Props) {
  const [page, setPage] = useState<'preferences' | 'destination' | null>(null);
  const closePage = () => setPage(null);
  // What lies open when a trip begins doesn't come back over the home after it.
  if (page && !visible) closePage();
  /** The page behind one of the figures takes the home's place. */
  const [open, setOpen] = useState<HomePage | null>(null);
  const [followed, setFollowed] = useState<HomePage | null>(null);
  // While a trip covers the home, the link waits.
  if (visible && link !== followed) {
    setFollowed(link);
    setOpen(link);
  } else if (open && !visible) setOpen(null);
  const begun = useBegun(open !== null);
  // The home leads to the ride and to help, which the pages that lie over it don't.
  useRideInSight(page || open ? null : inSight);
  const [mapAlone, setMapAlone] = useState(false);
  const immersive = mapAlone || open !== null;
  const tell = useEffectEvent(onImmersive);
  useEffect(() => tell(immersive), [immersive]);

  const user = api.session?.user.id ?? '';
  const insights = usePolling(
    async () => readAnswer(insightsSchema, await api.request('/v1/driver/home-insights')),
    user,
    30_000,
  );
  const earnings = usePolling(
    async () => readAnswer(earningsSchema, await api.request('/v1/driver/earnings?period=day')),
    user,
    60_000,
  );
  const destination = usePolling(
    async () => readAnswer(destinationSchema, await api.request('/v1/driver/destination')),
    user,
    15_000,
  );
  const active = destination.data?.active;
  const route = usePolling(
    async () => (active ? drawableRoute((await api.request('/v1/driver/destination/route')).route) : null),
    JSON.stringify([user, active?.mode, active?.point]),
    45_000,
  );

  /** The destination that the driver couldn't get rid of. */
  const [stuck, setStuck] = useState<typeof active>(null);
  const riding = activeRide !== null;
  const away = riding || !visible;
  const { center, locating, recenter, error: lost } = useCenter(snapshot?.location, away);
  const onlineTime = useClockValue((now) =>
    onlineCycleLabel(onlineSinceQualifyingRest(snapshot, receivedAt, now)),
  );

  const moving = useClockValue((now) => riding || (shell.online && !isStanding(snapshot?.location, now)));
  const drivingTime = useDriverDrivingTime({
    snapshot,
    receivedAt,
    fresh: shell.canToggle,
    userId: user,
    homeVisible: visible,
    moving,
  });
  const warned = useBegun(drivingTime.popup || drivingTime.detailsOpen);

  const turnOff = async () => {
    setStuck(null);
    try {
      await api.request('/v1/driver/destination/active', 'DELETE');
      onRefresh();
    } catch {
      setStuck(active);
    }
    await destination.refresh();
  };
  const readFigures = () => {
    void insights.refresh();
    void earnings.refresh();
  };
  const retry = () => {
    onRefresh();
    readFigures();
  };
  // A driver who comes back from a ride, or from the inbox, sees what the day has brought by now.
  const back = useEffectEvent(readFigures);
  useEffect(() => (away ? () => back() : undefined), [away]);

  const markers: MapMarker[] = carMarkers(snapshot?.location);
  if (active) markers.push({ ...active.point, label: active.label, kind: 'destination' });
  return (
    <>
      <Shown when={open === null}>
        <DriverHomeView
          {...shell}
          activeRide={activeRide}
          onImmersive={setMapAlone}
          onPage={(page) => setOpen({ page })}
          map={(height, covered) => (
            <RideMap
              height={height}
              bottomInset={covered}
              fullBleed
              homeStyle
              fit={false}
              center={center}
              route={route.data}
              markers={markers}
            />
          )}
          warning={warning || (!insights.data && insights.error ? 'Home details unavailable.' : '')}
          onRetry={retry}
          alert={
            stuck && stuck === active ? 'Could not turn off destination filtering. Please try again.' : lost
          }
          locating={locating}
          onRecenter={recenter}
          drivingTime={drivingTime}
          destination={destination.data}
          onTurnOff={turnOff}
          onDestination={() => setPage('destination')}
          onPreferences={() => setPage('preferences')}
          earningsCents={earnings.data?.totals?.driver_earnings_cents}
          insights={insights.data}
          onlineTime={onlineTime}
        />
      </Shown>
      {begun ? (
        <Awaited fallback={open ? <Loading /> : null}>
          <HomePages
            api={api}
            header={shell.header}
            open={open}
            onOpen={setOpen}
            drivingTime={drivingTime}
            onTab={onTab}
            onOpenRide={shell.onRide}
            onOpenTrip={shell.onPastTrip}
          />
        </Awaited>
      ) : null}
      {warned ? (
        <DrivingTimeOverlays
          value={drivingTime}
          visible={visible && !riding && page === null && open === null}
        />
      ) : null}
      {visible && page ? (
        <Awaited>
          {page === 'preferences' ? (
            <DriverRidePreferences api={api} onClose={closePage} onNavigate={onTab} />
          ) : (
            <DriverDestinationFlow
              api={api}
              onClose={closePage}
              onNavigate={onTab}
              onUpdated={() => {
                void destination.refresh();
                onRefresh();
              }}
            />
          )}
        </Awaited>
      ) : null}
    </>
  );
}
