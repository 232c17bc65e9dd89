import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { type HostInstance, View } from 'react-native';
import { useReveal } from './Scroll';

/** Something that comes at a place of its page which may be out of sight: the page scrolls there. */
export function InSight({ children }: { children: ReactNode }) {
  const box = useRef<HostInstance>(null);
  const reveal = useReveal();
  const forget = useEffectEvent(() => reveal(null));
  useEffect(() => () => forget(), []);
  return (
    <View ref={box} onLayout={() => reveal(box.current)}>
      {children}
    </View>
  );
}

/** A part of the page to which something at its foot leads: each new turn scrolls there. */
export function Spot({ turn, children }: { turn: number; children: ReactNode }) {
  const box = useRef<HostInstance>(null);
  const reveal = useReveal();
  const show = useEffectEvent(() => reveal(box.current));
  useEffect(() => {
    if (turn > 0) show();
  }, [turn]);
  return <View ref={box}>{children}</View>;
}
