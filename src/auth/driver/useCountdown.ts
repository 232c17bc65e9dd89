import { useState } from 'react';
import { resendSeconds } from '../rules';
import { useTicker } from '../useTicker';

/** The wait before a new code may be asked for. */
export function useCountdown() {
  const [{ until, now }, setClock] = useState({ until: 0, now: 0 });
  useTicker(until, (at) => setClock({ until, now: at }));
  return {
    seconds: resendSeconds(until, now),
    start(seconds: number) {
      const at = Date.now();
      setClock({ until: at + seconds * 1000, now: at });
    },
  };
}
