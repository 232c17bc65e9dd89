import type { Looks } from '../../ui/look/Stage';
import { Scroll } from '../../ui/page/Scroll';
import type { FamilyFundingReview, FamilyRideOptions, FundingScope } from '../family/familyOptions';
import type { TripFareReview } from '../family/payments/farePermission';
import { ClosureView } from '../family/RiderFamilyBookingClosure';
import { FamilyFundingView, type FundingLoad } from './FamilyFundingView';
import { FamilyChoiceView } from './RiderFamilyBookingChoice';

const press = () => undefined;
const options: FamilyRideOptions = {
  enabled: true,
  families: [
    { id: 'a', label: 'Mokoena family', role: 'OWNER' },
    { id: 'b', label: 'Gogo and the grandchildren', role: 'MEMBER' },
  ],
  hasMore: false,
};
const choice = (id: string | null, consent = false, more: object = {}) => (
  <Scroll contentContainerStyle={{ padding: 16 }}>
    <FamilyChoiceView
      options={options}
      loading={false}
      failed={false}
      disabled={false}
      id={id}
      consent={consent}
      onFamily={press}
      onConsent={press}
      onRefresh={press}
      {...more}
    />
  </Scroll>
);

const scope: FundingScope = {
  familyId: 'a',
  quoteId: 'q',
  queue: 'STANDARD',
  scheduledPickup: null,
  amountCents: 8450,
};
const review = {
  family_label: 'Mokoena family',
  pickup_address: '12 Jorissen Street, Sunnyside',
  dropoff_address: null,
  quote_active: true,
  reservation_eligible: true,
} as FamilyFundingReview;
const fare = { permission_available: true } as TripFareReview;
const funding = (load: FundingLoad) => (
  <FamilyFundingView
    {...{ load, scope, disabled: false, agreed: false, onAgree: press }}
    {...{ onBack: press, onCash: press, onRefresh: press }}
  />
);
const closure = { onConfirm: press, onCheck: press, onKeep: press };

export default {
  personal: choice(null),
  'a family': choice('b', true),
  'a family that is gone': choice('c', false, { options: { ...options, enabled: false, hasMore: true } }),
  'no answer': choice('a', false, { options: undefined, failed: true }),
  'wallet approved': funding({ review, fare }),
  'wallet unconfirmed': funding('error'),
  closing: <ClosureView busy={false} message="" {...closure} />,
  'not closed': (
    <ClosureView
      busy={false}
      message="This outcome could not be confirmed. The saved request is kept. Check its status before continuing."
      {...closure}
    />
  ),
} satisfies Looks;
