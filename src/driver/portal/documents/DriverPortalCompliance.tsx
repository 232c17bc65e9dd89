import type { AccountSection } from '../../../core/accountSections';
import type { ApiClient } from '../../../core/apiClient';
import { Empty } from '../../../ui/Empty';
import { Button } from '../../../ui/kits/riderKit';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPortalCompliance = ({ onNavigate }: Props) => (
  <Empty icon="document" title="Your checklist" text="Soon you’ll see here what is still to do.">
    <Button title="Open account details" secondary onPress={() => onNavigate('portal-account')} />
  </Empty>
);
