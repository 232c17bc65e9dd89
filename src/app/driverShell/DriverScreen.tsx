import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { useNewest } from '../../core/useNewest';
import { loadDriverDuty } from '../../device/driverDuty';
import { DriverEarningsExperience } from '../../driver/dashboard/DriverEarningsExperience';
import { DriverInboxScreen } from '../../driver/dashboard/DriverInboxScreen';
import { DriverTripsHistory } from '../../driver/dashboard/DriverTripsHistory';
import { DriverOffer } from '../../driver/duty/DriverOffer';
import { freshFor } from '../../driver/duty/locationReports';
import { useDuty } from '../../driver/duty/useDuty';
import { useDutyToggle } from '../../driver/duty/useDutyToggle';
import { useLocationReports } from '../../driver/duty/useLocationReports';
import { useRideOffers } from '../../driver/duty/useRideOffers';
import { DriverHome } from '../../driver/home/DriverHome';
import { DriverRideShareOffer } from '../../driver/share/DriverRideShareOffer';
import { useSharedRides } from '../../driver/share/useSharedRides';
import { DriverHelpScreen } from '../../driver/support/DriverHelpScreen';
import { Button } from '../../ui/kits/riderKit';
import { Page } from '../../ui/layout';
import { onDemand } from '../../ui/onDemand';
import { PageBoundary } from '../../ui/PageBoundary';
import { Shown } from '../../ui/Shown';
import type { Tab } from '../../ui/TabBar';
import { runningRide } from '../runningRide';
import { WayToRide } from '../WayToRide';
import { DrivenTrip } from './DrivenTrip';
import { DriverServices } from './DriverServices';
import type { Phase7Navigation } from './navigationFromOutside';
import { PastTrip } from './PastTrip';
import { SafetyCheckin } from './SafetyCheckin';
import { usePastTrips } from './usePastTrips';
import { useShellTrips } from './useShellTrips';

const DriverRideShareJourney = onDemand(
  async () => (await import('../../driver/share/DriverRideShareJourney')).DriverRideShareJourney,
);

type Props = {
  api: ApiClient;
  tab: Tab;
  onTab: (tab: Tab) => void;
  homeHeader: ReactNode;
  onSafety: () => void;
  onGuides: () => void;
  phase7Navigation: Phase7Navigation | null;
  /** The map or a trip fills the screen. */
  onHomeImmersiveChange: (immersive: boolean) => void;
};

