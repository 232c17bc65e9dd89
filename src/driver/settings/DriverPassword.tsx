import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { useBack } from '../../ui/layers/useBack';
import { PasswordView } from './PasswordView';
import { usePasswordPage } from './usePasswordPage';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPhase8Password({ api, onNavigate }: Props) {
  const page = usePasswordPage(api);
  useBack(() => {
    if (page.mode !== 'request' && page.mode !== 'confirm') return false;
    page.leaveRecovery();
  });
  return <PasswordView {...page} onBack={() => onNavigate('settings')} />;
}
