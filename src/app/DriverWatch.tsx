import { beginAct } from '../core/act';
import { setDriverInboxUnread } from '../core/records/driverInbox';
import { usePolling } from '../core/usePolling';
import { setDriverPhase7Unread } from '../device/driverNoticeCentre';
import { consumePhase7Navigation } from '../device/driverOverlay';
import { showDriver } from './navigation';
import type { Root } from './useRoot';

/** What a driver's shell hears of beside its screens. Failures are silent: the next round makes up for them. */
export function DriverWatch({ root: { api, change, refreshPhoto } }: { root: Root }) {
  const user = api.session?.user.id ?? '';

  usePolling(
    async () => setDriverPhase7Unread((await api.request('/v1/driver/phase7/notifications')).unread_count),
    user,
    45_000,
  );
  usePolling(
    async () => setDriverInboxUnread((await api.request('/v1/driver/next/inbox')).unread_count),
    user,
    45_000,
  );
  usePolling(
    async () => {
      const act = beginAct(api);
      const kind = await consumePhase7Navigation();
      if (!kind || kind === 'return' || !act.isCurrent()) return;
      change(showDriver(kind));
    },
    user,
    2500,
  );
  usePolling(refreshPhoto, user, 480_000);
  return null;
}
