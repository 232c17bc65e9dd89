import { StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';

type Props = {
  disabled: boolean;
  /** When the ride is to come, if not now */
  pickupTime: string;
  onDestination: () => void;
  onLater: () => void;
};

/** Where every ride begins: the destination, and the way to a later pickup. */
export const WhereTo = ({ disabled, pickupTime, onDestination, onLater }: Props) => (
  <View style={styles.bar}>
    <Press
      label="Where to? Choose or change a destination"
      disabled={disabled}
      onPress={onDestination}
      style={styles.destination}
    >
      <Icon name="search" size={22} color={tones.rider.accent} />
      <Txt as="heading" style={styles.words}>
        Where to?
      </Txt>
    </Press>
    <Press
      label={
        pickupTime ? `${pickupTime}: change the pickup date and time` : 'Later: choose a pickup date and time'
      }
      disabled={disabled}
      onPress={onLater}
      style={styles.later}
    >
      <Icon name="calendarClock" size={18} />
      <Txt as="small" style={styles.laterText}>
        {pickupTime || 'Later'}
      </Txt>
    </Press>
  </View>
);

const styles = StyleSheet.create({
  bar: {
    minHeight: 56,
    flexDirection: 'row',
    // With large text "Later" takes a line of its own.
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: space.s,
    borderRadius: radius.l,
    backgroundColor: '#F1F4F9',
  },
  destination: {
    flexGrow: 1,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingLeft: space.l,
  },
  words: { flexShrink: 1 },
  later: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    margin: 6,
    marginLeft: 'auto',
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  laterText: { fontWeight: '600' },
});
