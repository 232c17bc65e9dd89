import { useEffect, useEffectEvent } from 'react';
import { subscribeDriverConnection } from './connection';

/** Runs the handler each time that the backend can be reached again: for what failed for want of a connection. */
export function useLineBack(handler: () => void) {
  const run = useEffectEvent(handler);
  useEffect(() => subscribeDriverConnection((now) => now === 'online' && run()), []);
}
