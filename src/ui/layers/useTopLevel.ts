import { use, useSyncExternalStore } from 'react';
import { LayerStackContext, type Level, PlaceContext, shell, topEntry } from './stack';

/** How high the layer lies that can be reached now; nothing while that is the shell. */
export function useTopLevel(): Level | undefined {
  const stack = use(LayerStackContext);
  return (
    useSyncExternalStore(stack?.watch ?? never, () => stack && topEntry(stack.entries())?.level) ?? undefined
  );
}

/** Whether this place can be reached now: no layer covers it, and no page around it is hidden. */
export function useReached(): boolean {
  const stack = use(LayerStackContext);
  const { id } = use(PlaceContext);
  const top = () => (stack && topEntry(stack.entries())?.id) ?? shell;
  return useSyncExternalStore(stack?.watch ?? never, top) === id;
}

/** Whether a menu, or a page that it opened, lies over the screen. */
export function useMenuOpen(): boolean {
  const stack = use(LayerStackContext);
  const open = () => stack?.entries().some(({ level, leaving }) => level === 'menu' && !leaving) ?? false;
  return useSyncExternalStore(stack?.watch ?? never, open);
}

export const never = () => () => undefined;
