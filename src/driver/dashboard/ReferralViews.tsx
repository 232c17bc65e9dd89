import { View } from 'react-native';
import { Progress } from '../../ui/base/Progress';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { centsText } from '../../ui/formats/money';
import { DriverAction, DriverEmpty, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { Foot } from '../../ui/page/Foot';
import { TextLink } from '../../ui/TextLink';
import { statusText, whenText } from './dashboardFormats';
import {
  type DriverReferral,
  type DriverReferrals,
  openReferrals,
  type ReferralCampaign,
  referralName,
  referralPart,
} from './referrals';
import { Fact, Facts, Feature, StatusPill } from './SectionPage';

type HomeProps = {
  data: DriverReferrals;
  busy: boolean;
  /** The driver wants to see how the invited ones get on. */
  tracked: boolean;
  loading: boolean;
  onRefresh: () => void;
  onInvite: () => void;
  onPage: (page: 'history' | 'terms') => void;
  onOpen: (id: string) => void;
  onHome: () => void;
};

export function ReferralHome({ data, busy, tracked, onInvite, onPage, onOpen, ...more }: HomeProps) {
  const { campaign, referrals } = data;
  if (!campaign)
    return (
      <>
        <DriverEmpty
          icon="gift"
          title="No referral campaign available"
          description="There are no active referral offers right now. Check back later."
        />
        <DriverPanel>
          <DriverRow last icon="refresh" label="View existing referrals" onPress={() => onPage('history')} />
        </DriverPanel>
        <Txt as="small" muted center>
          Existing referrals keep their original campaign terms.
        </Txt>
        <DriverAction
          secondary
          title={more.loading ? 'Refreshing…' : 'Refresh'}
          disabled={more.loading}
          onPress={more.onRefresh}
        />
        <TextLink title="Back to home" onPress={more.onHome} />
      </>
    );
  return (
    <>
      <Feature icon="gift" figure={centsText(campaign.reward_cents)} text="When your referral qualifies">
        <Txt as="value">{campaign.title}</Txt>
      </Feature>
      <Txt as="heading" header>
        How it works
      </Txt>
      <DriverPanel>
        <DriverRow icon="share" label="1. Share your code" />
        <DriverRow icon="users" label="2. Your friend joins and is approved" />
        <DriverRow
          last
          icon="car"
          label={`3. They complete ${campaign.required_trips ?? '—'} qualifying trips`}
          detail={`Within ${campaign.qualification_days ?? '—'} days of approval`}
        />
      </DriverPanel>
      <Facts>
        <Fact icon="users" figure={`${openReferrals(referrals)}`} text="In progress" />
        <Fact icon="wallet" figure={centsText(data.credited_bonus_cents)} text="Bonuses credited" />
      </Facts>
      <DriverPanel>
        <DriverRow last icon="document" label="Campaign terms" onPress={() => onPage('terms')} />
      </DriverPanel>
      <Foot>
        <DriverAction
          title={busy ? 'Preparing your code…' : 'Invite a driver'}
          disabled={busy}
          onPress={onInvite}
        />
      </Foot>
      <TextLink title="Track referrals" onPress={() => onPage('history')} />
      {tracked ? (
        <DriverPanel>
          <Txt as="heading" header>
            Referral progress
          </Txt>
          {referrals.length === 0 ? <Txt muted>Your referrals will appear here.</Txt> : null}
          {referrals.map((referral, index) => (
            <DriverRow
              key={referral.id}
              last={index === referrals.length - 1}
              icon="users"
              label={statusText(referral.status)}
              detail={`${referral.qualifying_trip_count} qualifying trips`}
              onPress={() => onOpen(referral.id)}
            />
          ))}
        </DriverPanel>
      ) : null}
    </>
  );
}

type ListProps = { data: DriverReferrals; onOpen: (id: string) => void; onBack: () => void };
export const ReferralList = ({ data, onOpen, onBack }: ListProps) => (
  <>
    <DriverPanel blue>
      <Txt as="heading">Existing referrals</Txt>
      <Txt>Referrals recorded under previous campaigns</Txt>
    </DriverPanel>
    {data.referrals.length === 0 ? (
      <DriverEmpty
        icon="users"
        title="Your referrals will appear here"
        description="When a driver signs up with your referral code, you can track their progress here."
      />
    ) : (
      <>
        <DriverPanel>
          {data.referrals.map((referral, index) => (
            <DriverRow
              key={referral.id}
              last={index === data.referrals.length - 1}
              icon="users"
              label={referralName(referral)}
              value={statusText(referral.status)}
              onPress={() => onOpen(referral.id)}
            />
          ))}
        </DriverPanel>
        <DriverPanel>
          <DriverRow
            last
            icon="wallet"
            label="Bonuses credited"
            value={centsText(data.credited_bonus_cents)}
          />
        </DriverPanel>
      </>
    )}
    <View style={{ padding: space.l, borderRadius: space.m, backgroundColor: shared.warn.fill }}>
      <Txt as="small">
        Existing referrals keep their original campaign terms. A past campaign may no longer be available for
        new invitations.
      </Txt>
    </View>
    <DriverAction secondary title="Back to referral bonuses" onPress={onBack} />
  </>
);

type TermsProps = { campaign: ReferralCampaign | null; onBack: () => void };
export const CampaignTerms = ({ campaign, onBack }: TermsProps) => (
  <>
    <DriverPanel>
      <Txt as="heading">Campaign terms</Txt>
      <Txt>{campaign?.terms || 'No active campaign terms available.'}</Txt>
      {campaign?.ends_at ? <Txt muted>{`Ends ${whenText(campaign.ends_at)}`}</Txt> : null}
    </DriverPanel>
    <DriverAction secondary title="Back to referrals" onPress={onBack} />
  </>
);

type InviteProps = {
  campaign: ReferralCampaign | null;
  code: string;
  onShare: (code: string) => void;
  onCopy: (code: string) => void;
};
export const InvitePage = ({ campaign, code, onShare, onCopy }: InviteProps) => (
  <>
    <DriverPanel blue>
      <Txt as="heading">Share your referral code</Txt>
      <DriverPanel>
        <Txt muted>Your code</Txt>
        <Txt as="display" selectable grow={1.2} style={{ letterSpacing: 1 }}>
          {code || 'Code unavailable'}
        </Txt>
      </DriverPanel>
      <Txt>Your friend must enter this during signup.</Txt>
    </DriverPanel>
    <DriverPanel>
      <DriverRow icon="info" label="Before you share" />
      <Txt>
        {campaign
          ? `${centsText(campaign.reward_cents)} when the driver qualifies with ${campaign.required_trips ?? '—'} trips within ${campaign.qualification_days ?? '—'} days of approval, subject to the real campaign terms.`
          : 'Campaign terms are currently unavailable.'}
      </Txt>
    </DriverPanel>
    {code ? (
      <>
        <Foot>
          <DriverAction icon="share" title="Share invite" onPress={() => onShare(code)} />
        </Foot>
        <DriverAction secondary icon="document" title="Copy code" onPress={() => onCopy(code)} />
      </>
    ) : null}
    <Txt as="small" muted>
      Sharing alone does not record a referral. The referred driver must register and meet the approved terms.
    </Txt>
  </>
);

type ProgressProps = {
  referral: DriverReferral;
  campaign: ReferralCampaign | null;
  onHelp: () => void;
  onTerms: () => void;
};
export function ReferralProgress({ referral, campaign, onHelp, onTerms }: ProgressProps) {
  const { status, qualifying_trip_count: trips } = referral;
  const required = campaign?.required_trips;
  return (
    <>
      <DriverPanel>
        <Txt as="heading">{referralName(referral)}</Txt>
        <StatusPill status={status} />
        <DriverPanel blue>
          <Txt as="title">{`${trips} of ${required || '—'} trips`}</Txt>
          <Progress part={referralPart(trips, required)} label="Qualifying trips" />
          <Txt>
            {campaign
              ? `${Math.max(0, (required ?? 0) - trips)} qualifying trips to go`
              : 'Campaign target unavailable'}
          </Txt>
        </DriverPanel>
        <DriverRow icon="users" label="Signup" value="Recorded" />
        <DriverRow
          icon="shield"
          label="Driver approval"
          value={referral.approved_at ? 'Complete' : 'Pending'}
        />
        <DriverRow icon="calendar" label="Trip deadline" value={whenText(referral.deadline_at)} />
        <DriverRow
          icon="gift"
          label="Reward"
          value={campaign ? centsText(campaign.reward_cents) : 'Unavailable'}
        />
        <DriverRow last icon="wallet" label="Bonus status" value={statusText(status)} />
      </DriverPanel>
      <DriverPanel blue>
        <Txt>
          Qualification is reviewed before any bonus is credited. A credited reward is not a completed bank
          payout.
        </Txt>
      </DriverPanel>
      <DriverAction secondary icon="help" title="Get referral help" onPress={onHelp} />
      <DriverAction secondary title="View campaign terms" onPress={onTerms} />
    </>
  );
}
