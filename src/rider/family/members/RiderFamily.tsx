import type { ApiClient } from '../../../core/apiClient';
import type { KeptDraft } from '../../../core/sending/keptDraft';
import { FamilyView } from './FamilyView';
import type { FamilyDraft } from './familyDraft';
import { useFamily } from './useFamily';

type Props = {
  api: ApiClient;
  draft: KeptDraft<FamilyDraft>;
  onBack: () => void;
  onAccount: () => void;
  onActivity: () => void;
};

/** The rider's families: who belongs to them, who invites whom, and the tools for what they share. */
export function RiderFamily({ api, draft, onBack, ...host }: Props) {
  const hub = useFamily(api, draft);
  return <FamilyView {...hub} {...host} api={api} onClose={onBack} />;
}
