import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Links } from '../../ui/Links';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPortalDashboard = ({ onNavigate }: Props) => (
  <Links
    onOpen={onNavigate}
    links={[
      ['portal-account', 'Account', 'user'],
      ['portal-documents', 'My Documents', 'document'],
      ['portal-compliance', 'Compliance & Onboarding', 'check'],
      ['portal-guides', 'Guides & FAQ', 'help'],
    ]}
  />
);
