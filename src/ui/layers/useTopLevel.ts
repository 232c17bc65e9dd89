import { use, useSyncExternalStore } from 'react';
import { LayerStackContext, type Level, topEntry } from './stack';

/** How high the layer lies that can be reached now; nothing while that is the shell. */
export function useTopLevel(): Level | undefined {
  const stack = use(LayerStackContext);
  return (
    useSyncExternalStore(stack?.watch ?? never, () => stack && topEntry(stack.entries())?.level) ?? undefined
  );
}

export const never = () => () => undefined;
