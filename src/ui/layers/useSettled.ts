import { use, useEffect, useState, useSyncExternalStore } from 'react';
import { LayerStackContext, PlaceContext, shell, topEntry } from './stack';
import { never } from './useTopLevel';

/** People need so long to stop their finger once they see that a button has come or changed. */
const reaction = 500;

/**
 * Whether a finger can mean the button of this name: it has stood there for a moment, with nothing above it, and no bar
 * has moved it. Without a name it always can.
 */
export function useSettled(name = ''): boolean {
  const stack = use(LayerStackContext);
  const { id } = use(PlaceContext);
  const seen = useSyncExternalStore((name && stack?.watch) || never, () => {
    const entries = stack?.entries() ?? [];
    const bars = entries.filter(({ kind }) => kind === 'bar');
    return name && (topEntry(entries)?.id ?? shell) === id ? `${name} ${bars.length}` : '';
  });
  const [settled, setSettled] = useState('');
  useEffect(() => {
    if (settled === seen) return;
    const timer = setTimeout(() => setSettled(seen), reaction);
    return () => clearTimeout(timer);
  }, [settled, seen]);
  return settled === seen;
}
