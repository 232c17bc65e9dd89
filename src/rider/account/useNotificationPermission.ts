import { useEffect, useState } from 'react';
import { useForeground } from '../../core/useForeground';
import { useReading } from '../../core/useReading';
import { type Permission, readPermission } from '../../platform/permissions';

export type DeviceNotificationPermission = 'checking' | 'allowed' | 'blocked' | 'not_requested' | 'error';

const meanings = { granted: 'allowed', undetermined: 'not_requested', denied: 'blocked' } as const;

/** Whether the phone lets the app show notices; people change that in its settings, and come back. */
export function useNotificationPermission() {
  const { data, state, read } = useReading<Permission['status'] | null>(null, 'loading');
  const [look] = useState(() => () => {
    void read(async () => (await readPermission('notifications')).status);
  });
  useEffect(look, [look]);
  useForeground(look);
  const permission: DeviceNotificationPermission =
    state === 'error' ? 'error' : data ? meanings[data] : 'checking';
  return { permission, look };
}
