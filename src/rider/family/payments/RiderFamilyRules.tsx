import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import type { Hold } from '../hold';
import { RulesView } from './RulesView';
import { draftOf, type RulesDraft, rulesConsent, rulesIntent } from './rulesConsent';
import { ruleIntents } from './spendingRules';
import { useConsent } from './useConsent';

type Props = {
  api: ApiClient;
  familyId: string;
  blocked: Hold;
  onRecheck: () => void;
  onBack: () => void;
  /** To the wallet, without which there are no rules. */
  onWallet: () => void;
};

/** Whose rides the family's money would be for, as its owner wants it. */
export function RiderFamilyRules({ api, familyId, blocked, onRecheck, onBack, onWallet }: Props) {
  const [draft, setDraft] = useState<RulesDraft | null>(null);
  const { can, ask, ...view } = useConsent(rulesConsent, {
    ...{ api, familyId, blocked, onRecheck, first: 'summary' },
    onRead: (data, same) => same || setDraft(draftOf(data)),
  });
  const { data } = view;
  const chosen = draft ?? { include_owner: false, member_ids: [], shortfall_policy: null };
  const intent = data && rulesIntent(data, chosen);
  const canEdit = can('SAVE');
  const details = data?.owner_details;
  return (
    <RulesView
      {...view}
      draft={chosen}
      canEdit={canEdit}
      canSave={canEdit && intent !== null}
      canClear={can('CLEAR')}
      onDraft={(next) => {
        setDraft({ ...chosen, ...next });
        view.onAgree(false);
      }}
      onSave={() => {
        if (canEdit && intent && view.agreed) ask({ action: 'SAVE', intent });
      }}
      onClear={() => {
        if (can('CLEAR') && details) ask({ action: 'CLEAR', intent: ruleIntents.take(details.revision) });
      }}
      onWallet={onWallet}
      onClose={onBack}
    />
  );
}
