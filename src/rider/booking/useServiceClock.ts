import { useState } from 'react';
import { createShared } from '../../core/bus';
import { clockOffset } from '../../trip/schedule';

/** The service's time as this phone reckons it, whatever its own clock says. */
export function useServiceClock() {
  const [ahead] = useState(() => createShared(0));
  /** Sets the clock by the answer, which then says the same as the last one if nothing else has changed. */
  const timed = async <T extends { server_time?: string | null }>(answer: () => Promise<T>) => {
    const sent = Date.now();
    const read = await answer();
    ahead.set(clockOffset(read.server_time, sent, Date.now()) ?? ahead.get());
    return { ...read, server_time: '' };
  };
  return { timed, serverNow: () => Date.now() + ahead.get() };
}
