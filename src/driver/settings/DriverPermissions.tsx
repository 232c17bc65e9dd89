import { useEffect, useState } from 'react';
import type { AccountSection } from '../../core/records/accountSections';
import { useForeground } from '../../core/useForeground';
import { useReading } from '../../core/useReading';
import {
  openPhase7PermissionSettings,
  type Phase7Permission,
  phase7Permissions,
} from '../../device/driverPermissions';
import { PermissionsView } from './PermissionsView';

export function DriverPhase7Permissions({ onNavigate }: { onNavigate: (section: AccountSection) => void }) {
  const { data, state, read } = useReading<readonly Phase7Permission[]>([], 'loading');
  const [look] = useState(() => () => void read(phase7Permissions));
  useEffect(look, [look]);
  useForeground(look);
  const [stuck, setStuck] = useState(false);
  return (
    <PermissionsView
      rows={data}
      checking={state === 'loading' && data.length === 0}
      error={
        stuck
          ? 'Unable to open your phone settings.'
          : state === 'error'
            ? 'Phone permissions are temporarily unavailable.'
            : ''
      }
      onOpen={(name) => {
        setStuck(false);
        openPhase7PermissionSettings(name).catch(() => setStuck(true));
      }}
      onNavigate={onNavigate}
    />
  );
}
