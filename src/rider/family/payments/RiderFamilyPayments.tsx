import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { type KeptDraft, useKeptDraft } from '../../../core/sending/keptDraft';
import { useBack } from '../../../ui/layers/useBack';
import type { Hold } from '../hold';
import { fareConsent, reservationConsent } from './approvalConsents';
import type { Stacked } from './ChoiceFrame';
import { ChoiceView } from './ChoiceView';
import { choiceConsent } from './choiceConsent';
import { emptyPaymentDraft, type PaymentDrafts } from './paymentDrafts';
import { RiderFamilyApproval } from './RiderFamilyApproval';
import { RiderFamilyRules } from './RiderFamilyRules';
import { useConsent } from './useConsent';

type Props = {
  api: ApiClient;
  familyId: string;
  /** The page that it opens with. */
  entry: 'summary' | 'manage';
  /** Who belongs to the family isn't certain. */
  membershipBlocked: Hold;
  /** Reads anew who belongs to it. */
  onRecheck: () => void;
  draft: KeptDraft<PaymentDrafts>;
  onBack: () => void;
};

/** Which wallet is the family's, and from here all else that its owner allows of it. */
export function RiderFamilyPayments({ api, familyId, entry, membershipBlocked, draft, ...on }: Props) {
  const { onRecheck, onBack } = on;
  const { payments } = useKeptDraft(draft);
  const { walletId, revision: known } = payments[familyId] ?? emptyPaymentDraft;
  const keep = (next: Partial<typeof emptyPaymentDraft>, id = familyId) => {
    const { payments } = draft.get();
    draft.change({ payments: { ...payments, [id]: { ...(payments[id] ?? emptyPaymentDraft), ...next } } });
  };
  const [stacked, setStacked] = useState<Stacked | null>(null);
  /** The saved choice is being picked for removal. */
  const [removing, setRemoving] = useState<'no' | 'yes' | 'picked'>('no');

  const { can, ask, ...view } = useConsent(choiceConsent, {
    ...{ api, familyId, known, blocked: membershipBlocked, onRecheck, first: entry },
    onRead({ revision, wallet_collection }, same) {
      const { walletId } = draft.get().payments[familyId] ?? emptyPaymentDraft;
      const stays = same && walletId !== null && walletId === wallet_collection?.wallet_id;
      keep({ revision, ...(!stays && { walletId: null }) });
      if (!stays) setRemoving('no');
    },
    onDecided: (id) => keep(emptyPaymentDraft, id),
    onSettled: () => setRemoving('no'),
  });
  const { data, page } = view;

  function leaveStacked(next: Stacked | null = null) {
    setStacked(next);
    if (!next) view.onRefresh();
  }
  useBack(() => {
    if (stacked) leaveStacked();
    else if (removing !== 'no' && page === 'manage') setRemoving('no');
    else return false;
    return true;
  });

  const host = {
    ...{ api, familyId, onBack: () => leaveStacked(), onRecheck: view.onRefresh },
    blocked: view.hold,
  };
  if (stacked === 'rules')
    return (
      <RiderFamilyRules
        {...host}
        onWallet={() => {
          setRemoving('no');
          view.onOpen('manage');
          leaveStacked();
        }}
      />
    );
  if (stacked)
    return (
      <RiderFamilyApproval
        key={stacked}
        {...host}
        consent={stacked === 'fare' ? fareConsent : reservationConsent}
        onGround={() => leaveStacked(stacked === 'fare' ? 'reservations' : 'rules')}
      />
    );

  const wallet = data?.wallet_collection?.wallet_id ?? null;
  const selected = wallet !== null && walletId === wallet;
  const revision = data?.revision ?? 0;
  return (
    <ChoiceView
      {...view}
      selected={selected}
      removing={removing}
      canSave={can('SET_WALLET')}
      canRemove={can('CLEAR')}
      onSelect={() => keep({ walletId: wallet })}
      onRemoving={setRemoving}
      onSave={() => {
        if (can('SET_WALLET') && selected)
          ask({ action: 'SET_WALLET', expectedRevision: revision, walletId: wallet });
      }}
      onRemove={() => {
        if (can('CLEAR')) ask({ action: 'CLEAR', expectedRevision: revision, walletId: null });
      }}
      onStacked={setStacked}
      onClose={onBack}
    />
  );
}
