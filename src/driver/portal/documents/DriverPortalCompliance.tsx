import type { ApiClient } from '../../../core/apiClient';
import type { AccountSection } from '../../../core/records/accountSections';
import { usePolling } from '../../../core/usePolling';
import { readOnboardingChecklist, readPortalAccount } from '../portalRecords';
import { ComplianceView } from './ComplianceView';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPortalCompliance({ api, onNavigate }: Props) {
  const user = api.session?.user.id ?? '';
  const checklist = usePolling(() => readOnboardingChecklist(api), user, 60_000);
  const account = usePolling(() => readPortalAccount(api), user, 60_000);
  const retry = () => void checklist.refresh();
  return (
    <ComplianceView
      checklist={checklist.data}
      account={account.data}
      failed={Boolean(checklist.error)}
      onRetry={retry}
      onRefresh={() => {
        retry();
        void account.refresh();
      }}
      onNavigate={onNavigate}
    />
  );
}
