import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Communication = (_: Props) => (
  <Empty
    icon="message"
    title="Communication preferences"
    text="You can’t choose how we reach you here yet."
  />
);
