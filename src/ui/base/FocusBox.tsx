import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type HostInstance, type StyleProp, View, type ViewStyle } from 'react-native';
import { useReveal } from '../page/Scroll';

type Props = {
  error?: string;
  onFocused?: (focused: boolean) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * Holds a text input with its label and its error. While the input has the focus all of it stays above the
 * keyboard, also when an error comes.
 */
export function FocusBox({ error, onFocused, style, children }: Props) {
  const box = useRef<HostInstance>(null);
  const [focused, setFocused] = useState(false);
  const reveal = useReveal();
  const turn = (on: boolean) => {
    setFocused(on);
    onFocused?.(on);
    reveal(on ? box.current : null);
  };
  const grown = useEffectEvent((_error?: string) => {
    if (focused) reveal(box.current);
  });
  useEffect(() => grown(error), [error]);
  return (
    <View ref={box} onFocus={() => turn(true)} onBlur={() => turn(false)} style={style}>
      {children}
    </View>
  );
}
