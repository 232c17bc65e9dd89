import { useEffect, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { type AccountSection, driverSectionTitle } from '../../core/records/accountSections';
import { useForeground } from '../../core/useForeground';
import { useReading } from '../../core/useReading';
import { openPhase7NotificationSettings } from '../../device/driverOverlay';
import { phase7Permissions } from '../../device/driverPermissions';
import { CommunicationView } from './CommunicationView';
import { communicationSchema } from './preferenceRecords';
import { useSavedChoices } from './useSavedChoices';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPhase8Communication({ api, onNavigate }: Props) {
  const choices = useSavedChoices(
    api,
    '/v1/driver/phase8/communication',
    communicationSchema,
    driverSectionTitle('settings-communication'),
  );
  return (
    <CommunicationView
      {...choices}
      push={usePushPermission()}
      onPhoneSettings={() => void openPhase7NotificationSettings().catch(() => undefined)}
      onNavigate={onNavigate}
    />
  );
}

export type PushPermission = 'unknown' | 'allowed' | 'blocked';

/** Whether the phone shows notices at all; people change that outside the app. */
function usePushPermission(): PushPermission {
  const { data, read } = useReading<PushPermission>('unknown', 'loading');
  const [look] = useState(() => () => {
    void read(async () => {
      const rows = await phase7Permissions().catch(() => []);
      const status = rows.find(({ name }) => name === 'notifications')?.status;
      return status === 'Allowed' ? 'allowed' : status === 'Blocked' ? 'blocked' : 'unknown';
    });
  });
  useEffect(look, [look]);
  useForeground(look);
  return data;
}
