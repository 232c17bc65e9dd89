import { View } from 'react-native';
import { shared } from './base/tokens';
import { Icon, type IconName } from './Icon';

type Props = {
  icon: IconName;
  /** Of the tile; the icon takes a little less than half of it. */
  size: number;
  iconSize?: number;
  color?: string;
  fill?: string;
  round?: number;
};

/** An icon on a disc, or on a square with curved corners. */
export const IconTile = ({
  icon,
  size,
  iconSize = Math.round(size * 0.45),
  color = shared.info.ink,
  fill = shared.info.fill,
  round = size / 2,
}: Props) => (
  <View
    style={{
      width: size,
      height: size,
      borderRadius: round,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: fill,
    }}
  >
    <Icon name={icon} size={iconSize} color={color} />
  </View>
);
