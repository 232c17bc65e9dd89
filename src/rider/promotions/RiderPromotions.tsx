import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { type KeptDraft, useKeptDraft } from '../../core/sending/keptDraft';
import { randomUUID } from '../../platform/crypto';
import { Layer } from '../../ui/layers/Layer';
import { hideKeyboard } from '../../ui/page/keyboard';
import { PromotionTerms } from './PromotionTerms';
import {
  type PromotionCampaign,
  promotionActivation,
  promotionCode,
  readPromotions,
  validPromotionCode,
} from './promotions';
import type { PromotionsDraft } from './promotionsDraft';
import { RiderPromotionsBody } from './RiderPromotionsBody';
import { useCodeRequest } from './useCodeRequest';

type Props = {
  api: ApiClient;
  /** Nothing lies over the page. */
  active: boolean;
  draft: KeptDraft<PromotionsDraft>;
  onBack: () => void;
  onReferrals: () => void;
};

export function RiderPromotions({ api, active, draft, onBack, onReferrals }: Props) {
  const { tab, code } = useKeptDraft(draft);
  const [terms, setTerms] = useState<PromotionCampaign | null>(null);
  const page = useCodeRequest({
    api,
    active,
    kind: promotionActivation,
    read: readPromotions,
    onOpen: (saved) => draft.change({ tab: 'Codes', code: saved.code }),
    onAnswer({ code }, { status }) {
      // A code that has been applied goes from the field, so that nobody tries it again.
      if (status === 'ACTIVATED' && draft.get().code === code) draft.change({ code: '' });
    },
    onSettled({ status }) {
      if (status !== 'ACTIVATED') return;
      draft.change({ code: '' });
      page.refresh();
    },
  });
  const { owner, data, state, free, request, say } = page;
  const canApply = free && state === 'ready' && data?.activationAvailable === true;

  const apply = () => {
    if (!canApply) return;
    const wanted = promotionCode(code);
    if (!validPromotionCode(wanted))
      return say({
        notice: '',
        error: 'Enter a code with 3–32 letters, numbers, hyphens or underscores.',
      });
    hideKeyboard();
    draft.change({ code: wanted });
    page.send({ owner, requestId: randomUUID(), code: wanted });
  };
  const use = ({ code }: PromotionCampaign) => {
    if (!code) return;
    draft.change(request.open ? { tab: 'Codes' } : { tab: 'Codes', code });
    say({
      notice: '',
      error: request.open ? 'Finish checking your saved code request before entering another code.' : '',
    });
    setTerms(null);
  };

  return (
    <>
      <RiderPromotionsBody
        tab={tab}
        code={code}
        load={state === 'ready' && !data?.available ? 'unavailable' : state}
        promotions={data}
        notice={page.notice}
        error={page.error}
        request={request}
        canApply={canApply}
        onTab={(tab) => {
          hideKeyboard();
          draft.change({ tab });
        }}
        onCode={(code) => {
          draft.change({ code });
          say({ notice: '', error: '' });
        }}
        onApply={apply}
        onRetry={page.refresh}
        onTerms={setTerms}
        onReferrals={onReferrals}
        onBack={onBack}
      />
      <Layer open={terms !== null} label="Offer details" onClose={() => setTerms(null)}>
        {terms ? (
          <PromotionTerms item={terms} onUse={() => use(terms)} onBack={() => setTerms(null)} />
        ) : null}
      </Layer>
    </>
  );
}
