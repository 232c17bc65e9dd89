import { Animated } from 'react-native';
import type { PanGestureConfig } from 'react-native-gesture-handler';
import { useNativeDriver } from '../motion';

export type PanelRules<P extends string> = {
  /** Visible height of the panel at each position, lowest first. */
  stops: Readonly<Record<P, number>>;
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
  let moved = false;
  const heights = () => Object.values<number>(rules.stops);
  const highest = () => Math.max(...heights());
  const offsetAt = (to: P) => highest() - rules.stops[to];
  let target = offsetAt(first);
  const offset = new Animated.Value(target, { useNativeDriver });
  const shield = new Animated.Value(away, { useNativeDriver });

  function hold(on: boolean) {
    dragging = on;
    shield.setValue(on ? 0 : away);
  }
  function settle(to: P) {
    const moves = to !== position;
    hold(false);
    position = to;
    target = offsetAt(to);
    if (rules.still || (rules.jumps && moves)) land(offset, target);
    else Animated.spring(offset, { toValue: target, ...rules.spring, useNativeDriver }).start();
    if (moves) onPosition(to);
  }

  const drag = {
    onBegin: () => {
      moved = false;
    },
    onActivate: () => {
      moved = true;
      hold(true);
      offset.stopAnimation();
      held = rules.stops[position];
    },
    onUpdate: ({ translationY }) => {
      const height = Math.min(highest(), Math.max(Math.min(...heights()), held - translationY));
      offset.setValue(highest() - height);
    },
    onDeactivate: ({ translationY, velocityY, canceled }) => {
      ended = Date.now();
      settle(
        canceled && !rules.takenRests
          ? position
          : rules.rest(held - translationY, velocityY / 1000, position),
      );
    },
  } satisfies PanGestureConfig;

  return {
    offset,
    /** Lies over what must take no touches during a drag; 0 then, and far away else. */
    shield,
    /** For the parts that move it. */
    drag,
    settle,
    /** Takes the rules as they now stand, and follows changed stops at once unless a finger holds the panel. */
    update(now: PanelRules<P>) {
      rules = now;
      if (dragging || target === offsetAt(position)) return;
      target = offsetAt(position);
      land(offset, target);
    },
    /** For a handle that is also a button: a browser still sends the click after a drag, and a slow one late. */
    tap: (act: () => void) => () => {
      if (!moved || Date.now() - ended > 1000) act();
      moved = false;
    },
  };
}

export type Panel<P extends string> = ReturnType<typeof createPanel<P>>;

const away = -10_000;

/** Phones measure presses where React last drew a view: the end of an animation has it drawn, `setValue` does not. */
const land = (value: Animated.Value, toValue: number) =>
  Animated.timing(value, { toValue, duration: 0, useNativeDriver }).start();
