import { createContext, type ReactNode, type Ref, use, useEffect, useEffectEvent, useRef } from 'react';
import { type HostInstance, View } from 'react-native';
import { useWish } from '../../core/useWish';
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

export type SpotWish = { wanted: boolean; onShown: () => void };
type SpotProps = SpotWish & { children: ReactNode };

const AimContext = createContext<Ref<HostInstance>>(null);

/** A part of the page to which a button elsewhere on it leads: the page scrolls there when it is wanted. */
export function Spot({ wanted, onShown, children }: SpotProps) {
  const box = useRef<HostInstance>(null);
  const aim = useRef<HostInstance>(null);
  const reveal = useReveal();
  useWish(wanted, () => {
    reveal(aim.current ?? box.current);
    onShown();
  });
  return (
    <View ref={box}>
      <AimContext value={aim}>{children}</AimContext>
    </View>
  );
}

/** Within a spot that a screen may not hold, what the button means: the page scrolls here while it is there. */
export const Aim = ({ children }: { children: ReactNode }) => <View ref={use(AimContext)}>{children}</View>;
