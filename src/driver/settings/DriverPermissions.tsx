import type { AccountSection } from '../../core/accountSections';
import { Links } from '../../ui/Links';

export const DriverPhase7Permissions = ({
  onNavigate,
}: {
  onNavigate: (section: AccountSection) => void;
}) => (
  <Links
    onOpen={onNavigate}
    links={[
      ['notification-settings', 'Notification Settings', 'bell'],
      ['legal-privacy', 'Privacy Notice', 'shield'],
      ['settings-communication', 'Communication Preferences', 'message'],
    ]}
  />
);
