import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { choiceLabel, type Job } from '../../core/records/trip';
import { paymentMethodLabel } from '../../trip/payment';
import { bookedFor, musicLabel, otherWishes, passengers } from '../../trip/rideTexts';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import {
  ActionIcon,
  Avatar,
  Chip,
  Figure,
  inkOnTint,
  LinkRow,
  palest,
  RouteTimeline,
  SectionHeading,
  TRIP_BLUE,
  TRIP_MUTED,
  TripTopbar,
  tripLine,
  tripValue,
} from '../../ui/kits/driverTripKit';
import { FootedPage } from '../../ui/page/FootedPage';

type Props = {
  job: Job;
  riderName?: string | null;
  plate?: string | null;
  /** How long the driver has waited; nothing before the arrival. */
  waitingLabel?: string;
  canCall?: boolean;
  onBack: () => void;
  onSafety: () => void;
  onCall: () => void;
  onMessage?: () => void;
  unread?: number;
  onStops?: () => void;
  onCancel?: () => void;
  children?: ReactNode;
};

/** All that the booking says, for a driver on the way to the rider. */
export function DriverPickupDetailsView({ job, canCall = false, ...props }: Props) {
  const wishes = otherWishes(job);
  const booked = bookedFor(job.scheduled_pickup_at);
  return (
    <FootedPage top={<TripTopbar title="Ride details" onBack={props.onBack} onSafety={props.onSafety} />}>
      <View style={styles.rider}>
        <View style={styles.row}>
          <Avatar name={props.riderName} size={50} />
          <View style={styles.grow}>
            <Txt style={tripValue}>{props.riderName || 'Assigned rider'}</Txt>
            <Txt as="small" color={inkOnTint}>
              {`${job.vehicle_tier_code || 'Assigned ride'} · ${passengers(job.passenger_count)}`}
            </Txt>
          </View>
          <ActionIcon name="phone" label="Call rider" disabled={!canCall} onPress={props.onCall} />
          {props.onMessage ? (
            <ActionIcon
              name="message"
              label="Message rider"
              unread={props.unread}
              onPress={props.onMessage}
            />
          ) : null}
        </View>
        {props.waitingLabel ? (
          <View style={[styles.row, styles.waiting]}>
            <Icon name="clock" size={18} color={TRIP_BLUE} />
            <Txt as="small" style={styles.shrink}>{`Waiting for rider · ${props.waitingLabel}`}</Txt>
          </View>
        ) : null}
      </View>

      <SectionHeading title="Your route" />
      {booked ? <Txt style={tripValue}>{booked}</Txt> : null}
      <RouteTimeline pickup={job.pickup_address} destination={job.dropoff_address} />

      <View style={styles.rule} />
      <SectionHeading title="Rider preferences" />
      <View style={styles.chips}>
        <Chip icon="message" label={choiceLabel(job.conversation_preference)} />
        <Chip icon="music" label={musicLabel(job)} />
      </View>
      {wishes ? (
        <View style={[styles.row, styles.notes]}>
          <Icon name="info" size={18} color={TRIP_BLUE} />
          <Txt style={styles.grow}>{wishes}</Txt>
        </View>
      ) : (
        <Txt as="small" color={TRIP_MUTED}>
          No other instructions supplied.
        </Txt>
      )}

      <View style={styles.rule} />
      <SectionHeading title="Trip summary" />
      <View style={styles.chips}>
        <Figure style={styles.tile} label="PAYMENT" value={paymentMethodLabel(job.payment_method)} />
        <Figure
          style={styles.tile}
          label="RIDER QUOTE"
          value={job.quoted_total_cents == null ? 'Unavailable' : money(job.quoted_total_cents)}
        />
      </View>
      {props.plate ? <Txt>{`Assigned vehicle registration: ${props.plate}`}</Txt> : null}
      <Txt as="small" color={TRIP_MUTED}>
        Vuro confirms the final fare and Driver earnings at the end of the trip.
      </Txt>

      {props.onStops || props.onCancel ? (
        <View>
          <SectionHeading title="Trip options" />
          {props.onStops ? (
            <LinkRow
              icon="pin"
              label="Stops and route changes"
              detail="Requests require agreement and server confirmation"
              onPress={props.onStops}
            />
          ) : null}
          {props.onCancel ? (
            <LinkRow
              danger
              icon="closeCircle"
              label="Cancel my assignment"
              detail="This may return the booking for reassignment"
              onPress={props.onCancel}
            />
          ) : null}
        </View>
      ) : null}
      {props.children}
    </FootedPage>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
  shrink: { flexShrink: 1 },
  rider: { gap: space.m, padding: 14, borderRadius: 17, backgroundColor: shared.info.fill },
  waiting: { padding: 10, borderRadius: 12, backgroundColor: shared.white },
  rule: { height: 1, backgroundColor: tripLine },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  notes: { padding: 14, borderRadius: 14, backgroundColor: palest },
  tile: { flexGrow: 1, flexBasis: 130, padding: 14, borderRadius: 14, backgroundColor: palest },
});
