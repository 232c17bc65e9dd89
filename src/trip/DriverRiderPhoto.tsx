import { StyleSheet, View } from 'react-native';
import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { IconTile } from '../ui/IconTile';
import { TRIP_MUTED, tripValue } from './driverTripKit';

/** Whom the driver looks out for. */
export const DriverRiderPhoto = ({ riderName }: { riderName?: string | null }) => (
  <View style={styles.row}>
    <IconTile icon="user" size={52} />
    <View style={styles.names}>
      <Txt lines={1} style={tripValue}>
        {riderName?.trim() || 'Assigned rider'}
      </Txt>
      <Txt as="small" color={TRIP_MUTED}>
        Confirm booking name at pickup
      </Txt>
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  names: { flex: 1 },
});
