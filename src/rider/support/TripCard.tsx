import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { ActivityPill, ActivityVehicle } from '../activity/activityKit';
import { activityFare } from '../activity/activityRules';

const { accent, muted } = tones.journey;

/** The first part of an address is enough to tell one trip from another. */
const nameOf = (address: string | null | undefined, missing: string) => address?.split(' · ')[0] || missing;

type Props = { job: Job; selected: boolean; onPress: () => void };

/** One of the rider's trips, to be named in a case. */
export function TripCard({ job, selected, onPress }: Props) {
  const { cents } = activityFare(job);
  return (
    <Press
      label={`Select trip to ${job.dropoff_address || 'destination'}`}
      selected={selected}
      onPress={onPress}
      style={[styles.card, selected && styles.selected]}
    >
      <ActivityVehicle job={job} />
      <View style={styles.texts}>
        {/* A line each: where the trip went must never be cut off by where it began. */}
        <View>
          <Txt as="value" lines={1}>
            {nameOf(job.pickup_address, 'Pickup')}
          </Txt>
          <Txt as="value" lines={1}>
            {`to ${nameOf(job.dropoff_address, 'Destination')}`}
          </Txt>
        </View>
        {cents === undefined ? null : <Txt as="small">{money(cents)}</Txt>}
        <ActivityPill job={job} />
      </View>
      <Icon name="chevron" size={18} color={muted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.m,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  // The wider edge lies outside, so that nothing moves.
  selected: { borderColor: accent, boxShadow: `0 0 0 1px ${accent}` },
  texts: { flexGrow: 1, flexShrink: 1, gap: space.xs },
});
