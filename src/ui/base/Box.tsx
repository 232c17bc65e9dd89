import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { radius, shared, space } from './tokens';

export const Box = ({
  pad = space.l,
  gap = space.m,
  round = radius.l,
  border,
  fill = shared.white,
  style,
  children,
}: {
  pad?: number;
  gap?: number;
  round?: number;
  border?: string;
  fill?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}) => (
  <View
    style={[
      {
        padding: pad,
        gap,
        borderRadius: round,
        backgroundColor: fill,
        borderWidth: border ? 1 : 0,
        borderColor: border,
      },
      style,
    ]}
  >
    {children}
  </View>
);
