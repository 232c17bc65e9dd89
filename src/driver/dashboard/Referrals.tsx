import { useState } from 'react';
import { Share } from 'react-native';
import { useAction } from '../../core/useAction';
import { useCopy } from './PartnerOffers';
import { CampaignTerms, InvitePage, ReferralHome, ReferralList, ReferralProgress } from './ReferralViews';
import { invitation, readReferralCode, referralsSchema } from './referrals';
import { SectionPage, type SectionProps } from './SectionPage';
import { useSection } from './useSection';

type Page = 'main' | 'history' | 'invite' | 'terms';
const titles: Record<Page, string> = {
  main: 'Referral Bonuses',
  history: 'Existing referrals',
  invite: 'Invite a driver',
  terms: 'Campaign terms',
};

/** Other drivers whom this one brings in, and what that earns. */
export function Referrals({ api, header, onClose, onTab }: SectionProps) {
  const referrals = useSection(api, '/v1/driver/experience/referrals', referralsSchema);
  const [page, setPage] = useState<Page>('main');
  const [chosen, setChosen] = useState<string | null>(null);
  const action = useAction({ text: () => 'Couldn’t issue your referral code. Try again.' });
  const copying = useCopy(action.setError);
  const { data } = referrals;
  const campaign = data?.campaign ?? null;
  const referral = data?.referrals.find(({ id }) => id === chosen);
  const toMain = () => setPage('main');
  const frame = { header, onTab, error: action.error };

  if (referral)
    return (
      <SectionPage {...frame} title="Referral progress" onBack={() => setChosen(null)}>
        <ReferralProgress
          referral={referral}
          campaign={campaign}
          onHelp={() => onTab('help')}
          onTerms={() => {
            setChosen(null);
            setPage('terms');
          }}
        />
      </SectionPage>
    );
  if (page === 'terms')
    return (
      <SectionPage {...frame} title={titles[page]} onBack={toMain}>
        <CampaignTerms campaign={campaign} onBack={toMain} />
      </SectionPage>
    );
  if (page === 'invite')
    return (
      <SectionPage {...frame} title={titles[page]} onBack={toMain}>
        <InvitePage
          campaign={campaign}
          code={data?.code ?? ''}
          onCopy={(code) => void copying(code)}
          onShare={(code) => {
            action.setError('');
            Share.share({ message: invitation(code) }).catch(() =>
              action.setError('Your sharing options could not be opened.'),
            );
          }}
        />
      </SectionPage>
    );

  const invite = () => {
    if (data?.code) return setPage('invite');
    if (!campaign) return;
    void action.run(async () => {
      const body = { campaign_id: campaign.id };
      const code = readReferralCode(await api.request('/v1/driver/experience/referrals/code', 'POST', body));
      if (data) referrals.put({ ...data, code });
      // A driver who has gone on to another page stays there.
      setPage((now) => (now === page ? 'invite' : now));
    });
  };
  const past = page === 'history' && !campaign;
  return (
    <SectionPage
      {...frame}
      title={titles[page]}
      section={referrals}
      failure="Couldn’t load your referrals. Try again."
      // Where no campaign runs, looking again is the page's own button.
      onRefresh={data && !campaign && page === 'main' ? undefined : referrals.refresh}
      onBack={page === 'main' ? onClose : toMain}
    >
      {data && past ? <ReferralList data={data} onOpen={setChosen} onBack={toMain} /> : null}
      {data && !past ? (
        <ReferralHome
          data={data}
          busy={action.busy}
          loading={referrals.loading}
          onRefresh={() => void referrals.refresh()}
          tracked={page === 'history'}
          onInvite={invite}
          onPage={setPage}
          onOpen={setChosen}
          onHome={onClose}
        />
      ) : null}
    </SectionPage>
  );
}
