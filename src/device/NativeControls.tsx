import { useEffect, useEffectEvent, useState } from 'react';
import { useAction } from '../core/useAction';
import { usePolling } from '../core/usePolling';
import { useHidden } from '../ui/Shown';
import {
  enableDriverBackground,
  reconcileDriverBackground,
  supportsDriverBackground,
  trackingStatus,
} from './driverBackground';
import { followRegistration } from './listenForNotifications';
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

const unregistered = { enabled: false, registered: false, permission: false };

/** Switches on this phone's services. */
export function NativeControls() {
  const hidden = useHidden();
  // Two polls: if the phone can't tell how one service stands, the page still shows the other.
  const tracking = usePolling(
    async () => (supportsDriverBackground && !hidden ? trackingStatus() : undefined),
    'device',
  );
  const alerts = usePolling(async () => (hidden ? undefined : notificationStatus()), 'device');
  const { refresh: readTracking } = tracking;
  const { refresh: readAlerts } = alerts;
  useEffect(() => {
    if (hidden) return;
    void readTracking();
    void readAlerts();
  }, [hidden, readTracking, readAlerts]);
  const location = useAction();
  const notifications = useAction();
  const [notice, setNotice] = useState(none);

  const hear = useEffectEvent((problem: string) => {
    if (problem) return setNotice({ mood: 'bad', text: problem });
    setNotice((now) => (now.mood === 'bad' ? none : now));
    notifications.setError('');
  });
  useEffect(() => followRegistration((problem) => hear(problem)), []);
  if (!supportsPush) return null;

  const enabled = tracking.data?.enabled ?? false;
  // Only the switch that was pressed last has its message on the page.
  const changeTracking = () => {
    notifications.setError('');
    setNotice((now) => (now.mood === 'bad' ? now : none));
    return location.run(async () => {
      await (enabled ? reconcileDriverBackground() : enableDriverBackground());
      await tracking.refresh();
    });
  };
  const changeAlerts = (action: () => Promise<void>, done: DeviceNotice) => () => {
    location.setError('');
    return notifications.run(async () => {
      await action();
      setNotice(done);
      await alerts.refresh();
    });
  };
  const error = location.error || notifications.error;
  return (
    <NativeControlsView
      location={supportsDriverBackground ? { running: false, enabled, ...tracking.data } : undefined}
      notifications={alerts.data ?? unregistered}
      busy={location.busy || notifications.busy}
      notice={error ? { mood: 'bad', text: error } : notice}
      onLocation={changeTracking}
      onNotifications={changeAlerts(enableNotifications, none)}
      onTest={changeAlerts(sendNotificationTest, queued)}
    />
  );
}
