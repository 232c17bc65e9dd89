import { useEffect, useEffectEvent } from 'react';

/** Tells the time twice a second until the given one has come. */
export function useTicker(until: number, onTick: (now: number) => void) {
  const tick = useEffectEvent(onTick);
  useEffect(() => {
    if (until <= Date.now()) return;
    const ticker = setInterval(() => {
      const now = Date.now();
      tick(now);
      if (now >= until) clearInterval(ticker);
    }, 500);
    return () => clearInterval(ticker);
  }, [until]);
}
