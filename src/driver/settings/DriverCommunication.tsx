import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Communication = (_: Props) => (
  <Empty
    icon="message"
    title="How we reach you"
    text="Soon you’ll choose here between email, messages and calls."
  />
);
