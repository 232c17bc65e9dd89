import { useEffect, useState } from 'react';
import * as v from 'valibot';
import { number, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { useAction } from '../../core/useAction';
import { useForeground } from '../../core/useForeground';
import { usePolling } from '../../core/usePolling';
import { useReading } from '../../core/useReading';
import { openPhase7NotificationSettings } from '../../device/driverOverlay';
import { type Phase7Permission, phase7Permissions } from '../../device/driverPermissions';
import { enableNotifications } from '../../device/pushRegistration';
import { NotificationSettingsView } from './NotificationSettingsView';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

const unreadAnswer = v.looseObject({ unread_count: number });

export function DriverPhase7NotificationSettings({ api, onNavigate }: Props) {
  const permission = useReading<Phase7Permission['status']>('Not Requested', 'loading');
  const [look] = useState(
    () => () =>
      permission.read(
        async () =>
          (await phase7Permissions()).find(({ name }) => name === 'notifications')?.status ?? 'Not Requested',
      ),
  );
  useEffect(() => void look(), [look]);
  useForeground(() => void look());

  const { data: unread } = usePolling(
    async () =>
      readAnswer(unreadAnswer, await api.request('/v1/driver/phase7/notifications')).unread_count ??
      undefined,
    api.session?.user.id ?? '',
    30_000,
  );

  const { busy, error, run } = useAction({
    text: () => 'Notifications are not fully enabled. Review your phone settings and try again.',
  });
  const [message, setMessage] = useState('');
  const change = () => {
    setMessage('');
    void run(async () => {
      if (permission.data !== 'Not Requested') return openPhase7NotificationSettings();
      await enableNotifications().finally(look);
      setMessage('Notifications have been enabled for this device.');
    });
  };

  return (
    <NotificationSettingsView
      permission={permission.data}
      unread={unread}
      busy={busy}
      message={
        message ||
        error ||
        (permission.state === 'error' ? 'Could not read your phone notification permission.' : '')
      }
      onChange={change}
      onNavigate={onNavigate}
    />
  );
}
