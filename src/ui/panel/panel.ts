import { Animated, type GestureResponderHandlers, PanResponder } from 'react-native';
import { useNativeDriver } from '../motion';

export type PanelRules<P extends string> = {
  /** Visible height of the panel at each position, lowest first. */
  stops: Readonly<Record<P, number>>;
  /** Whether a touch is a drag as soon as it begins; a handle that can also be tapped leaves this out. */
  claimsTouch?: boolean;
  /** Whether a moving touch becomes a drag. */
  claims: (move: { dx: number; dy: number; x: number }) => boolean;
  /** Where a released drag comes to rest: `height` is what would be visible, `vy` points per ms, downward positive. */
  rest: (height: number, vy: number, from: P) => P;
  /** A drag that the phone takes away rests like a released one; else the panel goes back to where it was. */
  takenRests?: boolean;
  spring: { tension: number; friction: number } | { damping: number; stiffness: number; mass: number };
  /** A change of position lands at once; only a release that keeps it springs. */
  jumps?: boolean;
  still: boolean;
};

/** A panel as tall as its highest stop, pushed down by `offset`. Moving it asks nothing of React. */
export function createPanel<P extends string>(
  first: P,
  firstRules: PanelRules<P>,
  onPosition: (to: P) => void,
) {
  let rules = firstRules;
  let position = first;
  let dragging = false;
  let held = 0;
  let ended = 0;
  const heights = () => Object.values<number>(rules.stops);
  const highest = () => Math.max(...heights());
  const offsetAt = (to: P) => highest() - rules.stops[to];
  let target = offsetAt(first);
  const offset = new Animated.Value(target, { useNativeDriver });
  const shield = new Animated.Value(away, { useNativeDriver });

  function drag(on: boolean) {
    dragging = on;
    shield.setValue(on ? 0 : away);
  }
  function settle(to: P) {
    const moves = to !== position;
    drag(false);
    position = to;
    target = offsetAt(to);
    if (rules.still || (rules.jumps && moves)) offset.setValue(target);
    else Animated.spring(offset, { toValue: target, ...rules.spring, useNativeDriver }).start();
    if (moves) onPosition(to);
  }
  function release(dy: number, vy: number) {
    ended = Date.now();
    settle(rules.rest(held - dy, vy, position));
  }

  const handlers: GestureResponderHandlers = PanResponder.create({
    onStartShouldSetPanResponder: () => Boolean(rules.claimsTouch),
    onMoveShouldSetPanResponder: (_, { dx, dy, moveX }) => rules.claims({ dx, dy, x: moveX }),
    onPanResponderGrant: () => {
      drag(true);
      offset.stopAnimation();
      held = rules.stops[position];
    },
    onPanResponderMove: (_, { dy }) => {
      const height = Math.min(highest(), Math.max(Math.min(...heights()), held - dy));
      offset.setValue(highest() - height);
    },
    onPanResponderRelease: (_, { dy, vy }) => release(dy, vy),
    onPanResponderTerminate: (_, { dy, vy }) => (rules.takenRests ? release(dy, vy) : settle(position)),
    onPanResponderTerminationRequest: () => false,
  }).panHandlers;

  return {
    offset,
    /** Lies over what must take no touches during a drag; 0 then, and far away else. */
    shield,
    handlers,
    settle,
    /** Takes the rules as they now stand, and follows changed stops at once unless a finger holds the panel. */
    update(now: PanelRules<P>) {
      rules = now;
      if (dragging || target === offsetAt(position)) return;
      target = offsetAt(position);
      offset.setValue(target);
    },
    /** For a handle that is also a button: a browser still sends the click after a drag. */
    tap: (act: () => void) => () => {
      if (Date.now() - ended > 100) act();
    },
  };
}

const away = 10_000;
