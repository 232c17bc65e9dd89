import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { radius, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { Pill } from '../../ui/Pill';
import { TextLink } from '../../ui/TextLink';
import type { ActiveDestination, DestinationSettings } from '../destination/destination';
import { destinationDetail } from './homeAnswers';

type Props = {
  settings: Pick<DestinationSettings, 'active' | 'remaining_seconds'>;
  active: ActiveDestination;
  noOffers: boolean;
  onChange: () => void;
  onTurnOff: () => void;
};

/** Says that only trips towards one place are offered, and ends that. */
export const DestinationCard = ({ settings, active, noOffers, onChange, onTurnOff }: Props) => (
  <View style={styles.card}>
    <View style={styles.row}>
      <Icon name="home" size={20} color={tones.driver.accent} />
      <Txt as="value" style={styles.fill}>
        Heading towards {active.label}
      </Txt>
      {active.mode === 'AUTO_HOME' ? <Pill text="Automatic" /> : null}
    </View>
    <Txt as="small" muted>
      {destinationDetail(settings)}
    </Txt>
    <Txt as="small">
      {noOffers ? 'No trips towards your destination right now.' : `Only requests towards ${active.label}`}
    </Txt>
    <View style={[styles.row, styles.ways]}>
      <TextLink title="Change" label="Change destination" onPress={onChange} />
      <TextLink title="Turn off" label="Turn off destination filter" onPress={onTurnOff} />
    </View>
  </View>
);

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: space.l,
    paddingTop: space.m,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.driver.line,
  },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
  ways: { justifyContent: 'flex-end', columnGap: space.l },
  fill: { flexGrow: 1, flexShrink: 1, flexBasis: 160 },
});
