import { StyleSheet, View } from 'react-native';
import { choiceLabel, type Job } from '../../core/records/trip';
import type { TripTracking } from '../../maps/tripTracking';
import { paymentMethodLabel } from '../../trip/payment';
import { musicLabel, otherWishes, passengers } from '../../trip/rideTexts';
import { mostStops } from '../../trip/routeChange';
import { useMinutesLeft } from '../../trip/timing';
import type { RouteRequest } from '../../trip/useRouteRequest';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import {
  ActionIcon,
  Avatar,
  Figure,
  inkOnTint,
  LinkRow,
  palest,
  SectionHeading,
  TRIP_BLUE,
  TRIP_MUTED,
  TripButton,
  TripInfoRow,
  tripGlance,
  tripLine,
  tripValue,
} from '../../ui/kits/driverTripKit';
import type { TripTab } from './DriverTripSegmentedTabs';

type Props = {
  job: Job;
  tracking: TripTracking;
  tab: TripTab;
  request: Pick<RouteRequest, 'asked' | 'change' | 'used'>;
  riderName?: string | null;
  onCall?: () => void;
  onMessage?: () => void;
  /** Messages of the rider that the driver hasn't seen. */
  unread?: number;
  onStops: () => void;
  onOptions: () => void;
  onReturnToMap: () => void;
};

/** The running ride: how long it takes, whom it carries and what they asked for. */
export function DriverTripActivePanel({ job, tracking, tab, request, riderName, ...props }: Props) {
  const destination = job.dropoff_address || 'Destination unavailable';
  return (
    <View style={styles.panel}>
      <View>
        <SectionHeading title="Trip in progress" />
        <TimeLeft tracking={tracking} />
        <View style={styles.row}>
          <Icon name="pin" size={18} color={TRIP_BLUE} />
          <Txt style={[tripGlance, styles.grow]}>{destination}</Txt>
        </View>
      </View>

      <View style={styles.row}>
        <Avatar name={riderName} />
        <View style={styles.grow}>
          <Txt style={tripValue}>{riderName || 'Assigned rider'}</Txt>
          <Txt as="small" color={TRIP_MUTED}>
            {passengers(job.passenger_count)}
          </Txt>
        </View>
        {props.onCall ? <ActionIcon name="phone" label="Call rider" onPress={props.onCall} /> : null}
        {props.onMessage ? (
          <ActionIcon name="message" label="Message rider" unread={props.unread} onPress={props.onMessage} />
        ) : null}
      </View>

      {tab === 'trip' ? (
        <View style={styles.tab}>
          <View style={styles.row}>
            <Figure style={styles.grow} label="PAYMENT" value={paymentMethodLabel(job.payment_method)} />
            <Figure
              style={styles.grow}
              label="RIDER QUOTE"
              value={job.quoted_total_cents == null ? 'Unavailable' : money(job.quoted_total_cents)}
            />
          </View>
          <Txt as="small" color={TRIP_MUTED}>
            Final fare and Driver earnings are confirmed by Vuro at completion.
          </Txt>
          <View style={styles.rule} />
          <LinkRow
            icon="pin"
            label="Stops and route changes"
            detail={
              request.asked
                ? 'Rider requested a change'
                : request.change
                  ? 'A route request is waiting for confirmation'
                  : `${request.used} of ${mostStops} added`
            }
            onPress={props.onStops}
          />
        </View>
      ) : (
        <View style={[styles.tab, styles.tinted]}>
          <TripInfoRow icon="message" label="Conversation" value={choiceLabel(job.conversation_preference)} />
          <View style={styles.rule} />
          <TripInfoRow icon="music" label="Music" value={musicLabel(job)} />
          <View style={styles.rule} />
          <TripInfoRow
            icon="info"
            label="Other requests"
            value={otherWishes(job) || 'No preference supplied'}
          />
          <Txt as="small" color={inkOnTint}>
            Safety communication remains available regardless of preferences.
          </Txt>
        </View>
      )}

      <LinkRow
        icon="sliders"
        label="Trip options"
        spoken="Ride details and trip options"
        detail="End trip early · More"
        onPress={props.onOptions}
      />
      <TripButton title="Return to Navigation" icon="navigation" onPress={props.onReturnToMap} />
      <Txt as="small" center color={TRIP_MUTED}>
        Use trip controls only while safely stopped.
      </Txt>
    </View>
  );
}

function TimeLeft({ tracking }: Pick<Props, 'tracking'>) {
  const minutes = useMinutesLeft(tracking);
  return (
    <Txt as="display" header>
      {minutes === null ? 'ETA unavailable' : `${minutes || '<1'} min remaining`}
    </Txt>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
  tab: { gap: 10 },
  tinted: { padding: 14, borderRadius: 17, backgroundColor: palest },
  rule: { height: 1, backgroundColor: tripLine },
});
