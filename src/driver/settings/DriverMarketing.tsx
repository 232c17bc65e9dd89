import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Marketing = (_: Props) => (
  <Empty icon="tag" title="News and offers" text="Soon you’ll choose here which of them we send you." />
);
