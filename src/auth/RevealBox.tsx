import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react';
import { type HostInstance, type StyleProp, View, type ViewStyle } from 'react-native';
import { useReveal } from '../ui/page/Scroll';
import type { Input } from './inputs';

type Props = { ref?: Ref<Input>; style?: StyleProp<ViewStyle>; children: ReactNode };

/** A field without a text input: in place of the focus, it is brought into sight. */
export function RevealBox({ ref, style, children }: Props) {
  const box = useRef<HostInstance>(null);
  const reveal = useReveal();
  useImperativeHandle(ref, () => ({ focus: () => reveal(box.current) }));
  return (
    <View ref={box} style={style}>
      {children}
    </View>
  );
}
