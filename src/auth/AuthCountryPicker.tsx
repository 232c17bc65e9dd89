import { StyleSheet, View } from 'react-native';
import { Row } from '../ui/base/Row';
import { Txt } from '../ui/base/Txt';
import { space } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { Layer } from '../ui/layers/Layer';
import { AuthLink } from './authKit';
import { AUTH_BLUE } from './rules';

/** South Africa is the only country, so choosing it only closes the sheet. */
export const AuthCountryPicker = ({ visible, onClose }: { visible: boolean; onClose: () => void }) => (
  <Layer kind="sheet" label="Country code" open={visible} onClose={onClose}>
    <View style={styles.card}>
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
  </Layer>
);

const styles = StyleSheet.create({
  card: { padding: 20, paddingTop: space.m },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
});
