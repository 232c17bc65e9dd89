import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useOutcome } from '../../core/outcomes';
import { useAction } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { DriverOffer } from '../../driver/duty/DriverOffer';
import { freshFor } from '../../driver/duty/locationReports';
import { useDuty } from '../../driver/duty/useDuty';
import { useDutyToggle } from '../../driver/duty/useDutyToggle';
import { useLocationReports } from '../../driver/duty/useLocationReports';
import { useRideOffers } from '../../driver/duty/useRideOffers';
import { useRing } from '../../driver/duty/useRing';
import { DriverHome } from '../../driver/home/DriverHome';
import type { HomePage } from '../../driver/home/HomePages';
import { DriverRideShareOffer } from '../../driver/rideShare/DriverRideShareOffer';
import { useSharedRides } from '../../driver/rideShare/useSharedRides';
import { useOutOfSight } from '../../trip/rideInSight';
import { InAWhile } from '../../ui/InAWhile';
import { Button } from '../../ui/kits/riderKit';
import { useTopLevel } from '../../ui/layers/useTopLevel';
import { onDemand } from '../../ui/onDemand';
import { PageBoundary } from '../../ui/page/PageBoundary';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { keepRunningRide } from '../keptRide';
import { RideBar } from '../RideBar';
import { DrivenTrip } from './DrivenTrip';
import { DriverServices } from './DriverServices';
import { DriverTabs } from './DriverTabs';
import { SafetyCheckin } from './SafetyCheckin';
import { type DriverPlace, useDriverWish } from './useDriverWish';
import { usePastTrips } from './usePastTrips';
import { useShellTrips } from './useShellTrips';

const DriverRideShareJourney = onDemand(
  async () => (await import('../../driver/rideShare/DriverRideShareJourney')).DriverRideShareJourney,
);

