import { useState } from 'react';
import { wasLost } from '../apiError';

/**
 * What a form has sent, kept as it went out for as long as its answer is lost. Until somebody has looked for exactly
 * that, nothing else is sent; the form shows it in a `Locked`.
 */
export function useSent<S>(run: (work: () => Promise<void>) => unknown, mayHaveArrived = wasLost) {
  const [lost, setLost] = useState<S | null>(null);
  return {
    lost,
    send: (what: S, work: () => Promise<void>) =>
      run(async () => {
        if (lost !== null) return;
        try {
          await work();
        } catch (failure) {
          if (mayHaveArrived(failure)) setLost(what);
          throw failure;
        }
      }),
    /** `find` fails for as long as it can't be told whether it has arrived. */
    look: (find: (what: S) => Promise<void>) =>
      run(async () => {
        if (lost === null) return;
        await find(lost);
        setLost(null);
      }),
    forget: () => setLost(null),
  };
}

/** Sends something. If its answer is lost, nothing has failed as long as `find` then reads that it's there. */
export async function sendOrFind<T>(
  send: () => Promise<T>,
  find: () => Promise<T | null | undefined>,
): Promise<T> {
  try {
    return await send();
  } catch (failure) {
    const found = wasLost(failure) ? await find() : null;
    if (!found) throw failure;
    return found;
  }
}
