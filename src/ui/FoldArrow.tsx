import { View } from 'react-native';
import { Icon } from './Icon';

type Props = { open: boolean; color: string; size?: number };

/** Stands beside what unfolds below it: down while it is closed, up while it is open. */
export const FoldArrow = ({ open, color, size = 18 }: Props) => (
  <View style={{ transform: [{ rotate: open ? '-90deg' : '90deg' }] }}>
    <Icon name="chevron" size={size} color={color} />
  </View>
);
