import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Device = (_: Props) => (
  <Empty icon="phoneDevice" title="This phone" text="Soon you’ll check here how well it is protected." />
);
