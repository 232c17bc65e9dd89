import { useState } from 'react';
import { Share } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { copy } from '../../platform/clipboard';
import { randomUUID } from '../../platform/crypto';
import { Layer } from '../../ui/layers/Layer';
import { RiderReferralsBody } from './RiderReferralsBody';
import { ReferralRewardDetails, ReferralTerms } from './referralPages';
import { readReferrals, referralCodeRequest, referralLink } from './referrals';
import { useCodeRequest } from './useCodeRequest';

type Props = { api: ApiClient; onBack: () => void; backLabel?: string };

export function RiderReferrals({ api, onBack, backLabel }: Props) {
  const [tab, setTab] = useState<'Pending' | 'Earned'>('Pending');
  const [termsOpen, setTermsOpen] = useState(false);
  /** The reward whose page is open. It is looked up by its id, so one that is credited meanwhile shows as earned. */
  const [rewardId, setRewardId] = useState<string | null>(null);
  const { busy, run } = useAction();
  const page = useCodeRequest({
    api,
    active: true,
    kind: referralCodeRequest,
    read: readReferrals,
    onSettled: () => page.refresh(),
  });
  const { owner, data, state, say } = page;
  const free = page.free && !busy && state === 'ready';
  const code = data?.participation?.code;
  const earned = data?.earned.find(({ id }) => id === rewardId);
  const reward = earned ?? data?.pending.find(({ id }) => id === rewardId);
  // A reward that leaves the list closes its page, which doesn't open by itself when the reward is back.
  if (rewardId && !reward) setRewardId(null);

  const hand = (work: (code: string) => Promise<string>, failure: string) =>
    void run(async () => {
      if (!free || !data?.sharingAvailable || !code) return;
      say({ notice: '', error: '' });
      try {
        say({ notice: await work(code), error: '' });
      } catch {
        say({ notice: '', error: failure });
      }
    });

  return (
    <>
      <RiderReferralsBody
        referrals={data}
        load={state === 'ready' && !data?.setupAvailable ? 'unavailable' : state}
        tab={tab}
        notice={page.notice}
        error={page.error}
        request={page.request}
        busy={busy || page.request.busy}
        canIssue={free && data?.issuanceAvailable === true && !data.sharingAvailable}
        canShare={free && data?.sharingAvailable === true}
        backLabel={backLabel}
        onBack={onBack}
        onTab={setTab}
        onTerms={() => setTermsOpen(true)}
        onReward={(reward) => setRewardId(reward.id)}
        onRetry={page.refresh}
        onIssue={() => {
          if (!data?.program) return;
          const { id: programId, terms_version: termsVersion } = data.program;
          page.send({ owner, requestId: randomUUID(), programId, termsVersion });
        }}
        onCopy={(what) =>
          hand(async (code) => {
            await copy(what === 'code' ? code : referralLink(code));
            return `Referral ${what} copied.`;
          }, 'Copy failed. You can select the code or link and copy it using your phone’s text controls.')
        }
        onShare={() =>
          hand(async (code) => {
            const message = `VURO referral code: ${code}\n${referralLink(code)}`;
            const { action } = await Share.share({ message });
            return action === Share.dismissedAction
              ? 'Sharing cancelled.'
              : 'The share menu closed. Sending is handled by the app you chose.';
          }, 'Your phone’s share menu couldn’t be opened. You can copy the code or link instead.')
        }
      />
      <Layer
        open={termsOpen && data?.program != null}
        label="Referral terms"
        onClose={() => setTermsOpen(false)}
      >
        {data?.program ? <ReferralTerms program={data.program} onBack={() => setTermsOpen(false)} /> : null}
      </Layer>
      <Layer open={reward !== undefined} label="Reward details" onClose={() => setRewardId(null)}>
        {reward ? (
          <ReferralRewardDetails
            reward={reward}
            earned={earned !== undefined}
            onBack={() => setRewardId(null)}
          />
        ) : null}
      </Layer>
    </>
  );
}
