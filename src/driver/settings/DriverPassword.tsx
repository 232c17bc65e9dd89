import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { useBack } from '../../ui/layers/useBack';
import { useInHead } from '../../ui/page/BackLink';
import { PasswordView } from './PasswordView';
import { usePasswordPage } from './usePasswordPage';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPhase8Password({ api, onNavigate }: Props) {
  const page = usePasswordPage(api);
  const recovers = page.mode === 'request' || page.mode === 'confirm';
  useInHead(recovers ? 'Back to Change Password' : undefined);
  useBack(() => {
    if (!recovers) return false;
    page.leaveRecovery();
  });
  return <PasswordView {...page} onBack={() => onNavigate('settings')} />;
}
