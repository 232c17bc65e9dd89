import { StyleSheet, View } from 'react-native';
import { Path, Svg } from '../../platform/svg';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { RiderVehiclePicture } from '../../ui/pictures/RiderVehiclePicture';

// What the pages about a driver's safety are made of.

export const Status = ({ on }: { on: boolean }) => (
  <Pill mood={on ? 'good' : 'info'} text={on ? 'Enabled' : 'Disabled'} />
);

type StepProps = { number: number; icon: IconName; title: string; description: string };
export const SectionStep = ({ number, icon, title, description }: StepProps) => (
  <View style={styles.step}>
    <View style={styles.number}>
      <Txt as="value" center grow={1.3} color={shared.deepAccent}>
        {number}
      </Txt>
    </View>
    <View style={styles.grow}>
      <View style={styles.row}>
        <Icon name={icon} size={18} color={VURO_BLUE} />
        <Txt as="value" style={styles.grow}>
          {title}
        </Txt>
      </View>
      <Txt muted>{description}</Txt>
    </View>
  </View>
);

/** A car on its way to safety. */
export const RouteArt = ({ small = false }: { small?: boolean }) => (
  <View
    accessible
    role="img"
    aria-label="Illustration of a car following a route towards a safety shield"
    style={[styles.art, { height: small ? 64 : 120 }]}
  >
    <Svg width="100%" height="100%" viewBox="0 0 320 120" preserveAspectRatio="none" style={styles.road}>
      <Path d="M0 96C70 96 84 40 150 44s90 44 170 10" stroke={shared.white} strokeWidth={26} fill="none" />
      <Path
        d="M0 96C70 96 84 40 150 44s90 44 170 10"
        stroke={VURO_BLUE}
        strokeWidth={2}
        strokeDasharray="9 8"
        fill="none"
      />
    </Svg>
    <RiderVehiclePicture code="ECONOMY" width={small ? 76 : 120} height={small ? 40 : 64} />
    <IconTile icon="shield" size={small ? 40 : 64} color={shared.white} fill={VURO_BLUE} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
  step: { flexDirection: 'row', gap: space.m },
  number: {
    minWidth: 32,
    minHeight: 32,
    alignSelf: 'flex-start',
    justifyContent: 'center',
    borderRadius: radius.l,
    backgroundColor: VURO_PALE,
  },
  art: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: space.xl,
    borderRadius: radius.l,
    backgroundColor: VURO_PALE,
    overflow: 'hidden',
  },
  road: StyleSheet.absoluteFill,
});
