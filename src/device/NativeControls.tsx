import { useEffect, useState } from 'react';
import { useAction } from '../core/useAction';
import { usePolling } from '../core/usePolling';
import {
  enableDriverBackground,
  reconcileDriverBackground,
  supportsDriverBackground,
  trackingStatus,
} from './driverBackground';
import { listenForNotifications } from './listenForNotifications';
import { type DeviceNotice, NativeControlsView } from './NativeControlsView';
import {
  enableNotifications,
  notificationStatus,
  sendNotificationTest,
  supportsPush,
} from './pushRegistration';

const none: DeviceNotice = { mood: 'info', text: '' };
const queued: DeviceNotice = {
  mood: 'info',
  text: 'Test alert queued for 30 seconds from now. Lock the screen and check this phone.',
};

/** Switches on this phone's services. While mounted, hidden too, it also keeps notifications working. */
export function NativeControls() {
  const [notice, setNotice] = useState<DeviceNotice>(none);
  const { busy, error, run } = useAction();
  const notifications = usePolling(notificationStatus, 'notifications');
  const location = usePolling(
    async () => (supportsDriverBackground ? await trackingStatus() : undefined),
    'location',
  );
  useEffect(() => listenForNotifications((text) => setNotice({ mood: 'bad', text })), []);
  if (!supportsPush) return null;

  const act = (action: () => Promise<void>, done?: DeviceNotice) =>
    run(async () => {
      await action();
      if (done) setNotice(done);
      await Promise.all([notifications.refresh(), location.refresh()]);
    });

  const tracking = location.data ?? { enabled: false, running: false };
  return (
    <NativeControlsView
      location={supportsDriverBackground ? tracking : undefined}
      notifications={notifications.data ?? { enabled: false, registered: false, permission: false }}
      busy={busy}
      notice={error ? { mood: 'bad', text: error } : notice}
      onLocation={() => act(tracking.enabled ? reconcileDriverBackground : enableDriverBackground)}
      onNotifications={() => act(enableNotifications, none)}
      onTest={() => act(sendNotificationTest, queued)}
    />
  );
}
