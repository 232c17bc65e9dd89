import type { ReactNode } from 'react';
import type { Job } from '../../core/records/trip';
import type { Looks } from '../../ui/look/Stage';
import { ActivityView } from './Activity';
import { ActivityTip, ActivityTrip, ActivityTripEarnings } from './ActivityTripViews';
import { ComplimentCategory, ComplimentList } from './Compliments';
import { OfferList, OfferPage, VoucherPage } from './OfferViews';
import type { PartnerOffer } from './partnerOffers';
import { AboutRating, RatingView, VehicleFeedback } from './RatingView';
import { CampaignTerms, InvitePage, ReferralHome, ReferralList, ReferralProgress } from './ReferralViews';
import type { DriverReferrals } from './referrals';
import { ScheduledList, ScheduledRide } from './ScheduledRides';
import { SectionPage } from './SectionPage';
import { AllowanceCard, DailyView, HowItWorks, TimeView } from './TimeDriven';

const press = () => undefined;
const frame = { onBack: press, onTab: press };
const page = (title: string, content: ReactNode, more = {}) => (
  <SectionPage {...frame} title={title} {...more}>
    {content}
  </SectionPage>
);

const details = {
  count: 12,
  average: 4.83,
  breakdown: { 5: 9, 4: 2, 3: 1, 2: 0, 1: 0 },
  feedback: {
    appreciated: [{ label: 'Friendly driver', count: 6 }, { label: 'Smooth ride' }],
    suggestions: [],
  },
  vehicle: { name: 'Toyota Corolla', registration_number: 'CA 123-456', count: 0, tags: ['Clean car'] },
};
const rating = (more: object) => (
  <RatingView
    {...frame}
    shown
    details={details}
    state="ready"
    onRetry={press}
    onPage={press}
    onCompliments={press}
    onSupport={press}
    {...more}
  />
);

const ride = {
  id: 'j1',
  job_status: 'DRIVER_ASSIGNED',
  scheduled_pickup_at: '2026-03-01T05:30:00Z',
  pickup_address: '12 Jan Shoba Street, Hatfield',
  dropoff_address: 'O. R. Tambo International Airport, Kempton Park',
  completed_at: '2026-03-01T10:00:00Z',
  vehicle_tier_code: 'COMFORT',
  payment_method: 'CARD',
} as Job;
const scheduled = (upcoming: Job[]) => (
  <ScheduledList tab="upcoming" upcoming={upcoming} past={[]} onTab={press} onOpen={press} />
);

const offer: PartnerOffer = {
  id: 'o1',
  title: 'A free car wash',
  partner_name: 'Blink Car Wash',
  industry: 'Car care',
  available: true,
  saving_text: 'Save R90',
  expires_at: '2026-04-30T21:59:00Z',
  description: 'An outside wash and a vacuumed cabin, any day before noon.',
  redemption_method: 'VOUCHER',
  eligibility_text: 'For every active VURO driver.',
  terms_text: 'One per driver. Not exchangeable for cash.',
  branch_address: '210 Francis Baard Street, Hatfield',
  branch_lat: -25.7466,
  branch_lng: 28.2312,
};
const gone = {
  ...offer,
  id: 'o2',
  available: false,
  unavailable_reason: 'All vouchers have been given out.',
};
const offerPage = (shown: PartnerOffer, busy = false) => (
  <OfferPage
    offer={shown}
    claimed={false}
    busy={busy}
    onPlace={press}
    onVoucher={press}
    onCopy={press}
    onWebsite={press}
    onList={press}
  />
);

const campaign = {
  id: 'c1',
  title: 'Bring a driver along',
  reward_cents: 50_000,
  required_trips: 3,
  qualification_days: 30,
  terms: 'You earn R500 for each driver who registers with your code and completes 3 trips within 30 days.',
};
const referral = {
  id: '5b7f3487-1b75',
  status: 'IN_PROGRESS',
  qualifying_trip_count: 2,
  approved_at: '2026-03-01T10:00:00Z',
  deadline_at: '2026-03-31T10:00:00Z',
};
const referrals: DriverReferrals = { campaign, referrals: [referral], credited_bonus_cents: 50_000 };
const bonuses = (data: DriverReferrals, tracked = false) => (
  <ReferralHome
    data={data}
    busy={false}
    tracked={tracked}
    loading={false}
    onRefresh={press}
    onInvite={press}
    onPage={press}
    onOpen={press}
    onHome={press}
  />
);

