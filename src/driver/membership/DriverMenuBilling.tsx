import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

export const DriverMenuBilling = (_: { api: ApiClient }) => (
  <Empty icon="wallet" title="Your membership" text="Soon you’ll see and pay it here." />
);
