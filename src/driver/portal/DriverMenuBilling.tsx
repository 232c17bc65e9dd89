import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

export const DriverMenuBilling = (_: { api: ApiClient }) => (
  <Empty icon="wallet" title="Membership" text="Your membership can’t be shown here yet." />
);
