import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Tracking = (_: Props) => (
  <Empty icon="chartBars" title="Tracking preferences" text="You can’t choose what is measured here yet." />
);
