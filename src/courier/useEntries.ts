import { useState } from 'react';
import { useForeground } from '../core/useForeground';

/** What a person confirms by a tick; they exclude each other. */
export type Tick = 'cash' | 'unpaid' | 'late-cash' | 'breakdown' | 'refund';
const nothing = { pin: '', ticked: null as Tick | null };

/**
 * What was ticked and typed about a delivery. It was meant for what stood on the screen: once any of that (`seen`)
 * has changed, or the app has left the foreground, it is gone.
 */
export function useEntries(seen: string) {
  const [state, setState] = useState({ ...nothing, seen });
  if (state.seen !== seen) setState({ ...nothing, seen });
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
