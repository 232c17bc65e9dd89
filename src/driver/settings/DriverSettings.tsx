import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Links } from '../../ui/Links';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase7Settings = ({ onNavigate }: Props) => (
  <Links
    onOpen={onNavigate}
    links={[
      ['settings-communication', 'Communication Preferences', 'message'],
      ['settings-marketing', 'Marketing Preferences', 'tag'],
      ['settings-tracking', 'Tracking Preferences', 'chartBars'],
      ['settings-password', 'Change Password', 'lock'],
      ['settings-device', 'Device Security', 'phoneDevice'],
      ['legal-accessibility', 'Accessibility Commitment', 'user'],
      ['legal-terms', 'Terms and Conditions', 'document'],
      ['legal-acknowledgements', 'Acknowledgements', 'info'],
      ['legal-privacy', 'Privacy Notice', 'shield'],
    ]}
  />
);
