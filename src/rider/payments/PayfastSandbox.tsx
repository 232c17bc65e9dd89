import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

export const PayfastSandbox = (_: { api: ApiClient; history?: boolean }) => (
  <Empty
    icon="wallet"
    title="Card payment tests"
    text="Sandbox checkout is not enabled for this account. Cash remains available for rides."
  />
);
