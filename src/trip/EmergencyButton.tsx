import { StyleSheet } from 'react-native';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { radius, shared } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { shadow } from '../ui/page/layout';

const red = '#FF2D32';

export const EmergencyButton = ({ onPress }: { onPress: () => void }) => (
  <Press label="Emergency / SOS" onPress={onPress} style={styles.sos}>
    <Icon name="alert" color={red} />
    <Txt as="value" center color={red} grow={1.3}>
      SOS
    </Txt>
  </Press>
);

const styles = StyleSheet.create({
  sos: {
    width: 54,
    minHeight: 58,
    alignItems: 'center',
    borderWidth: 1,
    borderColor: red,
    borderRadius: radius.l,
    backgroundColor: shared.white,
    ...shadow,
  },
});
