import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RideSharePlan } from '../../rider/booking/plan';
import { isFamilyBooking } from '../../rider/family/familyBooking';
import { RiderFamilyBookingClosure } from '../../rider/family/RiderFamilyBookingClosure';
import { RiderRideShare } from '../../rider/rideShare/RiderRideShare';
import type { RiderSecurityMessages } from '../../rider/security/useRiderSecurityMessages';
import { Notice } from '../../ui/base/Notice';
import { shared, space } from '../../ui/base/tokens';
import { InAWhile } from '../../ui/InAWhile';
import { Button } from '../../ui/kits/riderKit';
import { PageBoundary } from '../../ui/page/PageBoundary';
import { Shown } from '../../ui/Shown';
import { TextLink } from '../../ui/TextLink';
import { TripScreen } from '../TripScreen';
import { RiderPlanner } from './RiderPlanner';
import { RiderRequestRecovery } from './RiderRequestRecovery';
import { RiderRides } from './RiderRides';
import type { RiderScreenProps } from './RiderScreen';
import { toFreshPlanner } from './shellState';
import type { RiderShell } from './useRiderShell';

export type HomeProps = RiderScreenProps & {
  rider: RiderShell;
  debts: ReactNode;
  messages: RiderSecurityMessages;
};

/** The open trip, or else the planner, or what has to be settled before a ride can be planned. */
export function RiderHomeTab(props: HomeProps) {
  const { rider, api, tab, onTab, homeHeader, onHomeImmersiveChange: onImmersiveChange } = props;
  const { action, rides, requests, shell, plannerShown } = rider;
  const { ride, share, sending, trip } = shell;
  const onHome = tab === 'home';
  const shareShown = share !== null && shell.shareOpen && !trip;
  const uncovered = !trip && !shareShown;
  // An open trip lies over the home, and its page alone says whether the tabs make room.
  const onHomeImmersive = trip ? undefined : onImmersiveChange;
  const recovers = uncovered && !plannerShown && ride !== null && shell.courier === null;
  const closeShare = () => requests.change({ shareOpen: false });
  const planShared = (plan: RideSharePlan) =>
    requests.clearRideShare(toFreshPlanner(requests.get(), { share: plan }));
  return (
    <>
      <Shown when={uncovered}>
        <View style={styles.fill}>
          {action.error && !recovers ? (
            <View style={styles.error}>
              <Notice mood="bad" text={action.error}>
                <TextLink title="Dismiss" color={shared.bad.ink} onPress={() => action.setError('')} />
              </Notice>
            </View>
          ) : null}
          {rider.plannerAlive ? (
            <Shown when={plannerShown} rests>
              <RiderPlanner
                {...props}
                onHomeImmersiveChange={onHomeImmersive}
                active={onHome && plannerShown}
              />
            </Shown>
          ) : null}
          {recovers ? (
            <RiderRequestRecovery
              sending={sending.ride}
              refused={shell.refused.ride !== undefined}
              busy={action.busy}
              error={action.error || rides.error}
              active={onHome}
              onFind={() => void action.run(requests.recoverRide)}
              onRetry={() => void action.run(() => requests.submitRide(ride.body))}
              onBack={() => onTab('history')}
              onImmersiveChange={onHomeImmersive}
              extra={
                isFamilyBooking(ride.body) ? (
                  <RiderFamilyBookingClosure
                    api={api}
                    owner={rider.owner}
                    body={ride.body}
                    disabled={sending.ride || action.busy}
                    onResolved={requests.resolveFamilyBooking}
                  />
                ) : null
              }
            />
          ) : uncovered && !plannerShown ? (
            <InAWhile due={rider.decided}>
              <RiderRides {...props} />
            </InAWhile>
          ) : null}
        </View>
      </Shown>
      {share ? (
        // Closed, its page still asks how the ride goes while that may bring a driver, or the end: no list would tell.
        <Shown
          key={share.quoteId}
          when={shareShown}
          rests={rider.sharedRideKnown}
          exit={<Button title="Back" secondary onPress={closeShare} />}
        >
          <RiderRideShare
            api={api}
            record={share}
            sending={sending.share}
            active={onHome && shareShown}
            onStanding={rider.onShareStanding}
            onBack={closeShare}
            onRecovered={(id) => requests.keepRideShareId(share, id)}
            onRetry={(plan) => planShared({ ...plan, rideShare: true })}
            onConvertSolo={(plan) => planShared({ ...plan, rideShare: false })}
            onDone={() => requests.clearRideShare({})}
          />
        </Shown>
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
            onImmersiveChange={(immersive) => onImmersiveChange?.(immersive)}
            onBack={rider.closeTrip}
            onChanged={rides.refresh}
            onRebook={props.setupRestricted ? undefined : rider.rebook}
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
