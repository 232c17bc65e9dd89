import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/riderKit';

type Props = {
  api: ApiClient;
  page: 'portal-documents' | 'portal-compliance' | 'portal-guides';
  onNavigate: (section: AccountSection) => void;
  onHelp: () => void;
};

const texts = {
  'portal-documents': 'Your documents can’t be shown here yet.',
  'portal-compliance': 'Your checklist can’t be shown here yet.',
  'portal-guides': 'There are no guides here yet.',
};

export const DriverPortalSections = ({ page, onNavigate, onHelp }: Props) => (
  <Empty icon="document" title={texts[page]} text="Support can help you in the meantime.">
    {page === 'portal-compliance' ? (
      <Button title="Open account details" secondary onPress={() => onNavigate('portal-account')} />
    ) : (
      <Button title="Get help" secondary onPress={onHelp} />
    )}
  </Empty>
);
