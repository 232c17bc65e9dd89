import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Links } from '../../ui/Links';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase7NotificationSettings = ({ onNavigate }: Props) => (
  <Links
    onOpen={onNavigate}
    links={[
      ['permissions', 'Permissions', 'key'],
      ['notifications', 'Notifications', 'bell'],
    ]}
  />
);
