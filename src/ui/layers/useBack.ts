import { use, useEffect, useEffectEvent, useState } from 'react';
import { hideKeyboard } from '../page/keyboard';
import { LayerStackContext, PlaceContext } from './stack';

let made = 0;
const next = () => ++made;

/**
 * Answers the phone's back button (in the browser, Escape) while the component's layer is the top one. An inner
 * component is asked before an outer one; a handler that returns false hands the press on.
 */
export function useBack(handler: () => unknown) {
  const stack = use(LayerStackContext);
  const { id: place } = use(PlaceContext);
  const run = useEffectEvent(handler);
  // Counted while drawing: effects run inside out, which would put the outer component first.
  const [order] = useState(next);
  useEffect(() => stack?.addBackStep({ place, order, run: () => run() }), [stack, place, order]);
}

/** For a way back on the screen: does what the phone's button does, and leaves once no step of the page is left. */
export function useWayBack(leave: () => void) {
  const stack = use(LayerStackContext);
  const { id: place } = use(PlaceContext);
  return () => {
    if (!hideKeyboard() && !stack?.stepBack(place)) leave();
  };
}
