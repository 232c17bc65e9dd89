import { use, useSyncExternalStore } from 'react';
import { LayerStackContext, PlaceContext, shell, topEntry } from './stack';

/** Whether nothing lies above the layer, or the shell, in which this stands. */
export function useOnTop(): boolean {
  const stack = use(LayerStackContext);
  const { id } = use(PlaceContext);
  return useSyncExternalStore(
    stack?.watch ?? never,
    () => !stack || (topEntry(stack.entries())?.id ?? shell) === id,
  );
}

const never = () => () => undefined;
