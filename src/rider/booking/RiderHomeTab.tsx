import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { TripScreen } from '../../trip/TripScreen';
import { Notice } from '../../ui/base/Notice';
import { space } from '../../ui/base/tokens';
import { PageBoundary } from '../../ui/PageBoundary';
import { Button } from '../../ui/riderKit';
import { Shown } from '../../ui/Shown';
import { TextLink } from '../../ui/TextLink';
import { Booking } from './Booking';
import { completedHomeTrips } from './homeServices';
import { PlannerNotices, prefillNotice } from './PlannerNotices';
import type { RideSharePlan } from './plan';
import { RiderRequestRecovery } from './RiderRequestRecovery';
import { RiderRideShare } from './RiderRideShare';
import type { RiderScreenProps } from './RiderScreen';
import { RidesView } from './RidesView';
import { SavedCourierCard, SavedRideCard, SavedRideShareCard } from './SavedRequestCards';
import { toFreshPlanner } from './shellState';
import type { RiderShell } from './useRiderShell';

type Props = RiderScreenProps & { rider: RiderShell; debts: ReactNode; menuOpen: boolean };

/** The home is the open trip, or else the planner, or what has to be settled before a ride can be planned. */
export function RiderHomeTab({ rider, debts, menuOpen, api, tab, onTab, homeHeader, ...props }: Props) {
  const { action, rides, availability, requests, shell } = rider;
  const { ride, courier, share, sending, trip, prefill } = shell;
  const run = (act: () => Promise<unknown>) => void action.run(act);
  const onHome = tab === 'home';
  const content = !trip && !(share && shell.shareOpen);
  const recovering = !rider.plannerShown && ride !== null && courier === null;
  const onImmersiveChange = props.onHomeImmersiveChange ?? (() => undefined);
  // Under an open trip the home has no say in it.
  const onHomeImmersive = trip ? () => undefined : onImmersiveChange;

  const find = () => run(requests.recover);
  const retry = () => run(async () => ride && requests.submit(ride.body));
  const planShared = (plan: RideSharePlan) =>
    requests.leaveRideShare(toFreshPlanner(requests.get(), { share: plan }));
  return (
    <>
      <Shown when={content}>
        <View style={styles.fill}>
          {action.error && !recovering ? (
            <View style={styles.error}>
              <Notice mood="bad" text={action.error}>
                <TextLink title="Dismiss" color="#C32B32" onPress={() => action.setError('')} />
              </Notice>
            </View>
          ) : null}
          {rider.plannerAlive ? (
            <Shown when={rider.plannerShown}>
              <Booking
                key={`${prefill?.trip?.job.id ?? 'new'} ${shell.plannerRun}`}
                api={api}
                initialTrip={prefill?.trip}
                initialIntent={prefill?.intent}
                rideSharePrefill={prefill?.share}
                prefillNotice={prefillNotice(prefill)}
                openScheduleToken={shell.scheduleToken}
                onScheduleOpened={() => requests.change({ scheduleToken: 0 })}
                menuOpen={menuOpen}
                active={onHome && content && rider.plannerShown}
                recentTrips={completedHomeTrips(rider.past)}
                recentLoading={rides.loading}
                recentError={rides.data?.recentError}
                blockingNotice={
                  <PlannerNotices
                    error={rides.error || availability.error}
                    waiting={availability.data?.scheduled_waiting_count ?? 0}
                    debts={debts}
                    checkingBalance={!rider.balanceFresh && !rider.balance.error}
                  />
                }
                disabled={rider.plannerDisabled}
                onBook={requests.submit}
                onRideShare={requests.submitRideShare}
                onCourierBook={requests.submitCourier}
                onReceipts={() => onTab('history')}
                homeHeader={homeHeader}
                onPlaces={props.onAccount}
                onSignOut={props.onSignOut}
                onImmersiveChange={onHomeImmersive}
              />
            </Shown>
          ) : null}
          {recovering ? (
            <RiderRequestRecovery
              sending={sending.ride}
              busy={action.busy}
              error={action.error || rides.error}
              active={onHome && content}
              onFind={find}
              onRetry={retry}
              onBack={() => onTab('history')}
              onImmersiveChange={onHomeImmersive}
            />
          ) : rider.plannerShown ? null : (
            <RidesView
              header={homeHeader}
              error={rides.error}
              notices={
                <>
                  {debts}
                  {share ? <SavedRideShareCard onOpen={() => requests.change({ shareOpen: true })} /> : null}
                  {ride ? (
                    <SavedRideCard sending={sending.ride} busy={action.busy} onFind={find} onRetry={retry} />
                  ) : null}
                  {courier ? (
                    <SavedCourierCard
                      sending={sending.courier}
                      busy={action.busy}
                      reference={courier.body.request_id}
                      onFind={() => run(requests.recoverCourier)}
                      onRetry={() => run(() => requests.submitCourier(courier.body))}
                    />
                  ) : null}
                </>
              }
              rides={rides.data?.active.jobs}
              listed={!ride && !courier}
              more={(rides.data?.active.next_offset ?? null) !== null}
              mayBook={rider.mayBook && !action.busy && !rides.error}
              loading={rides.loading}
              onOpen={(id) => rider.openTrip(id)}
              onBook={() => requests.change({ prefill: null, planning: true })}
              onRefresh={() => void Promise.all([rides.refresh(), availability.refresh()])}
            />
          )}
        </View>
      </Shown>
      {share && shell.shareOpen && !trip ? (
        <RiderRideShare
          key={share.quoteId}
          api={api}
          record={share}
          sending={sending.share}
          active={onHome}
          onBack={() => requests.change({ shareOpen: false })}
          onRecovered={(id) => requests.keepRideShareId(share, id)}
          onRetry={(plan) => planShared({ ...plan, rideShare: true })}
          onConvertSolo={(plan) => planShared({ ...plan, rideShare: false })}
          onDone={() => requests.leaveRideShare({})}
        />
      ) : null}
      {trip ? (
        <PageBoundary
          key={`${trip.id} ${trip.details}`}
          exit={<Button title="Back" secondary onPress={rider.closeTrip} />}
        >
          <TripScreen
            api={api}
            id={trip.id}
            role="rider"
            initialDetails={trip.details}
            supportJobs={rider.jobs}
            active={onHome}
            header={homeHeader}
            onImmersiveChange={onImmersiveChange}
            onBack={rider.closeTrip}
            onChanged={rides.refresh}
            onRebook={props.setupRestricted ? undefined : rider.retryTrip}
          />
        </PageBoundary>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  error: { padding: space.l, paddingBottom: space.s },
});
