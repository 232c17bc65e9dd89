import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Marketing = (_: Props) => (
  <Empty
    icon="tag"
    title="Marketing preferences"
    text="You can’t choose which offers you hear of here yet."
  />
);
