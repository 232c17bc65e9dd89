import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { useBack } from '../../ui/layers/useBack';
import { DeletionView } from './DeletionView';
import { useDeletion } from './useDeletion';

type Props = {
  api: ApiClient;
  onBack: () => void;
  onNavigate: (section: AccountSection) => void;
  onHelp: () => void;
  onSignOut?: () => void;
};

/** Asks for the deletion of the account. The backend decides what becomes of the request. */
export function DriverDeletionPhase10({ api, onBack, ...on }: Props) {
  const deletion = useDeletion(api);
  const { step, busy, toReview } = deletion;
  useBack(() => {
    if (busy) return;
    if (step === 'verify' || step === 'confirm') toReview();
    else onBack();
  });
  return <DeletionView {...deletion} {...on} onBack={onBack} />;
}
