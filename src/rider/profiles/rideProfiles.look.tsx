/*
 * Sets up sample states of the profile pages, each under its own label. `page` fills in a full set
 * of props and every look changes only what makes it different. The hook that derives the flags
 * does not run here, so values such as `canReview` and `state` are set by hand and have to fit
 * together.
 */
import type { Looks } from '../../ui/look/Stage';
import { RiderRideProfilesView } from './RiderRideProfilesView';
import { type ProfileSnapshot, personalProfileSnapshot, type RideProfile } from './rideProfile';
import type { RideProfilesProps } from './rideProfilesProps';

const press = () => undefined;
const without = personalProfileSnapshot('u1');
const business = (id: string, name: string, change: Partial<RideProfile> = {}) =>
  ({
    id,
    kind: 'BUSINESS',
    name,
    state: 'ACTIVE',
    permissions: ['BOOK_NOW', 'SCHEDULE', 'OWN_RECEIPTS'],
    ...change,
  }) as RideProfile;
/**
 * Holds a business that pays, one that can only schedule and one without permissions, which can't
 * pay.
 */
const snapshot: ProfileSnapshot = {
  ...without,
  revision: 4,
  connected: true,
  selectedId: 'a',
  profiles: [
    ...without.profiles,
    business('a', 'Karoo Solar Installations'),
    business('b', 'Table Bay Legal', { permissions: ['SCHEDULE'] }),
    business('c', 'Umhlanga Dental Practice', { permissions: [] }),
  ],
};
/**
 * `change` is spread last so that it wins over the defaults: a loaded list on the business page,
 * with nothing picked yet.
 */
const page = (change: Partial<RideProfilesProps>) => (
  <RiderRideProfilesView
    page="business"
    snapshot={snapshot}
    state="ready"
    choice=""
    pending={false}
    busy={false}
    result={undefined}
    error=""
    canChoose
    canReview={false}
    canConfirm={false}
    canCheck
    returnLabel="Back to Wallet"
    backLabel="Back to Wallet"
    onBack={press}
    onWallet={press}
    onSignup={press}
    onBusiness={press}
    onChoice={press}
    onReview={press}
    onConfirm={press}
    onRetry={press}
    onStatus={press}
    onDone={press}
    {...change}
  />
);
/**
 * With the state 'unavailable' the view takes Personal as certain, although `connected` is false.
 * The loading look uses the same snapshot but names no payer.
 */
const unavailable = { snapshot: without, state: 'unavailable', canChoose: false } as const;

/**
 * The looks from 'changing' on leave `page` at 'business', which is not drawn: `busy` or `pending`
 * brings up the status first. 'personal' offers a change because 'a' pays in the default snapshot,
 * while 'personal, pays already' ends in "Done".
 */
export default {
  business: page({ choice: 'b', canReview: true }),
  'business, none yet': page({ snapshot: { ...without, connected: true } }),
  'business, loading': page({ snapshot: without, state: 'loading', canChoose: false }),
  'business, not refreshed': page({
    state: 'error',
    canChoose: false,
    error: 'Refresh your profiles before changing the paying profile. Your last confirmed choice is kept.',
  }),
  'business, unavailable': page(unavailable),
  personal: page({ page: 'personal', canConfirm: true }),
  'personal, pays already': page({ ...unavailable, page: 'personal' }),
  review: page({ page: 'review', choice: 'b', canConfirm: true }),
  signup: page({ ...unavailable, page: 'signup' }),
  changing: page({ busy: true }),
  unconfirmed: page({
    pending: true,
    error:
      'Couldn’t confirm the profile change. Keep this request and check its status before choosing again.',
  }),
  changed: page({ pending: true, result: 'APPLIED' }),
  'not changed': page({ pending: true, result: 'REJECTED' }),
} satisfies Looks;
