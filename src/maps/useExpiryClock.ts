import { useSyncExternalStore } from 'react';
import { createBus } from '../core/bus';

const ticks = createBus();
let listeners = 0;
let timer: ReturnType<typeof setInterval> | undefined;

function everySecond(listener: () => void) {
  const stop = ticks.subscribe(listener);
  listeners += 1;
  if (listeners === 1) timer = setInterval(ticks.tell, 1000);
  return () => {
    stop();
    listeners -= 1;
    if (listeners === 0) clearInterval(timer);
  };
}

/** A clock that stands still until one of the items expires, so that what shows them is drawn anew only then. */
export function useExpiryClock(items: readonly unknown[]): number {
  return useSyncExternalStore(everySecond, () => {
    const now = Date.now();
    const times = items.map((item) => Date.parse(Object(item).expires_at));
    return Math.max(0, ...times.filter((time) => time <= now));
  });
}
