import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { ActivityPill, ActivityVehicle, compactDate } from '../activity/activityKit';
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
      <View style={styles.row}>
        <View style={styles.texts}>
          <Txt as="value">{nameOf(job.pickup_address, 'Pickup')}</Txt>
          <Txt as="value">{`to ${nameOf(job.dropoff_address, 'Destination')}`}</Txt>
        </View>
        <Icon name="chevron" size={18} color={muted} />
      </View>
      <View style={styles.row}>
        <ActivityVehicle job={job} />
        <View style={styles.texts}>
          <Txt as="small">
            {[compactDate(job, false), cents === undefined ? [] : money(cents)].flat().join(' · ')}
          </Txt>
          <ActivityPill job={job} />
        </View>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  // As high as the others in its row.
  card: {
    flexGrow: 1,
    justifyContent: 'space-between',
    gap: space.s,
    padding: space.m,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  // The wider edge lies outside, so that nothing moves.
  selected: { borderColor: accent, boxShadow: `0 0 0 1px ${accent}` },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1, gap: space.xs },
});
