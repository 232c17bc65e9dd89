import { useState } from 'react';

/**
 * Why what the driver accepted isn't theirs. Its offer says so itself; once that is gone, this is for the page that they
 * are on by then, until they have read it or have another ride.
 */
export function useSlipped(live: readonly { id: string }[], onRide: boolean) {
  const [refused, setRefused] = useState<{ offerId: string; why: string } | null>(null);
  if (refused && onRide) setRefused(null);
  return {
    why: refused && !live.some(({ id }) => id === refused.offerId) ? refused.why : '',
    refuse: (offerId: string, why: string) => setRefused({ offerId, why }),
    forget: () => setRefused(null),
  };
}
