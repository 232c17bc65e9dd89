import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { hasDriver } from '../../core/records/trip';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { money, shortMoney } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { PickupButton } from '../../ui/kits/pickupKit';
import { TextLink } from '../../ui/TextLink';
import { ActivityPill, ActivityRoute, ActivityVehicle, compactDate } from './activityKit';
import {
  type ActivityJob,
  activityFare,
  activityScheduled,
  activityService,
  activityStatus,
  filterLabels,
} from './activityRules';

const { muted, line } = tones.journey;

type Props = {
  job: ActivityJob;
  /** The trip runs or is to come. */
  upcoming: boolean;
  /** The seats of the ride's category. */
  capacity?: number;
  /** Who drives. */
  assignment?: ReactNode;
  onOpen: () => void;
  onManage: () => void;
  onRebook: () => void;
};

export function ActivityTripCard({ job, upcoming, capacity, assignment, ...act }: Props) {
  const scheduled = activityScheduled(job);
  const open = scheduled ? act.onManage : act.onOpen;
  const status = activityStatus(job);
  const service = activityService(job);
  const order = job.order_category ? filterLabels[job.order_category] : undefined;
  const parcel = job.service_code === 'SEND';
  const narrow = useWindowDimensions().width < 375;
  const picture = upcoming && !narrow ? { width: 120, height: 69 } : { width: narrow ? 96 : 108, height: 58 };
  return (
    <View testID={`activity-trip-${job.id}`} style={styles.card}>
      <Press
        label={`View details, ${job.dropoff_address || 'trip'}, ${status}`}
        onPress={open}
        style={styles.top}
      >
        <View style={styles.head}>
          <ActivityPill job={job} />
          <Txt as="small" muted lines={2} style={styles.date}>
            {compactDate(job, upcoming)}
          </Txt>
        </View>
        <ActivityRoute job={job} />
      </Press>
      <Press label={`Open ${service} trip details`} onPress={open} style={styles.vehicle}>
        {/* Any picture of another car would mislead a rider who looks for this one. */}
        {hasDriver(job) && !parcel ? (
          <IconTile icon="car" size={narrow ? 56 : 68} iconSize={narrow ? 36 : 44} round={radius.l} />
        ) : (
          <ActivityVehicle job={job} {...picture} />
        )}
        <View style={styles.ride}>
          <Txt as="value">{!upcoming && order ? `${service} · ${order}` : service}</Txt>
          <View style={styles.facts}>
            {parcel ? null : <PassengerCount job={job} capacity={capacity} />}
            {upcoming && order ? (
              <>
                <Icon name="work" size={16} color={muted} />
                <Txt as="small">{order}</Txt>
              </>
            ) : null}
          </View>
          {upcoming ? assignment : null}
        </View>
      </Press>
      {upcoming || parcel ? null : <Fare job={job} onOpen={act.onOpen} onRebook={act.onRebook} />}
      {upcoming ? (
        <View style={styles.actions}>
          <PickupButton title={scheduled ? 'Manage' : 'Return to trip'} onPress={open} />
        </View>
      ) : parcel ? (
        <Txt as="small" muted style={styles.note}>
          Repeat delivery is not available here.
        </Txt>
      ) : null}
    </View>
  );
}

function PassengerCount({ job, capacity }: Pick<Props, 'job' | 'capacity'>) {
  const booked = job.passenger_count;
  const [count, label] =
    Number.isSafeInteger(booked) && Number(booked) > 0
      ? [`${booked}`, `${booked} passengers booked`]
      : capacity
        ? [`≤ ${capacity}`, `Capacity up to ${capacity} passengers`]
        : ['—', 'Passenger count unavailable'];
  return (
    <View role="img" aria-label={label} style={styles.facts}>
      <Icon name="user" size={16} color={muted} />
      <Txt as="small">{count}</Txt>
    </View>
  );
}

function Fare({ job, onOpen, onRebook }: Pick<Props, 'job' | 'onOpen' | 'onRebook'>) {
  const { label, cents } = activityFare(job);
  const inReview = job.ending_disposition === 'REVIEW_PENDING';
  const amount = cents === 0 ? 'No charge' : cents === undefined ? 'Unavailable' : shortMoney(cents);
  return (
    <View style={styles.fare}>
      <Press
        label={`View recorded fare details. ${label}: ${cents === undefined ? 'not confirmed' : money(cents)}`}
        onPress={onOpen}
      >
        <Txt as="value">{inReview ? 'Pending' : amount}</Txt>
        {inReview ? (
          <Txt as="small" muted>
            Under review
          </Txt>
        ) : null}
      </Press>
      <TextLink
        title="Rebook"
        label={`Rebook trip to ${job.dropoff_address || 'destination'}`}
        onPress={onRebook}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderColor: line, borderRadius: radius.l, backgroundColor: shared.white },
  top: { gap: space.m, padding: space.l, paddingBottom: space.m },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
  },
  date: { flexShrink: 1 },
  vehicle: {
    paddingHorizontal: space.l,
    paddingBottom: space.m,
    flexDirection: 'row',
    justifyContent: 'flex-start',
    alignItems: 'center',
    gap: space.m,
  },
  ride: { flex: 1, gap: 2 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.xs },
  fare: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.l,
    paddingHorizontal: space.l,
    paddingVertical: space.xs,
    borderTopWidth: 1,
    borderTopColor: line,
  },
  actions: {
    padding: space.m,
    borderTopWidth: 1,
    borderTopColor: line,
  },
  note: { paddingHorizontal: space.l, paddingBottom: space.m },
});
