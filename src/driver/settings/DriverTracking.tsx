import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Tracking = (_: Props) => (
  <Empty icon="chartBars" title="What we measure" text="Soon you’ll choose here what the app may measure." />
);
