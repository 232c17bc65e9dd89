import React, { type ComponentType, lazy, type ReactNode, useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';

const arrivals = createShared(0);

/** A component whose code loads when it is first shown, somewhere inside `Awaited`. */
export const onDemand = <Props,>(load: () => Promise<ComponentType<Props>>) =>
  lazy(() => {
    const loaded = load().then((component) => ({ default: component }));
    // A frame first, for what already stands around it.
    loaded.then(
      () => requestAnimationFrame(() => setTimeout(() => arrivals.set(arrivals.get() + 1))),
      () => undefined,
    );
    return loaded;
  });

type Props = { fallback?: ReactNode; children: ReactNode };

/**
 * Shows the fallback until everything in it has loaded. React by itself leaves a fallback standing for a third of a
 * second at least; drawn anew for what arrives, it goes at once.
 */
export function Awaited({ fallback = null, children }: Props) {
  // The compiler would keep the element, and React then leaves out what is in it.
  'use no memo';
  useSyncExternalStore(arrivals.subscribe, arrivals.get);
  return <React.Suspense fallback={fallback}>{children}</React.Suspense>;
}
