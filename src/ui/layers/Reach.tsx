import { type ReactNode, use, useLayoutEffect, useRef, useState } from 'react';
import { AccessibilityInfo, type HostInstance, StyleSheet, View } from 'react-native';
import { shut } from '../base/shut';
import { createPlace, LayerStackContext, type Level, PlaceContext } from './stack';

export type ReachProps = {
  id: string;
  level?: Level;
  label?: string;
  top: boolean;
  /** It isn't drawn, and lets every touch through. */
  resting?: boolean;
  children: ReactNode;
};

/**
 * The shell or a layer, as a screen reader meets it: only the top one can be reached. It takes the focus when it
 * comes to the top, and gives it to the control that was pressed last when it comes there again.
 */
export function Reach({ id, level, label, top, resting, children }: ReachProps) {
  const start = useRef<HostInstance>(null);
  const stack = use(LayerStackContext);
  const [place] = useState(() => createPlace(id, level));

  useLayoutEffect(() => {
    const control = place.recall() ?? start.current;
    if (!top || !control) return;
    // A view that has only just come is not yet known to the screen reader.
    const soon = setTimeout(() => AccessibilityInfo.sendAccessibilityEvent(control, 'focus'), 100);
    return () => clearTimeout(soon);
  }, [top, place]);

  return (
    <View
      {...shut(!top)}
      aria-modal={top && Boolean(label)}
      onAccessibilityEscape={stack?.back}
      onFocus={(event) => place.remember(event.target as unknown as HostInstance)}
      style={[StyleSheet.absoluteFill, resting && { display: 'none' }]}
    >
      {/* A screen reader stands on a control, never on a view with controls inside. */}
      {label ? <View ref={start} accessible aria-label={label} style={styles.start} /> : null}
      <PlaceContext value={place}>{children}</PlaceContext>
    </View>
  );
}

const styles = StyleSheet.create({ start: { position: 'absolute', width: 1, height: 1 } });
