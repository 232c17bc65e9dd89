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

const unknown = {
  notifications: { enabled: false, registered: false, permission: false },
  location: supportsDriverBackground ? { enabled: false, running: false } : undefined,
};

const readStatus = async () => ({
  notifications: await notificationStatus(),
  location: supportsDriverBackground ? await trackingStatus() : undefined,
});

/** Switches on this phone's services. While mounted, hidden too, it also keeps notifications working. */
export function NativeControls() {
  const [notice, setNotice] = useState<DeviceNotice>(none);
  const { busy, error, run } = useAction();
  const status = usePolling(readStatus, 'device');
  useEffect(() => listenForNotifications((text) => setNotice({ mood: 'bad', text })), []);
  if (!supportsPush) return null;

  const act = (action: () => Promise<void>, done?: DeviceNotice) =>
    run(async () => {
      await action();
      if (done) setNotice(done);
      await status.refresh();
    });

  const { location, notifications } = status.data ?? unknown;
  return (
    <NativeControlsView
      location={location}
      notifications={notifications}
      busy={busy}
      notice={error ? { mood: 'bad', text: error } : notice}
      onLocation={() => act(location?.enabled ? reconcileDriverBackground : enableDriverBackground)}
      onNotifications={() => act(enableNotifications, none)}
      onTest={() => act(sendNotificationTest, queued)}
    />
  );
}
