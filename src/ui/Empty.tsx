import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Txt } from './base/Txt';
import { space } from './base/tokens';
import type { IconName } from './Icon';
import { IconTile } from './IconTile';

/** A page, or a part of one, that has nothing to show yet. */
export const Empty = ({
  icon,
  title,
  text,
  children,
}: {
  icon: IconName;
  title: string;
  text: string;
  children?: ReactNode;
}) => (
  <View
    style={{ alignItems: 'center', gap: space.m, paddingVertical: space.xxl, paddingHorizontal: space.l }}
  >
    <IconTile icon={icon} size={72} />
    <Txt as="heading" header center>
      {title}
    </Txt>
    <Txt muted center style={{ maxWidth: 360 }}>
      {text}
    </Txt>
    {children}
  </View>
);
