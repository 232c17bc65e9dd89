import { Image, StyleSheet, View } from 'react-native';
import { tones } from '../base/tokens';
import { Icon } from '../Icon';
import { AtlasPicture } from './AtlasPicture';

/** Several vehicles in one picture, and where each of them stands in it. */
const atlas = { picture: require('../../../assets/ride-vehicles-v0610.png'), width: 1024, height: 1536 };
const boxes = {
  ECONOMY: [210, 6, 610, 294],
  COMFORT: [165, 299, 710, 299],
  PREMIUM: [125, 596, 800, 298],
  XL: [115, 892, 805, 326],
  XXL: [115, 1217, 805, 319],
} as const;

const pictures = {
  BAKKIE: require('../../../assets/ride-bakkie-3d-v0990.png'),
  XL_LUXURY: require('../../../assets/ride-xl-luxury-black-v0990.png'),
  XXL_LUXURY: require('../../../assets/ride-xxl-luxury-black-v0990.png'),
} as const;

type Props = { code: string | null | undefined; width?: number; height?: number };

/** The vehicle of a ride category; a mere decoration beside the category's name. */
export const RiderVehiclePicture = ({ code, width = 94, height = 48 }: Props) => (
  <View aria-hidden style={[styles.frame, { width, height }]}>
    {has(pictures, code) ? (
      <Image source={pictures[code]} resizeMode="contain" style={{ width, height }} />
    ) : has(boxes, code) ? (
      <AtlasPicture atlas={atlas} box={boxes[code]} width={width} height={height} />
    ) : (
      <Icon name="car" size={Math.min(42, height)} color={tones.plan.muted} />
    )}
  </View>
);

const has = <T extends object>(table: T, code: unknown): code is keyof T =>
  typeof code === 'string' && Object.hasOwn(table, code);

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
