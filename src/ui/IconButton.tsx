import { Press, type PressProps } from './base/Press';
import { Icon, type IconName } from './Icon';

type Props = Omit<PressProps, 'children' | 'role'> & { icon: IconName; size?: number; color?: string };

/** An icon with the room around it that a finger needs. */
export const IconButton = ({ icon, size, color, style, ...press }: Props) => (
  <Press {...press} style={[{ alignItems: 'center' }, style]}>
    <Icon name={icon} size={size} color={color} />
  </Press>
);