type Props = {
  api: ApiClient;
  tab: Tab;
  onTab: (tab: Tab) => void;
  homeHeader: ReactNode;
  onSafety: () => void;
  onGuides: () => void;
  /** Where the driver has asked to go from beyond these pages. */
  wish: DriverPlace | null;
  onWishFulfilled: () => void;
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

  const driver = api.session?.user.id ?? '';
  const shares = useSharedRides({ live: duty.shareOffers, running: snapshot?.shareJourney, refresh });
  const shared = shares.journey?.id ?? null;
  const trips = useShellTrips({
    driver,
    tab,
    onTab,
    activeJob: snapshot && activeJob,
    shared,
  });
  const { driven } = trips;
  const onRide = activeJob ?? shared;
  // A driver accepts a ride, and somebody else was faster. The offer says so, and once it has closed, a bar above all pages.
  const tellMissed = useOutcome('Trip request', { open: false, ofRide: true });
  const onMissed = (why = '') => tellMissed(why, { failed: true });
  useEffect(() => {
    if (onRide) tellMissed('');
  }, [onRide, tellMissed]);
  const list = usePastTrips(api, snapshot?.recent);
  // On these two the driver may be writing something, and isn't taken from it.
  const onOffer = () => {
    if (tab !== 'account' && tab !== 'help') onTab('home');
  };
  const offers = useRideOffers({
    api,
    action,
    live: duty.offers,
    refresh,
    // The offer shows above every page.
    onOffer,
    // The trip may have gone to another driver by then: the home says so.
    onAccept: (jobId) => {
      trips.expect(jobId);
      onTab('home');
    },
    onAccepted: trips.begin,
    onMissed,
  });
  const { offer, recall } = offers;
  const { unseen } = shares;
  const callHome = useEffectEvent(onOffer);
  useEffect(() => {
    if (unseen) callHome();
  }, [unseen]);
  useDriverWish(api, app.wish, {
    onFulfilled: app.onWishFulfilled,
    home: () => {
      trips.goHome();
      offers.release();
      onTab('home');
    },
    trip: trips.showLive,
    help: () => trips.uncover('help'),
  });

  const [homeLink, setHomeLink] = useState<HomePage | null>(null);
  const [homeImmersive, setHomeImmersive] = useState(false);
  const [tripImmersive, setTripImmersive] = useState(false);
  const immersive = driven ? tripImmersive : homeImmersive && !shares.journey;
  const atHome = tab === 'home' && !driven && !shares.journey;
  // A shared ride waits behind a button, on the home or in a bar above other pages. Another offer covers both, and rings
  // itself.
  const free = [undefined, 'menu', 'page'].includes(useTopLevel());
  const waiting = (free && shares.free && unseen) || null;
  useRing(waiting !== null);
  const known = snapshot !== undefined;
  useEffect(() => {
    if (known) keepRunningRide('driver', driver, onRide).catch(() => undefined);
  }, [known, driver, onRide]);
  const outOfSight = useOutOfSight(waiting ?? onRide);
  const barTitle = waiting ? 'View Ride Share request' : 'Open active ride';
  const openTrip = (id: string) => {
    if (id === activeJob) return trips.openLive(id);
    if (id !== shared) return trips.openPast(id);
    trips.pass();
    onTab('home');
  };
  const tellImmersive = useEffectEvent(app.onHomeImmersiveChange);
  useEffect(() => tellImmersive(immersive), [immersive]);

  const busy = action.busy || duty.stale;
  return (
    <View style={styles.shell}>
      <PageBoundary instead={null}>
        <DriverServices api={api} online={online} activeJob={activeJob} />
      </PageBoundary>
      <PageBoundary instead={null}>
        <SafetyCheckin api={api} activeJob={onRide} onSafety={onSafety} />
      </PageBoundary>

      {trips.pages.map((page) => (
        <Shown
          key={page.id}
          when={tab === 'home' && page === driven}
          rests={page !== driven}
          shows={page.id}
          exit={<Button title="Back" secondary onPress={() => trips.leave(page.id)} />}
        >
          <DrivenTrip
            api={api}
            page={page}
            trips={trips}
            header={homeHeader}
            active={tab === 'home' && page === driven}
            refresh={refresh}
            onImmersive={setTripImmersive}
            onSafety={onSafety}
            onHelp={() => trips.ask(page.id)}
            onTab={trips.leadTo}
          />
        </Shown>
      ))}
      {shares.journey ? (
        <Shown when={tab === 'home' && !driven} shows={shares.journey.id}>
          <DriverRideShareJourney
            key={shares.journey.id}
            api={api}
            header={homeHeader}
            initial={shares.journey}
            car={snapshot?.location}
            onHelp={() => shared && trips.ask(shared)}
            onEnd={shares.end}
            onDone={shares.leave}
          />
        </Shown>
      ) : null}
      <Shown when={atHome}>
        <InAWhile due={known || duty.error !== ''}>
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
            onEarnings={() => trips.leadTo('money')}
            onTab={trips.leadTo}
            activeRide={activeJob}
            inSight={activeJob ?? waiting}
            onRecall={recall}
            onShareOffer={shares.view}
            onRide={trips.openLive}
            onPastTrip={trips.openPast}
            link={homeLink}
            onImmersive={setHomeImmersive}
          />
        </InAWhile>
      </Shown>
      <DriverTabs
        api={api}
        tab={tab}
        onTab={trips.leadTo}
        header={homeHeader}
        trips={trips}
        list={list}
        running={activeJob}
        onTrip={openTrip}
        ready={known}
        refresh={refresh}
        onSafety={onSafety}
        onGuides={app.onGuides}
        onHomePage={(page) => {
          setHomeLink(page);
          onTab('home');
        }}
      />
      {outOfSight ? (
        <RideBar
          label={barTitle}
          title={barTitle}
          onOpen={() => (waiting ? shares.view?.() : onRide && openTrip(onRide))}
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
          onClose={() => {
            onMissed();
            shares.close();
          }}
          onAccepted={(journey) => {
            shares.accepted(journey);
            trips.goHome();
            onTab('home');
          }}
          onDeclined={() => {
            onMissed();
            shares.declined();
          }}
          onMissed={onMissed}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  shell: { flex: 1 },
});
