import { useEffect, useRef, useState } from 'react';
import { AccessibilityInfo } from 'react-native';
import { serviceNow } from '../../core/serviceTime';
import { type PollingState, usePollValue } from '../../core/usePolling';
import type { JobDetail } from '../tripRecords';
import type { Sides } from './chatMessages';

type Chat = { role: Sides['role']; open: boolean };

/**
 * How many messages wait in the closed chat. It asks for nothing: the ride's own record tells, which its page reads
 * anyway. A screen reader says each new one once, wherever on the page its user is.
 */
export function useUnread(trip: Pick<PollingState<JobDetail>, 'peek' | 'follow'>, { role, open }: Chat) {
  /** A record from before the chat was closed still counts what has just been read there. */
  const [closedAt, setClosedAt] = useState(0);
  if (open && closedAt !== Infinity) setClosedAt(Infinity);
  useEffect(() => (open ? () => setClosedAt(serviceNow()) : undefined), [open]);
  const unread = usePollValue(trip, ({ data, updatedAt }) =>
    updatedAt > closedAt ? (data?.unread_messages ?? 0) : 0,
  );

  const before = useRef(0);
  useEffect(() => {
    if (unread > before.current) {
      const from = role === 'rider' ? 'driver' : 'rider';
      AccessibilityInfo.announceForAccessibility(
        unread === 1 ? `New message from your ${from}` : `${unread} new messages from your ${from}`,
      );
    }
    before.current = unread;
  }, [unread, role]);
  return unread;
}
