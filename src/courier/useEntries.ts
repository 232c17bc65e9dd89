import { useState } from 'react';
import { useForeground } from '../core/useForeground';

/** What a person confirms by a tick; they exclude each other. */
export type Tick = 'cash' | 'unpaid' | 'late-cash' | 'breakdown' | 'refund';
const nothing = { pin: '', ticked: null as Tick | null };

/**
 * What was ticked and typed about a delivery. A tick was meant for what stood on the screen: once any of that (`seen`)
 * has changed, it is gone. A PIN goes once another is asked for (`asked`), and no sooner: the driver types while the
 * delivery moves on. Both go when the app leaves the foreground.
 */
export function useEntries(seen: string, asked = seen) {
  const [state, setState] = useState({ ...nothing, seen, asked });
  if (state.seen !== seen || state.asked !== asked) {
    const pin = state.asked === asked ? state.pin : '';
    setState({ pin, ticked: state.seen === seen ? state.ticked : null, seen, asked });
  }
  const change = (changes: Partial<typeof nothing>) => setState((now) => ({ ...now, ...changes }));
  useForeground(
    () => undefined,
    () => change(nothing),
  );
  return {
    pin: state.pin,
    ticked: state.ticked,
    type: (pin: string) => change({ pin }),
    tick: (box: Tick, on: boolean) => change({ ticked: on ? box : null }),
  };
}
export type Entries = ReturnType<typeof useEntries>;
