import { useEffect, useState, useSyncExternalStore } from 'react';
import { createBus } from './bus';

/** The current time in milliseconds, renewed every second or as often as asked. */
export function useClock(every = 1000): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), every);
    return () => clearInterval(timer);
  }, [every]);
  return now;
}

const ticks = createBus();
let listeners = 0;
let timer: ReturnType<typeof setInterval> | undefined;

export function everySecond(listener: () => void) {
  const stop = ticks.subscribe(listener);
  listeners += 1;
  if (listeners === 1) timer = setInterval(ticks.tell, 1000);
  return () => {
    stop();
    listeners -= 1;
    if (listeners === 0) clearInterval(timer);
  };
}

/**
 * What the time of day means for a screen: a number, a text, a yes or no. It is worked out every second, and the
 * screen is drawn anew only when it changes.
 */
export const useClockValue = <T extends string | number | boolean | null>(read: (now: number) => T): T =>
  useSyncExternalStore(everySecond, () => read(Date.now()));

/** A clock that stands still until one of the items expires, so that what shows them is drawn anew only then. */
export const useExpiryClock = (items: readonly unknown[]): number =>
  useClockValue((now) => {
    const times = items.map((item) => Date.parse(Object(item).expires_at));
    return Math.max(0, ...times.filter((time) => time <= now));
  });
