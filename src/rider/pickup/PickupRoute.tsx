import { StyleSheet, View } from 'react-native';
import { type Job, type Stop, shownStops } from '../../core/records/trip';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { pickupViewStyles as colours } from '../../ui/kits/pickupKit';

type Props = {
  job: Pick<Job, 'pickup_address' | 'dropoff_address'>;
  stops?: readonly Stop[];
  compact?: boolean;
  /** Only where the ride begins, in one row. */
  pickupOnly?: boolean;
  onPress?: () => void;
};

export function PickupRoute({ job, stops = [], compact = false, pickupOnly = false, onPress }: Props) {
  const pickup = job.pickup_address || 'Pickup address unavailable';
  if (pickupOnly)
    return (
      <Press label="View pickup details" value={pickup} onPress={onPress} style={styles.pickup}>
        <Icon name="pin" size={22} color={tones.journey.accent} />
        <RouteLabel title={pickup} />
        <Icon name="chevron" size={17} color={colours.muted} />
      </Press>
    );

  const gap = compact ? 10 : 12;
  const places = [
    { id: 'pickup', title: pickup },
    ...shownStops(stops).map(({ id, address }, at) => ({ id, title: `${at + 1}. ${address}` })),
    { id: 'destination', title: job.dropoff_address || 'Destination address unavailable' },
  ];
  return (
    <View style={[{ gap }, compact && styles.compact]}>
      {places.map(({ id, title }, at) => (
        <View key={id} style={styles.place}>
          <View style={styles.marker}>
            {at === 0 ? <View style={styles.dot} /> : <Icon name="pin" size={18} color={colours.ink} />}
            {at < places.length - 1 ? <View style={[styles.way, { bottom: -gap }]} /> : null}
          </View>
          <RouteLabel title={title} />
        </View>
      ))}
    </View>
  );
}

/** An address whose first part, the place itself, stands out. */
function RouteLabel({ title }: { title: string }) {
  const [place, ...around] = title.split(' · ');
  return (
    <Txt color={colours.ink} style={styles.title}>
      {place}
      {around.length > 0 ? (
        <Txt as="small" color={colours.muted} style={styles.around}>{` · ${around.join(' · ')}`}</Txt>
      ) : null}
    </Txt>
  );
}

const styles = StyleSheet.create({
  pickup: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: colours.line,
    borderRadius: 10,
    backgroundColor: shared.white,
  },
  compact: { paddingHorizontal: 8, paddingVertical: 3 },
  place: { flexDirection: 'row', gap: space.s },
  marker: { width: 19, alignItems: 'center', paddingTop: 1 },
  dot: { width: 12, height: 12, marginVertical: 3, borderRadius: 6, backgroundColor: tones.journey.accent },
  way: { position: 'absolute', top: 20, width: 1.5, backgroundColor: '#B9C5DD' },
  title: { flex: 1, fontSize: 13, lineHeight: 20, fontWeight: '500' },
  around: { lineHeight: 20 },
});
