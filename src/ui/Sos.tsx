import { StyleSheet } from 'react-native';
import { Press } from './base/Press';
import { Txt } from './base/Txt';
import { radius, shared } from './base/tokens';
import { Icon } from './Icon';

/** The way to help, alike on every page: nobody has to look for it. It is narrow, so that a title beside it has room. */
export const Sos = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Press label={label} onPress={onPress} style={styles.sos}>
    <Icon name="sos" color={shared.danger} />
    <Txt center color={shared.danger} grow={1.3} style={styles.letters}>
      SOS
    </Txt>
  </Press>
);

const styles = StyleSheet.create({
  sos: {
    width: 50,
    minHeight: 52,
    alignItems: 'center',
    borderWidth: 1.5,
    borderColor: shared.danger,
    borderRadius: radius.m,
    backgroundColor: shared.bad.fill,
  },
  letters: { fontSize: 14, lineHeight: 18, fontWeight: '800' },
});