/** The driver's side of the app: duty, offers, trips and the tabs' pages, which keep their state while they hide. */
export function DriverScreen({ api, tab, onTab, homeHeader, onSafety, ...app }: Props) {
  const action = useAction();
  const duty = useDuty(api);
  const { snapshot, online, activeJob, refresh } = duty;
  const reports = useLocationReports(api, online);
  const unreported = useClockValue((now) => now - reports.reportedAt > freshFor);
  const change = useDutyToggle({ api, action, duty, onReported: reports.reported });

  const trips = useShellTrips({ tab, onTab, activeJob: snapshot && activeJob });
  const { driven, past } = trips;
  const list = usePastTrips(api, snapshot?.recent);
  const offers = useRideOffers({
    api,
    action,
    live: duty.offers,
    refresh,
    onOffer: () => onTab('home'),
    onAccept: trips.expect,
    onAccepted: trips.begin,
  });
  const { offer, recall } = offers;
  const shares = useSharedRides({ live: duty.shareOffers, running: snapshot?.shareJourney, refresh });
  useNavigationFromOutside(api, app.phase7Navigation, {
    home: () => {
      if (!driven?.cash) trips.close();
      offers.release();
      onTab('home');
    },
    trip: trips.showLive,
  });

  const [homeImmersive, setHomeImmersive] = useState(false);
  const [tripImmersive, setTripImmersive] = useState(false);
  const immersive = driven ? tripImmersive : homeImmersive && !shares.journey;
  const atHome = tab === 'home' && !driven && !shares.journey;
  const onRide = activeJob ?? shares.journey?.id ?? null;
  const known = snapshot !== undefined;
  useEffect(() => {
    if (known) runningRide.set(onRide);
  }, [known, onRide]);
  /** The home has a way to the ride of its own. */
  const rideInSight =
    atHome || tab === 'account' || (tab === 'home' && onRide === (driven ?? shares.journey)?.id);
  const tellImmersive = useEffectEvent(app.onHomeImmersiveChange);
  useEffect(() => tellImmersive(immersive), [immersive]);

  const busy = action.busy || duty.stale;
  const page = (id: Tab, content: ReactNode) => (
    <Shown late when={tab === id && past?.tab !== id}>
      <Page header={homeHeader}>{content}</Page>
    </Shown>
  );
  return (
    <View style={styles.shell}>
      <PageBoundary instead={null}>
        <DriverServices api={api} online={online} activeJob={activeJob} />
      </PageBoundary>
      <PageBoundary instead={null}>
        <SafetyCheckin api={api} activeJob={activeJob} onSafety={onSafety} />
      </PageBoundary>

      {driven ? (
        <Shown
          when={tab === 'home'}
          shows={driven.id}
          exit={<Button title="Back" secondary onPress={trips.leave} />}
        >
          <DrivenTrip
            key={driven.id}
            api={api}
            page={driven}
            trips={trips}
            header={homeHeader}
            active={tab === 'home'}
            refresh={refresh}
            onImmersive={setTripImmersive}
            onSafety={onSafety}
            onHelp={() => onTab('help')}
          />
        </Shown>
      ) : null}
      {past ? (
        <Shown
          when={tab === past.tab}
          shows={past.id}
          exit={<Button title="Back" secondary onPress={trips.leavePast} />}
        >
          <PastTrip
            key={past.id}
            api={api}
            id={past.id}
            service={list.jobs.find(({ id }) => id === past.id)?.service_code}
            header={homeHeader}
            active={tab === past.tab}
            onBack={trips.leavePast}
            onChanged={refresh}
          />
        </Shown>
      ) : null}
      {shares.journey ? (
        <Shown when={tab === 'home' && !driven} shows={shares.journey.id}>
          <DriverRideShareJourney
            key={shares.journey.id}
            api={api}
            header={homeHeader}
            initial={shares.journey}
            onDone={shares.leave}
          />
        </Shown>
      ) : null}
      <Shown when={atHome}>
        <DriverHome
          api={api}
          header={homeHeader}
          visible={atHome}
          online={online}
          confirmed={snapshot !== undefined}
          canToggle={!duty.stale}
          busy={busy}
          onToggle={change.toggle}
          snapshot={snapshot}
          receivedAt={duty.receivedAt}
          warning={[...new Set([duty.error, change.error, reports.error, reports.backgroundError])]
            .filter(Boolean)
            .join(' ')}
          notice={change.notice}
          noOffers={duty.noOffers}
          onRefresh={() => {
            change.forget();
            void refresh();
          }}
          onEarnings={() => onTab('money')}
          onTab={onTab}
          onOpenRide={activeJob ? () => trips.openLive(activeJob) : undefined}
          onRecall={recall}
          onShareOffer={shares.view}
          onImmersive={setHomeImmersive}
        />
      </Shown>
      {page(
        'history',
        <DriverTripsHistory
          jobs={list.jobs}
          loading={list.busy || !snapshot}
          error={list.error}
          onOpen={trips.openPast}
          onMore={list.loadMore}
        />,
      )}
      {page('money', <DriverEarningsExperience />)}
      {page('inbox', <DriverInboxScreen />)}
      <Shown late when={tab === 'help' && past?.tab !== 'help'}>
        <DriverHelpScreen
          api={api}
          header={homeHeader}
          onSafety={onSafety}
          onEarnings={() => onTab('money')}
          onTrips={() => onTab('history')}
          onOpenTrip={trips.openPast}
          onGuides={app.onGuides}
        />
      </Shown>
      {onRide && !rideInSight ? (
        <WayToRide
          onPress={() => {
            if (activeJob) return trips.openLive(activeJob);
            trips.close();
            onTab('home');
          }}
        />
      ) : null}

      {offer ? (
        <DriverOffer
          key={offer.id}
          api={api}
          offer={offer}
          rings={offers.rings}
          answering={offers.answering}
          disabled={busy}
          acceptDisabled={busy || reports.error !== '' || unreported}
          error={
            offers.error ||
            reports.error ||
            duty.error ||
            (unreported ? 'Waiting for a fresh, accurate GPS position.' : '')
          }
          cash={driven?.cash ?? 0}
          onAccept={() => void offers.accept(offer)}
          onDecline={() => void offers.decline(offer)}
          onHide={() => offers.minimise(offer.id)}
        />
      ) : null}
      {shares.offer ? (
        <DriverRideShareOffer
          key={shares.offer.id}
          api={api}
          offer={shares.offer}
          disabled={busy}
          error={reports.error || duty.error}
          cash={driven?.cash ?? 0}
          onClose={shares.close}
          onAccepted={shares.accepted}
          onDeclined={shares.declined}
        />
      ) : null}
    </View>
  );
}

type Ways = { home: () => void; trip: (jobId: string) => void };

/** Follows the buttons that float over other apps. */
function useNavigationFromOutside(api: ApiClient, wish: Phase7Navigation | null, ways: Ways) {
  const newest = useNewest();
  const follow = useEffectEvent(async (_nonce: number | undefined) => {
    const still = newest.begin();
    if (!wish) return;
    if (wish.kind !== 'trip') return ways.home();
    const active = (await loadDriverDuty(api)).duty?.active_job_id;
    if (active && still()) ways.trip(active);
  });
  const nonce = wish?.nonce;
  useEffect(() => void follow(nonce).catch(() => undefined), [nonce]);
}

const styles = StyleSheet.create({
  shell: { flex: 1 },
});
