import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { usePolling } from '../../core/usePolling';
import { PortalHomeView } from './PortalHomeView';
import { readOnboardingChecklist, readPortalAccount } from './portalRecords';
import { summarizePortal } from './portalStatus';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPortalDashboard({ api, onNavigate }: Props) {
  const user = api.session?.user.id ?? '';
  const account = usePolling(() => readPortalAccount(api), user, 60_000);
  const checklist = usePolling(() => readOnboardingChecklist(api), user, 60_000);
  return (
    <PortalHomeView
      account={account.data}
      summary={summarizePortal(account.data, checklist.data)}
      failed={Boolean(account.error || checklist.error)}
      onRetry={() => {
        void account.refresh();
        void checklist.refresh();
      }}
      onNavigate={onNavigate}
    />
  );
}
