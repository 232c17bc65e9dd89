import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

export const PayfastSandbox = (_: { api: ApiClient; history?: boolean }) => (
  <Empty icon="wallet" title="Card payment tests" text="Test payments can’t be made here yet." />
);
