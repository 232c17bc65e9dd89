import { useState } from 'react';
import { wasLost } from '../apiError';

/**
 * For a form whose answer may get lost: a driver saves a vehicle, and the line breaks. The form keeps what it sent,
 * shows it in a `Locked`, and sends nothing else until the driver has had it looked up.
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
    /** The form stays locked if `find` fails: it can't be told yet whether what was sent has arrived. */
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
