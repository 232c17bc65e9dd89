import { useLayoutEffect, useState } from 'react';
import { Platform, StyleSheet, View, type ViewProps } from 'react-native';
import { GestureDetector, GestureHandlerRootView, usePanGesture } from 'react-native-gesture-handler';
import { Txt } from '../ui/base/Txt';
import { shared } from '../ui/base/tokens';
import { useStill } from '../ui/motion';
import { Slide } from '../ui/panel/Slide';
import { createSlider, handleRoom } from './slider';

type Props = {
  disabled: boolean;
  /** The trip is just being ended, or something else is sent for which the slider has to wait. */
  busy?: boolean;
  /** Called for every full swipe. A driver may swipe again while the first is being sent: that must do no harm. */
  onComplete: () => void;
  label?: string;
  hint?: string;
  accentColor?: string;
};

/** Ends a trip: a swipe across nearly the whole track, so that no stray touch does it. */
export function SlideComplete({
  disabled,
  busy = false,
  onComplete,
  label = 'Slide to Complete',
  hint = 'Swipe the handle all the way right to complete this ride.',
  accentColor = '#16834D',
}: Props) {
  const now = { disabled, onComplete, still: useStill() };
  const [slider] = useState(() => createSlider(now));
  useLayoutEffect(() => slider.update(now));
  const off = disabled && !busy;
  const ink = off ? shared.off.ink : accentColor;
  const gesture = usePanGesture({ minDistance: 0, testID: 'slide-complete', ...slider.drag });
  return (
    <GestureHandlerRootView style={styles.root}>
      <GestureDetector gesture={gesture}>
        <View
          accessible
          role="button"
          aria-label={label}
          aria-disabled={disabled}
          aria-busy={busy}
          accessibilityHint={hint}
          {...withoutSwipe(label, () => disabled || onComplete())}
          onLayout={({ nativeEvent }) => slider.measure(nativeEvent.layout.width)}
          style={[styles.track, { backgroundColor: off ? shared.off.fill : accentColor }]}
        >
          <Txt center grow={1.4} color={off ? shared.off.ink : shared.white} style={styles.label}>
            {label}
          </Txt>
          <Slide by={slider.offset} along="x" style={[styles.handle, busy && styles.busy]}>
            <Txt grow={1} color={ink} style={styles.arrow}>
              ›
            </Txt>
          </Slide>
        </View>
      </GestureDetector>
    </GestureHandlerRootView>
  );
}

/** For who can't swipe: a screen reader's double tap, and the Enter key in the browser. */
const withoutSwipe = (label: string, act: () => void): ViewProps =>
  Platform.OS === 'web'
    ? { tabIndex: 0, onKeyDown: ({ nativeEvent }) => nativeEvent.key === 'Enter' && act() }
    : {
        accessibilityActions: [{ name: 'activate', label }],
        onAccessibilityAction: ({ nativeEvent }) => nativeEvent.actionName === 'activate' && act(),
      };

const styles = StyleSheet.create({
  // With no style at all, `GestureHandlerRootView` fills the page.
  root: {},
  track: {
    minHeight: 68,
    borderRadius: 34,
    justifyContent: 'center',
    paddingLeft: handleRoom + 4,
    paddingRight: 20,
    paddingVertical: 8,
  },
  // The words stay as they are: they tell what the driver waits for.
  busy: { opacity: 0.4 },
  label: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  handle: {
    position: 'absolute',
    left: 4,
    top: 4,
    bottom: 4,
    width: 56,
    borderRadius: 30,
    backgroundColor: shared.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  arrow: { fontSize: 30, lineHeight: 36 },
});
