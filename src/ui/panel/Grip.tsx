import type { ReactElement } from 'react';
import { Platform, type ViewStyle } from 'react-native';
import { GestureDetector, type PanGestureConfig, usePanGesture } from 'react-native-gesture-handler';
import type { createPanel } from './panel';

type When = Omit<PanGestureConfig, `on${string}`>;
type Props = {
  panel: Pick<ReturnType<typeof createPanel>, 'drag'>;
  /**
   * When a touch is a drag. The phone goes by it without asking JavaScript; to come before a scroll view, a drag
   * has to start within 7 points.
   */
  when: When;
  children: ReactElement;
};

/** A part that moves a panel. It works below a GestureHandlerRootView that stands still meanwhile. */
export function Grip({ panel, when, children }: Props) {
  const gesture = usePanGesture({ ...when, ...panel.drag });
  return <GestureDetector gesture={gesture}>{children}</GestureDetector>;
}

/**
 * How far to the side a finger may go before it is no drag. The phone asks this first, and of a quick thumb it may hear
 * only when that is already far up and well to the side.
 */
const aside = { failOffsetX: [-30, 30] } satisfies When;

/**
 * For a part in which something scrolls or is pressed: only a touch that goes up or down, whichever is allowed,
 * moves the panel. A list in it is left alone by allowing `down` only while it stands at its top.
 */
export function pullOf({ up, down }: { up: boolean; down: boolean }): When {
  return {
    ...aside,
    enabled: up || down,
    activeOffsetY: [up ? -pull : -never, down ? pull : never],
    failOffsetY: [up ? -never : -pull, down ? never : pull],
  };
}

/** For a handle. The edges belong to the phone's own back swipe, and a sideways finger to nobody. */
export const onHandle: When = { ...aside, activeOffsetY: [-8, 8], hitSlop: { left: -28, right: -28 } };
/** For a list that stands at its top: pulled further down, it takes the panel along. */
export const onContent: When = { ...onHandle, activeOffsetY: 6, failOffsetY: -4 };

/** The style of such a list while it stands at its top: a browser would take every touch on it for scrolling. */
export const pullable = (Platform.OS === 'web' ? { touchAction: 'pan-down' } : {}) as ViewStyle;

const pull = 6;
const never = 10_000;
