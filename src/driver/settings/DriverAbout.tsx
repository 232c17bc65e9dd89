import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Button } from '../../ui/kits/riderKit';
import { Links } from '../../ui/Links';

type Props = {
  api: ApiClient;
  onNavigate: (section: AccountSection) => void;
  onHelp: () => void;
  onSignOut?: () => void;
};

export const DriverAboutPhase10 = ({ onNavigate, onHelp, onSignOut }: Props) => (
  <>
    <Links
      onOpen={onNavigate}
      links={[
        ['legal-terms', 'Terms and Conditions', 'document'],
        ['legal-privacy', 'Privacy Notice', 'shield'],
      ]}
    />
    <Button title="Contact Support" secondary onPress={onHelp} />
    {onSignOut ? <Button title="Log Out" secondary onPress={onSignOut} /> : null}
  </>
);
