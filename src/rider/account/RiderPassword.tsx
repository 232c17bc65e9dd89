import type { ApiClient } from '../../core/apiClient';
import { useHoldOpen } from '../../core/resting';
import { useBack } from '../../ui/layers/useBack';
import { RiderPasswordView } from './RiderPasswordView';
import { useRiderPassword } from './useRiderPassword';

type Props = { api: ApiClient; onBack: () => void };

export function RiderPassword({ api, onBack }: Props) {
  const page = useRiderPassword(api);
  // Whoever leaves while it is sent would never learn which password holds.
  useHoldOpen(page.busy);
  useBack(() => {
    if (page.busy) return;
    if (page.stage === 'reset-success') page.signOut();
    else if (page.stage === 'recovery') page.leaveRecovery();
    else return false;
  });
  return <RiderPasswordView {...page} onBack={onBack} />;
}
