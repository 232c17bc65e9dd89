import { Animated } from 'react-native';
import type { PanGestureConfig } from 'react-native-gesture-handler';
import { useNativeDriver } from '../ui/motion';

/** The handle's own width with the gaps at both ends: a track is this much longer than the way to go. */
export const handleRoom = 64;

/** Whether a released swipe went nearly the whole way. */
export const deliberateFinish = (dx: number, width: number) =>
  Number.isFinite(dx) &&
  Number.isFinite(width) &&
  width >= 150 &&
  dx >= 0.85 * Math.max(1, width - handleRoom);

type Now = { disabled: boolean; still: boolean; onComplete: () => void };

/** A handle that follows the finger, completes near the end, and always comes back. Moving it asks nothing of React. */
export function createSlider(first: Now) {
  let now = first;
  let width = 300;
  const offset = new Animated.Value(0, { useNativeDriver });

  const back = () => {
    if (now.still) offset.setValue(0);
    else Animated.spring(offset, { toValue: 0, tension: 90, friction: 16, useNativeDriver }).start();
  };

  const drag = {
    onActivate: () => offset.stopAnimation(),
    onUpdate: ({ translationX }) => {
      if (!now.disabled) offset.setValue(Math.min(Math.max(0, translationX), width - handleRoom));
    },
    onDeactivate: ({ translationX, canceled }) => {
      back();
      if (!canceled && !now.disabled && deliberateFinish(translationX, width)) now.onComplete();
    },
  } satisfies PanGestureConfig;

  return {
    offset,
    drag,
    measure(measured: number) {
      if (measured > 0) width = measured;
    },
    update(next: Now) {
      if (next.disabled !== now.disabled) {
        offset.stopAnimation();
        offset.setValue(0);
      }
      now = next;
    },
  };
}
