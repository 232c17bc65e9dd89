import { useState } from 'react';
import { serviceNow } from '../../core/serviceTime';
import { useClockValue } from '../../core/useClock';
import { useNewest } from '../../core/useNewest';
import type { SharedPermission } from './sharedPermissions';
import { cleanSharedResolution, type SharedPort, type SharedResolution } from './sharedRequest';
import type { SharedTarget } from './sharedTarget';
import { timeSince } from './useSharedList';

type Asked = {
  target: SharedTarget;
  permissions: readonly SharedPermission[];
  /** The rider shows the request as a code for the owner to scan; nothing is sent to the owner. */
  qr: boolean;
};

/** Whom a request goes to, as the service confirmed it. */
export function useRecipient(owner: string, port: SharedPort | undefined) {
  const [invitation, setInvitation] = useState<{ target: SharedTarget; from: string } | null>(null);
  const [review, setReview] = useState<{ resolution: SharedResolution; heard: number; qr: boolean } | null>(
    null,
  );
  const [resolving, setResolving] = useState(false);
  const asking = useNewest();
  /** The service's word on the recipient hasn't expired. */
  const live = useClockValue((now) => {
    if (!review) return false;
    const { serverTime, expiresAt } = review.resolution;
    return timeSince({ serverTime, heard: review.heard }, now) < Date.parse(expiresAt);
  });

  /** Drops the answer about a recipient that is still on its way. */
  function stop() {
    asking.drop();
    setResolving(false);
  }
  return {
    invitation,
    review,
    resolving,
    live,
    stop,
    forget() {
      stop();
      setInvitation(null);
      setReview(null);
    },
    /** Says whether the recipient is confirmed; null when the rider has gone elsewhere meanwhile. */
    async confirm({ target, permissions, qr }: Asked): Promise<boolean | null> {
      if (!port) return false;
      const still = asking.begin();
      setResolving(true);
      const resolution = await port
        .resolve(target, permissions)
        .then((answer) => cleanSharedResolution(answer, owner, target, permissions))
        .catch(() => null);
      if (!still()) return null;
      setResolving(false);
      if (!resolution) return false;
      setReview({ resolution, heard: serviceNow(), qr });
      if (target.method === 'QR') setInvitation({ target, from: resolution.recipientLabel });
      return true;
    },
  };
}
