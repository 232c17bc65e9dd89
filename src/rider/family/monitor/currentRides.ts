import { useEffect, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { hasStatus } from '../../../core/apiError';
import { createShared } from '../../../core/bus';
import { keepEqual } from '../../../core/keepEqual';
import { inStep } from '../../../core/useClock';
import { useForeground } from '../../../core/useForeground';
import { createNewest } from '../../../core/useNewest';
import type { ReadState } from '../../../core/useReading';
import { within } from '../../../core/within';
import { steadyNow } from '../../../platform/steadyClock';
import { type FamilyMonitor, pageSize } from './monitor';

/** An answer as quick as this comes before the last one runs out. */
const usual = 700;
/** An answer that takes longer is given up, so that the next turn asks anew, and the ride is soon back in sight. */
const patience = 4500;

type Shown = { monitor: FamilyMonitor | null; state: ReadState };

/** The rides that may be followed now. They show only for as long as the service said that they may. */
export function createCurrentRides(load: (offset: number) => Promise<FamilyMonitor>) {
  const { get, set, subscribe } = createShared<Shown>({ monitor: null, state: 'loading' });
  const newest = createNewest();
  let offset = 0;
  let asking = false;
  let ends: ReturnType<typeof setTimeout> | undefined;
  let next: ReturnType<typeof setTimeout> | undefined;

  function show(monitor: FamilyMonitor | null, state: ReadState) {
    clearTimeout(ends);
    clearTimeout(next);
    set({ monitor, state });
    if (!monitor) return;
    const now = steadyNow();
    ends = setTimeout(() => show(null, 'loading'), monitor.leaseUntil - now);
    // On a slow line, ask earlier: otherwise the ride would vanish for a moment before each answer.
    const took = now - monitor.askedAt;
    if (took > usual) next = setTimeout(() => void ask(), Math.max(0, monitor.leaseUntil - now - 2 * took));
  }

  /** Hides the rides at once, and drops the answer that is still on its way. */
  function hide() {
    newest.drop();
    asking = false;
    show(null, 'loading');
  }

  async function ask(): Promise<FamilyMonitor | null> {
    if (asking) return null;
    asking = true;
    const still = newest.begin();
    const answer = load(offset).then(
      (monitor): Shown => ({ monitor, state: 'ready' }),
      (error): Shown => ({ monitor: null, state: hasStatus(error, 404) ? 'unavailable' : 'error' }),
    );
    const { monitor, state } = await within(
      patience,
      answer,
      (): Shown => ({ monitor: null, state: 'error' }),
    );
    if (!still()) return null;
    asking = false;
    // Rides have ended, and this page of the list is gone: show the last one that there is.
    if (monitor && offset > 0 && offset >= monitor.totalCount)
      return turn(Math.max(0, Math.ceil(monitor.totalCount / pageSize) - 1) * pageSize);
    // Trips that haven't changed stay the same objects, so that the map hears only of what has moved.
    const trips = keepEqual(get().monitor?.trips, monitor?.trips ?? []);
    show(monitor && { ...monitor, trips }, state);
    return monitor;
  }

  const turn = (to: number) => {
    offset = to;
    hide();
    return ask();
  };
  return { get, subscribe, hide, ask, turn, refresh: () => turn(offset) };
}

/** Asks every five seconds while the app is in front; behind others it neither asks nor shows anything. */
export function useCurrentRides(load: (offset: number) => Promise<FamilyMonitor>) {
  const [rides] = useState(() => createCurrentRides(load));
  useEffect(() => {
    void rides.refresh();
    const stop = inStep(5000, () => {
      if (AppState.currentState === 'active') void rides.ask();
    });
    return () => {
      stop();
      rides.hide();
    };
  }, [rides]);
  useForeground(() => void rides.refresh(), rides.hide);
  const { hide, turn, refresh } = rides;
  return { ...useSyncExternalStore(rides.subscribe, rides.get), hide, turn, refresh };
}
