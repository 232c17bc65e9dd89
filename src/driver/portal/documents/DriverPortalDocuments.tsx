import type { ApiClient } from '../../../core/apiClient';
import { Empty } from '../../../ui/Empty';

export const DriverPortalDocuments = (_: { api: ApiClient }) => (
  <Empty icon="document" title="Your documents" text="Soon you’ll add and renew them here." />
);
