import { useEffect, useState, useSyncExternalStore } from 'react';
import { createBus } from './bus';
import { serviceNow } from './serviceTime';

/** The phone’s time in milliseconds, renewed every second or as often as asked: for countdowns that it began itself. */
export function useClock(every = 1000): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), every);
    return () => clearInterval(timer);
  }, [every]);
  return now;
}

const ticks = createBus();
let begun = 0;
let listeners = 0;
let timer: ReturnType<typeof setInterval> | undefined;

export function everySecond(listener: () => void) {
  const stop = ticks.subscribe(listener);
  listeners += 1;
  if (listeners === 1) {
    begun = Date.now();
    timer = setInterval(ticks.tell, 1000);
  }
  return () => {
    stop();
    listeners -= 1;
    if (listeners === 0) clearInterval(timer);
  };
}

/**
 * Calls every `ms`, in step with all others who wait as long: the phone wakes up, and asks the backend, once for all of
 * them. The first call comes sooner than that where the others are already on their way.
 */
export function inStep(ms: number, listener: () => void) {
  const turn = () => Math.floor((Math.round((Date.now() - begun) / 1000) * 1000) / ms);
  let last = 0;
  const stop = everySecond(() => {
    const now = turn();
    if (now === last) return;
    last = now;
    listener();
  });
  last = turn();
  return stop;
}

/**
 * What the service’s time means for a screen: a number, a text, a yes or no. It is worked out every second, and the
 * screen is drawn anew only when it changes.
 */
export const useClockValue = <T extends string | number | boolean | null>(read: (now: number) => T): T =>
  useSyncExternalStore(everySecond, () => read(serviceNow()));

/** A clock that stands still until one of the items expires, so that what shows them is drawn anew only then. */
export const useExpiryClock = (items: readonly unknown[]): number =>
  useClockValue((now) => {
    const times = items.map((item) => Date.parse(Object(item).expires_at));
    return Math.max(0, ...times.filter((time) => time <= now));
  });
