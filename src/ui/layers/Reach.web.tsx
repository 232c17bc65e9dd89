import { useLayoutEffect, useRef, useState } from 'react';
import { type HostInstance, StyleSheet, View } from 'react-native';
import { noRing } from '../base/noRing';
import { shut } from '../base/shut';
import type { ReachProps } from './Reach';
import { createPlace, PlaceContext } from './stack';

/** As on phones, and for the keyboard too. */
export function Reach({ id, level, label, top, resting, children }: ReachProps) {
  const room = useRef<HostInstance>(null);
  const [place] = useState(() => createPlace(id, level));

  useLayoutEffect(() => {
    const element = room.current as unknown as HTMLElement;
    if (!top || element.contains(document.activeElement)) return;
    const control = place.recall() ?? (label ? room.current : null);
    (control as unknown as HTMLElement | null)?.focus({ preventScroll: true });
  }, [top, label, place]);

  return (
    <View
      {...shut(!top)}
      tabIndex={label ? -1 : undefined}
      ref={room}
      role={label ? 'dialog' : undefined}
      aria-modal={label ? true : undefined}
      aria-label={label}
      onFocus={(event) => place.remember(event.target as unknown as HostInstance)}
      style={[StyleSheet.absoluteFill, noRing, resting && { display: 'none' }]}
    >
      <PlaceContext value={place}>{children}</PlaceContext>
    </View>
  );
}
