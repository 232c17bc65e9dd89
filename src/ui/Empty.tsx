import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Txt } from './base/Txt';
import { shared, space } from './base/tokens';
import { Icon, type IconName } from './Icon';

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
    <View
      style={{
        width: 72,
        height: 72,
        borderRadius: 36,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: shared.info.fill,
      }}
    >
      <Icon name={icon} size={32} color={shared.info.ink} />
    </View>
    <Txt as="heading" header center>
      {title}
    </Txt>
    <Txt muted center style={{ maxWidth: 360 }}>
      {text}
    </Txt>
    {children}
  </View>
);
