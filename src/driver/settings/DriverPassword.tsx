import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export const DriverPhase8Password = (_: Props) => (
  <Empty
    icon="lock"
    title="A new password"
    text="Log out, choose “Forgot password?”, and we’ll email you a code for a new one."
  />
);
