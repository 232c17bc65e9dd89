import { StyleSheet, View } from 'react-native';
import { TerminationCard } from '../../trip/ending/TerminationCard';
import { PaymentStatusCard } from '../../trip/PaymentStatusCard';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { LinkRow, Problem, SectionHeading, TRIP_BLUE } from '../../ui/kits/driverTripKit';
import type { RideTrip } from './useRideTrip';

type Props = { ride: RideTrip; error: string; onHelp?: () => void } & Record<
  'onBack' | 'onStops' | 'onNavigate',
  () => void
>;
/** What a driver seldom needs on the way: other stops, and an end before the destination. */
export function DriverTripOptions({ ride, error, onBack, onStops, onNavigate, onHelp }: Props) {
  const { api, job, role, action, stale } = ride;
  return (
    <View style={styles.options}>
      <Press label="Back to trip details" onPress={onBack} style={styles.back}>
        <Icon name="back" size={20} color={TRIP_BLUE} />
        <Txt as="value" color={TRIP_BLUE}>
          Trip details
        </Txt>
      </Press>
      <View>
        <SectionHeading title="Trip in progress" />
        <Txt as="title" header>
          Trip options
        </Txt>
        <Txt>Manage this trip while safely stopped. Ending early requires Vuro confirmation.</Txt>
      </View>
      <LinkRow
        icon="pin"
        label="Stops and route changes"
        spoken="Manage stops and route changes"
        detail="Request or review a confirmed stop"
        onPress={onStops}
      />
      <LinkRow
        icon="navigation"
        label="Open navigation"
        spoken="Open directions in Maps"
        detail="Turn guidance opens in your maps app"
        onPress={onNavigate}
      />
      {onHelp ? (
        <LinkRow icon="help" label="Get help" detail="Write to VURO about this trip" onPress={onHelp} />
      ) : null}
      <View>
        <SectionHeading title="End trip before destination" />
        <Txt>
          After a trip has started, use End ride early. Vuro reviews the reason and fare before confirming the
          outcome.
        </Txt>
      </View>
      <TerminationCard
        key={job.job_status}
        api={api}
        job={job}
        role={role}
        action={action}
        statusStale={stale}
        onDone={ride.onTerminated}
      />
      <Problem text={error} />
      {job.payment_method === 'CARD' ? (
        <PaymentStatusCard api={api} jobId={job.id} expectedAmount={job.final_total_cents} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  options: { gap: space.l },
  back: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.s,
  },
});
