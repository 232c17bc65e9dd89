import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { tones } from './base/tokens';
import { paths } from './icons/paths';

export type IconName = keyof typeof paths;

/** Decoration only: the control around it takes the press and carries the name. */
export function Icon({
  name,
  size = 22,
  color = tones.rider.ink,
}: {
  name: IconName;
  size?: number;
  color?: string;
}) {
  return (
    <View aria-hidden style={{ width: size, height: size, pointerEvents: 'none' }}>
      <Svg width={size} height={size} viewBox="0 0 24 24">
        <Path
          d={paths[name]}
          fill="none"
          stroke={color}
          strokeWidth={1.8}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
    </View>
  );
}
