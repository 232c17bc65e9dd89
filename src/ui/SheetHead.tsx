import { StyleSheet, View } from 'react-native';
import { Txt } from './base/Txt';
import { space } from './base/tokens';
import { TextLink } from './TextLink';

type Props = { title: string; onClose: () => void; closeLabel?: string };

export const SheetHead = ({ title, onClose, closeLabel }: Props) => (
  <View style={styles.head}>
    <Txt as="heading" header style={styles.title}>
      {title}
    </Txt>
    <TextLink title="Close" label={closeLabel} onPress={onClose} />
  </View>
);

const styles = StyleSheet.create({
  head: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingTop: space.s,
    paddingHorizontal: space.l,
  },
  title: { flex: 1 },
});
