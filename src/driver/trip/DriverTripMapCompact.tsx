import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import type { TripTracking } from '../../maps/tripTracking';
import { useMinutesLeft } from '../../trip/timing';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { TRIP_BLUE, TRIP_MUTED } from '../../ui/kits/driverTripKit';
import { useShort } from '../../ui/useShort';

type Props = { job: Job; tracking: TripTracking; stale: boolean; onExpand: () => void };

/** What a driver sees of a running ride while the sheet is down. On short screens, the map's head says the rest. */
export function DriverTripMapCompact({ job, tracking, stale, onExpand }: Props) {
  const short = useShort();
  const minutes = useMinutesLeft(tracking);
  const arrival = minutes === null ? 'ETA unavailable' : `${Math.max(1, minutes)} min remaining`;
  return (
    <View style={styles.body}>
      <Press label="Expand active trip details" onPress={onExpand}>
        <View style={styles.row}>
          {short ? null : <IconTile icon="clock" size={46} round={14} />}
          <Txt as="title" grow={1.25} style={styles.arrival}>
            {stale ? 'Updates paused' : arrival}
          </Txt>
          {short ? null : (
            <Txt as="small" color={TRIP_BLUE}>
              Details
            </Txt>
          )}
          <Icon name="chevron" size={17} color={TRIP_BLUE} />
        </View>
        {short ? null : (
          <Txt grow={1.25} color={TRIP_MUTED}>
            {job.dropoff_address || 'Destination unavailable'}
          </Txt>
        )}
      </Press>
      {short ? null : (
        <View style={styles.status}>
          <View style={[styles.dot, { backgroundColor: stale ? '#D1A140' : TRIP_BLUE }]} />
          <Txt as="small" grow={1.25} lines={1} color={stale ? TRIP_MUTED : TRIP_BLUE}>
            {stale ? 'Trip status needs refreshing' : 'Trip in progress'}
          </Txt>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: space.s, paddingHorizontal: space.l, paddingBottom: space.s, backgroundColor: shared.white },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: space.s },
  arrival: { flex: 1 },
  status: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