const earnings = {
  total_credited_cents: 8032,
  breakdown: {
    fare_cents: 7840,
    commission_cents: 1508,
    booking_fee_cents: 300,
    net_fare_earnings_cents: 6032,
  },
  tip: { live_integration_verified: true, credited_cents: 2000, status: 'CREDITED', entries: [] },
  total_includes_tip: true,
};
const today = { period: 'today' } as const;
const day = { completed_trips: 7, complete: true, drive_seconds: 15_300 };
const time = {
  drive_seconds: 15_300,
  online_seconds: 27_000,
  completed_trips: 7,
  daily: [{ ...day, day: '2026-03-01' }],
};

export default {
  rating: rating({}),
  'rating, none yet': rating({ details: { count: 0, breakdown: {} } }),
  'rating, failed': rating({ details: null, state: 'error' }),
  'about the rating': <AboutRating {...frame} />,
  'the vehicle': <VehicleFeedback {...frame} vehicle={details.vehicle} />,
  scheduled: page('Scheduled rides', scheduled([ride])),
  'scheduled, none': page('Scheduled rides', scheduled([])),
  'scheduled ride': page(
    'Scheduled ride',
    <ScheduledRide ride={ride} onNavigate={press} onOpen={press} onHelp={press} />,
  ),
  'scheduled ride, soon': page(
    'Scheduled ride',
    <ScheduledRide
      ride={{ ...ride, job_status: 'DRIVER_EN_ROUTE', pickup_lat: -25.7466, pickup_lng: 28.2312 }}
      onNavigate={press}
      onOpen={press}
      onHelp={press}
    />,
  ),
  loading: page('Offers', null, { section: { data: null, loading: true } }),
  failed: page('Offers', null, { section: { data: null, loading: false }, onRefresh: press }),
  offers: page(
    'Offers',
    <OfferList
      offers={[offer, gone]}
      categories={['Car care', 'Food', 'Mobile', 'Health', 'Shopping']}
      onOpen={press}
    />,
  ),
  offer: page('Offer details', offerPage(offer)),
  'offer, none left': page('Offer details', offerPage(gone)),
  voucher: page(
    'Your voucher',
    <VoucherPage offer={offer} code="VU-1A2B3C4D" onPlace={press} onCopy={press} onList={press} />,
  ),
  compliments: page(
    'Compliments',
    <ComplimentList
      summary={{
        total: 14,
        categories: [
          { label: 'Friendly driver', count: 9 },
          { label: 'Safe driving', count: 5 },
        ],
      }}
      period="all"
      onPeriod={press}
      onOpen={press}
      onRating={press}
      onHome={press}
    />,
  ),
  'compliments, none': page(
    'Compliments',
    <ComplimentList
      summary={{ total: 0, categories: [] }}
      period="recent"
      onPeriod={press}
      onOpen={press}
      onRating={press}
      onHome={press}
    />,
  ),
  compliment: page('Friendly driver', <ComplimentCategory count={9} onBack={press} />),
  referrals: page('Referral Bonuses', bonuses(referrals, true)),
  'referrals, no campaign': page('Referral Bonuses', bonuses({ ...referrals, campaign: null })),
  'existing referrals': page(
    'Existing referrals',
    <ReferralList data={referrals} onOpen={press} onBack={press} />,
  ),
  referral: page(
    'Referral progress',
    <ReferralProgress referral={referral} campaign={campaign} onHelp={press} onTerms={press} />,
  ),
  invite: page(
    'Invite a driver',
    <InvitePage campaign={campaign} code="VURO1A2B3C4D5E" onShare={press} onCopy={press} />,
  ),
  terms: page('Campaign terms', <CampaignTerms campaign={campaign} onBack={press} />),
  activity: page(
    'Activity',
    <ActivityView
      activity={{ completed_trips: 7, earned_cents: 71_032, drive_seconds: 15_300, trips: [ride] }}
      onOpen={press}
      onAll={press}
    />,
  ),
  'trip earnings': page(
    'Earnings breakdown',
    <ActivityTripEarnings trip={ride} earnings={earnings} onTip={press} onHelp={press} />,
  ),
  tip: page('Tip details', <ActivityTip earnings={earnings} onBack={press} />),
  trip: page(
    'Trip details',
    <ActivityTrip trip={ride} earnings={earnings} onEarnings={press} onHelp={press} />,
  ),
  'time driven': page(
    'Time driven',
    <TimeView
      time={time}
      period={today}
      allowance={<AllowanceCard remaining={16_200} rest={null} onPress={press} />}
      onPage={press}
      onHome={press}
    />,
  ),
  'driving history': page('Driving history', <DailyView daily={time.daily} onBack={press} />),
  'how driving time works': page('How driving time works', <HowItWorks onBack={press} />),
} satisfies Looks;
