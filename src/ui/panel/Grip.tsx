import type { ReactElement } from 'react';
import { GestureDetector, type PanGestureConfig, usePanGesture } from 'react-native-gesture-handler';
import type { createPanel } from './panel';

type Props = {
  panel: Pick<ReturnType<typeof createPanel>, 'drag'>;
  /**
   * When a touch is a drag. The phone goes by it without asking JavaScript; to come before a scroll view, a drag
   * has to start within 7 points.
   */
  when: Omit<PanGestureConfig, `on${string}`>;
  children: ReactElement;
};

/** A part that moves a panel. It works below a GestureHandlerRootView that stands still meanwhile. */
export function Grip({ panel, when, children }: Props) {
  const gesture = usePanGesture({ ...when, ...panel.drag });
  return <GestureDetector gesture={gesture}>{children}</GestureDetector>;
}
