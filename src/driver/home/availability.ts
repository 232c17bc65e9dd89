import { Animated } from 'react-native';
import type { PanGestureConfig } from 'react-native-gesture-handler';
import { useNativeDriver } from '../../ui/motion';

export const clampAvailabilityProgress = (progress: number) => Math.max(0, Math.min(1, progress));

/** Whether a driver who lets the slider's thumb go there wants to be online. */
export const onlineFromAvailabilityProgress = (progress: number) => clampAvailabilityProgress(progress) > 0.5;

export const thumb = { size: 39, inset: 7 };

type Now = {
  /** The side on which the thumb belongs: right for online. */
  online: boolean;
  usable: boolean;
  still: boolean;
  onChange: (online: boolean) => void;
  /** The driver tapped the thumb, in place of sliding it. */
  onTap: () => void;
};

/** The thumb of the availability slider. Moving it asks nothing of React. */
export function createThumb(first: Now) {
  let now = first;
  let travel = travelIn(200);
  let from = 0;
  let slid = false;
  const offset = new Animated.Value(first.online ? travel : 0, { useNativeDriver });

  const rest = (duration = 170) =>
    Animated.timing(offset, {
      toValue: now.online ? travel : 0,
      duration: now.still ? 0 : duration,
      useNativeDriver,
    }).start();
  const progress = (dx: number) => clampAvailabilityProgress(from + dx / travel);

  const drag = {
    onBegin: () => {
      slid = false;
    },
    onActivate: () => {
      slid = true;
      from = now.online ? 1 : 0;
      offset.stopAnimation();
    },
    onUpdate: ({ translationX }) => {
      if (now.usable) offset.setValue(progress(translationX) * travel);
    },
    onDeactivate: ({ translationX, canceled }) => {
      const wanted = onlineFromAvailabilityProgress(progress(translationX));
      if (!canceled && now.usable && wanted !== now.online) now.onChange(wanted);
      else rest();
    },
    onFinalize: () => {
      if (!slid && now.usable) now.onTap();
    },
  } satisfies PanGestureConfig;

  return {
    offset,
    drag,
    measure(width: number) {
      if (width <= 0) return;
      travel = travelIn(Math.round(width));
      rest(0);
    },
    update(next: Now) {
      const moves = next.online !== now.online;
      now = next;
      if (moves) rest();
    },
  };
}

const travelIn = (width: number) => Math.max(1, width - 2 * thumb.inset - thumb.size);
