import type { ApiClient } from '../../../core/apiClient';
import type { Hold } from '../hold';
import { ApprovalView } from './ApprovalView';
import type { ApprovalConsent } from './approvalConsents';
import { useConsent } from './useConsent';

type Props = {
  consent: ApprovalConsent;
  api: ApiClient;
  familyId: string;
  blocked: Hold;
  onRecheck: () => void;
  onBack: () => void;
  onGround: () => void;
};

/** Where the owner allows something of the wallet, and takes it back. */
export function RiderFamilyApproval({ consent, onBack, onGround, ...host }: Props) {
  const { can, ask, ...view } = useConsent(consent, { ...host, first: 'summary' });
  function request(action: 'APPROVE' | 'REVOKE') {
    const wish = can(action) && view.data ? consent.wish(action, view.data) : null;
    if (wish) ask(wish);
  }
  return (
    <ApprovalView
      {...view}
      consent={consent}
      canApprove={can('APPROVE')}
      canRevoke={can('REVOKE')}
      onApprove={() => view.agreed && request('APPROVE')}
      onRevoke={() => request('REVOKE')}
      onGround={onGround}
      onClose={onBack}
    />
  );
}
