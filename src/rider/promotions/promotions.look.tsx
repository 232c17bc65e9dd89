import type { Looks } from '../../ui/look/Stage';
import { PromotionTerms } from './PromotionTerms';
import { type PromotionCampaign, promotionActivation } from './promotions';
import { RiderPromotionsBody } from './RiderPromotionsBody';
import { RiderReferralsBody } from './RiderReferralsBody';
import { ReferralRewardDetails, ReferralTerms } from './referralPages';
import { type Referrals, referralCodeRequest, referralLink } from './referrals';

const press = () => undefined;
const request = {
  ...promotionActivation,
  busy: false,
  blocked: false,
  open: false,
  done: false,
  notFound: false,
  onCheck: press,
  onFinish: press,
  onRetry: press,
};
const lost = { ...request, open: true, notFound: true };
const offer: PromotionCampaign = {
  id: '1',
  kind: 'OFFER',
  code: 'VURO10',
  title: 'R10 off a ride',
  summary: 'A little thank-you for riding with VURO.',
  restriction_summary: 'Once for each account',
  terms: 'Each account can add this code once.',
  terms_version: '2027-01',
  starts_at: '2027-01-01T00:00:00Z',
  ends_at: '2027-02-28T12:00:00Z',
};
const codes = [{ ...offer, kind: 'OFFER' as const, code: 'VURO10', activated_at: offer.starts_at }];
const promotions = { available: true, activationAvailable: true, campaigns: [offer], codes };
const page = {
  promotions,
  tab: 'Codes',
  code: '',
  load: 'ready',
  notice: '',
  error: '',
  request,
  canApply: true,
  onTab: press,
  onCode: press,
  onApply: press,
  onRetry: press,
  onTerms: press,
  onReferrals: press,
  onBack: press,
} as const;

const code = 'VURO-12AB34CD56EF';
const reward = {
  id: '7d0b3d86-3a39-4b6e-8b0a-0d1c2b3a4f5e',
  label: 'Lerato’s first ride',
  amount_cents: 5000,
  currency: 'ZAR' as const,
  recorded_at: '2027-01-12T12:00:00Z',
};
const program = {
  ...offer,
  title: 'Bring a friend',
  description: 'Give your code to friends who don’t ride with VURO yet.',
  eligibility_text: 'Everyone with a rider account can get one code.',
  reward_terms: 'What a friend’s first ride earns you will be announced here.',
};
const referrals: Referrals = {
  featureEnabled: true,
  setupAvailable: true,
  issuanceAvailable: true,
  sharingAvailable: true,
  historyAvailable: true,
  program,
  participation: { eligible: true, code, code_terms_version: '2027-01', issued_at: offer.starts_at },
  link: referralLink(code),
  pending: [reward],
  earned: [],
};
const friends = {
  ...page,
  referrals,
  tab: 'Pending',
  request: { ...request, ...referralCodeRequest },
  busy: false,
  canIssue: false,
  canShare: true,
  onReward: press,
  onIssue: press,
  onCopy: press,
  onShare: press,
} as const;

export default {
  codes: <RiderPromotionsBody {...page} />,
  'codes unconfirmed': (
    <RiderPromotionsBody
      {...page}
      promotions={{ ...promotions, codes: [] }}
      code="VURO10"
      request={lost}
      canApply={false}
      error={promotionActivation.texts.missing}
    />
  ),
  offers: <RiderPromotionsBody {...page} tab="Offers" />,
  'news not loaded': <RiderPromotionsBody {...page} tab="Promotions" load="error" promotions={null} />,
  terms: <PromotionTerms item={offer} onUse={press} onBack={press} />,
  referrals: <RiderReferralsBody {...friends} notice="Referral code copied." />,
  'referrals new': (
    <RiderReferralsBody
      {...friends}
      tab="Earned"
      canShare={false}
      canIssue
      referrals={{
        ...referrals,
        sharingAvailable: false,
        link: null,
        participation: { eligible: true, code: null, code_terms_version: null, issued_at: null },
      }}
    />
  ),
  'referrals closed': <RiderReferralsBody {...friends} load="unavailable" referrals={null} />,
  'referral terms': <ReferralTerms program={program} onBack={press} />,
  reward: <ReferralRewardDetails reward={reward} earned onBack={press} />,
} satisfies Looks;
