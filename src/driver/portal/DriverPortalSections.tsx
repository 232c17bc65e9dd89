import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';

type Props = {
  api: ApiClient;
  page: 'portal-documents' | 'portal-compliance' | 'portal-guides';
  onNavigate: (section: AccountSection) => void;
  onHelp: () => void;
};

const texts = {
  'portal-documents': ['Your documents', 'Soon you’ll add and renew them here.'],
  'portal-compliance': ['Your checklist', 'Soon you’ll see here what is still to do.'],
  'portal-guides': ['Guides for drivers', 'Soon you’ll find answers to common questions here.'],
} as const;

export const DriverPortalSections = ({ page, onNavigate, onHelp }: Props) => (
  <Empty icon="document" title={texts[page][0]} text={texts[page][1]}>
    {page === 'portal-compliance' ? (
      <Button title="Open account details" secondary onPress={() => onNavigate('portal-account')} />
    ) : (
      <Button title="Get help" secondary onPress={onHelp} />
    )}
  </Empty>
);
