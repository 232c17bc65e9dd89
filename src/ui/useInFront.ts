import { use, useLayoutEffect, useRef } from 'react';
import { RestingContext } from '../core/resting';
import { LayerStackContext, levels, PlaceContext, topEntry } from './layers/stack';
import { useHidden } from './Shown';

/**
 * For what opens only after a wait, such as a payment page: tells whether the person still looks at the page that asked
 * for it, with no offer, question or call for help above. `open` is for a page that opens as a layer of its own.
 */
export function useInFront(open = true): () => boolean {
  const stack = use(LayerStackContext);
  const { level = 'page' } = use(PlaceContext);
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
    const top = stack && topEntry(stack.entries())?.level;
    return shows.current && !(top && levels.indexOf(top) > levels.indexOf(level));
  };
}
