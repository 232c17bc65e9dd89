import { StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { palest, TRIP_BLUE, TRIP_INK, tripLine } from '../../ui/kits/driverTripKit';

export type TripTab = 'trip' | 'preferences';
type Props = { tab: TripTab; onTab: (tab: TripTab) => void };

const tabs = [
  ['trip', 'Trip details'],
  ['preferences', 'Preferences'],
] as const;

export const DriverTripSegmentedTabs = ({ tab, onTab }: Props) => (
  <View role="tablist" style={styles.row}>
    {tabs.map(([id, title]) => {
      const on = id === tab;
      return (
        <Press
          key={id}
          role="tab"
          label={title}
          selected={on}
          onPress={() => onTab(id)}
          style={[styles.tab, on && styles.on]}
        >
          <Txt grow={1.2} center color={on ? TRIP_BLUE : TRIP_INK} style={{ fontWeight: on ? '800' : '700' }}>
            {title}
          </Txt>
        </Press>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    marginHorizontal: space.l,
    marginBottom: space.m,
    borderRadius: 16,
    backgroundColor: palest,
  },
  tab: { flex: 1, minHeight: 56, borderRadius: 16, borderWidth: 1, borderColor: 'transparent' },
  on: { borderColor: tripLine, backgroundColor: shared.white },
});
