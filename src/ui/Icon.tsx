import { View } from 'react-native';
import { Path, Svg } from '../platform/svg';
import { tones } from './base/tokens';
import { paths } from './icons/paths';

export type IconName = keyof typeof paths;

type Props = { name: IconName; size?: number; color?: string; filled?: boolean };

export const Icon = ({ name, size = 22, color = tones.rider.ink, filled }: Props) => (
  <LineDrawing path={paths[name]} stroke={1.8} size={size} color={color} filled={filled} />
);

type Drawing = { path: string; stroke: number; size: number; color: string; filled?: boolean };

/** Decoration only: the control around it takes the press and carries the name. */
export const LineDrawing = ({ path, stroke, size, color, filled = false }: Drawing) => (
  <View aria-hidden style={{ width: size, height: size, pointerEvents: 'none' }}>
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Path
        d={path}
        fill={filled ? color : 'none'}
        stroke={color}
        strokeWidth={stroke}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  </View>
);
