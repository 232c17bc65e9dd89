import { useState } from 'react';

/**
 * Why what the driver accepted isn't theirs. Its offer says so itself; once that is gone, this is for the page that they
 * are on by then, until they have read it or have a ride.
 */
export function useMissed(live: readonly { id: string }[], onRide: boolean) {
  const [missed, setMissed] = useState<{ offerId: string; why: string } | null>(null);
  if (missed && onRide) setMissed(null);
  return {
    why: missed && !live.some(({ id }) => id === missed.offerId) ? missed.why : '',
    tell: (offerId: string, why: string) => setMissed({ offerId, why }),
    forget: () => setMissed(null),
  };
}
export type Missed = Pick<ReturnType<typeof useMissed>, 'tell' | 'forget'>;
