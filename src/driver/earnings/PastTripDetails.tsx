import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { courierStatusLabel, endAddress, endOf, isCompleted, type Job } from '../../core/records/trip';
import { courierMoods } from '../../courier/courierStatus';
import { paymentMethodLabel } from '../../trip/payment';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { zar } from '../../ui/formats/money';
import { dateZA, timeZA } from '../../ui/formats/times';
import { Icon, type IconName } from '../../ui/Icon';
import { DriverAction, DriverPanel, DriverRow, VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { Hint, Total } from './moneyKit';
import type { PastTripPartProps } from './PastTripView';
import { hasPlaces, TripPlacesMap } from './TripPlacesMap';
import { categoryLabel, recordedTotal, tripDuration, verifiedTip } from './tripEarnings';

export function PastTripDetails({ job, earnings, onView, onSupport }: PastTripPartProps) {
  const at = endOf(job);
  const tip = verifiedTip(earnings.data);
  return (
    <>
      <TripPlaces job={job} />
      <TripStatus job={job} />
      <DriverPanel>
        <DriverRow label="Pickup" detail={job.pickup_address || 'Pickup location unavailable'} icon="pin" />
        <DriverRow
          last
          label="Drop-off"
          detail={endAddress(job) || 'Destination unavailable'}
          icon="navigation"
        />
      </DriverPanel>
      <View style={styles.pair}>
        <Fact icon="clock" label="Duration" value={tripDuration(job)} />
        <Fact icon="car" label="Ride category" value={categoryLabel(job)} />
      </View>
      <Total
        title="Your recorded trip earnings"
        figure={recordedTotal(earnings.data)}
        note={tip ? `Includes ${zar(tip)} verified credited tip` : undefined}
      >
        <DriverRow last label="View earnings breakdown" icon="wallet" onPress={() => onView('breakdown')} />
      </Total>
      <DriverPanel>
        <DriverRow label="Trip date" value={dateZA(at)} />
        <DriverRow label="Time" value={timeZA(at)} />
        <DriverRow
          last
          label="Payment method"
          value={job.payment_method ? paymentMethodLabel(job.payment_method) : 'Not recorded'}
        />
      </DriverPanel>
      {job.job_status === 'CANCELLED' ? (
        <Hint text="A cancelled trip may have a recorded cancellation payment. Amounts only appear if the backend has posted a settlement." />
      ) : null}
      <DriverAction
        secondary
        title="Get help with this trip"
        icon="help"
        onPress={() => onSupport('TRIPS_PASSENGERS')}
      />
    </>
  );
}

export function TripStatus({ job }: { job: Job }) {
  if (isCompleted(job) && job.courier_status) {
    const status = courierStatusLabel(job);
    return <Pill mood={courierMoods[status]} text={status} />;
  }
  if (isCompleted(job)) return <Pill mood="good" text="✓ Completed" />;
  if (job.job_status === 'CANCELLED') return <Pill quiet text="× Cancelled" />;
  return <Pill mood="warn" text={job.job_status.replaceAll('_', ' ')} />;
}

const TripPlaces = ({ job }: { job: Job }) =>
  hasPlaces(job) ? (
    <View style={{ gap: space.s }}>
      <TripPlacesMap job={job} height={198} />
      {/* Whoever got out earlier, or never got in, wasn't there. */}
      {isCompleted(job) ? (
        <Hint text="Actual pickup and drop-off points. The travelled route is not recorded." />
      ) : null}
    </View>
  ) : (
    <View style={styles.noMap}>
      <Icon name="pin" color={VURO_BLUE} />
      <Txt center>Route map unavailable for this trip.</Txt>
    </View>
  );

function Fact({ icon, label, value }: { icon: IconName; label: string; value: string }) {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={{ flexGrow: 1, flexBasis: 120 * fontScale }}>
      <DriverPanel>
        <Icon name={icon} color={VURO_BLUE} />
        <Txt as="small" muted>
          {label}
        </Txt>
        <Txt as="value">{value}</Txt>
      </DriverPanel>
    </View>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  noMap: {
    minHeight: 120,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: VURO_PALE,
  },
});
