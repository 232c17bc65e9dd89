import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import { menuColours } from '../../ui/kits/riderMenuKit';

/** Three tickets, one on another. */
export const OfferTicket = () => (
  <View aria-hidden style={styles.picture}>
    <View style={[styles.ticket, { backgroundColor: '#BFD8FF', transform: [{ rotate: '35deg' }] }]} />
    <View style={[styles.ticket, { backgroundColor: '#6FA8FA', transform: [{ rotate: '-18deg' }] }]} />
    <View style={[styles.ticket, styles.front]}>
      <Txt grow={1} color={shared.white} style={styles.sign}>
        %
      </Txt>
    </View>
  </View>
);

const styles = StyleSheet.create({
  picture: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center' },
  ticket: { position: 'absolute', width: 40, height: 25, borderRadius: 6 },
  front: {
    marginTop: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: menuColours.blue,
    transform: [{ rotate: '-18deg' }, { translateY: 5 }],
  },
  sign: { fontSize: 18, lineHeight: 22, fontWeight: '800' },
});
