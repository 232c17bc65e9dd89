import { use, useLayoutEffect, useRef } from 'react';
import { RestingContext } from '../core/resting';
import { higher } from './layers/Layer';
import { LayerStackContext, PlaceContext, topEntry } from './layers/stack';
import { useHidden } from './Shown';

/**
 * For what opens only after a wait, such as a payment page: tells whether the person still looks at the page that asked
 * for it, with no offer, question or call for help above. `open` is for a page that opens as a layer of its own.
 */
export function useInFront(open = true): () => boolean {
  const stack = use(LayerStackContext);
  const around = use(PlaceContext).level;
  const hidden = useHidden();
  const resting = use(RestingContext);
  const shows = useRef(false);
  useLayoutEffect(() => {
    shows.current = open && !hidden && !resting;
    return () => {
      shows.current = false;
    };
  }, [open, hidden, resting]);
  return () => {
    // The page may have opened a layer for itself, which isn't above it.
    const own = higher('page', around);
    const top = (stack && topEntry(stack.entries())?.level) ?? own;
    return shows.current && higher(own, top) === own;
  };
}
