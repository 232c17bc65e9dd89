import { useState } from 'react';
import { useForeground } from '../core/useForeground';

/** What a person confirms by a tick; they exclude each other. */
export type Tick = 'cash' | 'unpaid' | 'late-cash' | 'breakdown' | 'refund';
const nothing = { pin: '', ticked: null as Tick | null };

/**
 * What somebody has ticked and typed about a delivery. A tick for "I received R60" must not count for another amount:
 * it goes when anything in `seen` changes. A PIN goes only when another one is asked for (`asked`), since the driver
 * may be typing it while the delivery moves on. Both go when the app leaves the foreground.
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
