import { useLayoutEffect, useRef } from 'react';
import { type HostInstance, View } from 'react-native';
import type { SlideProps } from './Slide';

/** The browser's animated views draw themselves anew at every step; here the value goes straight to the element. */
export function Slide({ by, along = 'y', ...view }: SlideProps) {
  const ref = useRef<HostInstance>(null);
  useLayoutEffect(() => {
    const { style } = ref.current as unknown as HTMLElement;
    const move = (value: number) => {
      style.transform = `translate${along.toUpperCase()}(${value}px)`;
    };
    by.stopAnimation(move);
    const listener = by.addListener(({ value }) => move(value));
    return () => by.removeListener(listener);
  }, [by, along]);
  return <View {...view} ref={ref} />;
}
