import { StyleSheet } from 'react-native';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';

/** At the foot of every page that shows something else than the ride that runs. */
export const WayToRide = ({ onPress }: { onPress: () => void }) => (
  <Press label="Open active ride" onPress={onPress} style={styles.bar}>
    <Icon name="car" color={shared.white} />
    <Txt as="value" color={shared.white} style={styles.words}>
      Open active ride
    </Txt>
    <Icon name="chevron" size={17} color={shared.white} />
  </Press>
);

const styles = StyleSheet.create({
  bar: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    backgroundColor: tones.driver.ink,
  },
  words: { flex: 1 },
});
