import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Password = (_: Props) => (
  <Empty icon="lock" title="Change password" text="Your password can’t be changed here yet." />
);
