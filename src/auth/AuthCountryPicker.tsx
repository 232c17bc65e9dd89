import { use } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Row } from '../ui/base/Row';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { AuthLink } from './authKit';
import { AUTH_BLUE } from './rules';

/** South Africa is the only country, so choosing it only closes the sheet. */
export function AuthCountryPicker({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const foot = use(SafeAreaInsetsContext)?.bottom ?? 0;
  return (
    <Modal visible={visible} transparent animationType="fade" onRequestClose={onClose}>
      <View style={styles.shade}>
        <View style={[styles.card, { paddingBottom: foot + space.l }]}>
          <View style={styles.header}>
            <Txt as="heading" header>
              Country code
            </Txt>
            <AuthLink onPress={onClose}>Close</AuthLink>
          </View>
          <Row
            title="South Africa"
            value="+27"
            end={<Icon name="check" color={AUTH_BLUE} />}
            label="South Africa +27, selected"
            selected
            last
            onPress={onClose}
          />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  shade: { flex: 1, justifyContent: 'flex-end', alignItems: 'center', backgroundColor: shared.scrim },
  card: {
    width: '100%',
    maxWidth: 520,
    padding: 20,
    paddingTop: space.m,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: shared.white,
  },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
});
