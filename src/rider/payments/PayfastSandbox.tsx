import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

export const PayfastSandbox = (_: { api: ApiClient; history?: boolean }) => (
  <Empty icon="wallet" title="Card payment tests" text="There are no test payments yet." />
);
