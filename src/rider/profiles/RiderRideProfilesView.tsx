/*
 * Draws the pages on which a rider picks the paying profile and keeps no state: what it shows
 * comes in through props, and presses go back out through their callbacks. A change that is
 * pending or busy takes the place of the whole page. Otherwise one WalletPage frames the body
 * chosen by `page`, while `foot` chooses the buttons beneath it. Both get the same `known` and
 * `chosen`, so that body and buttons agree on who pays and what was picked.
 */
import { useWindowDimensions, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { Icon } from '../../ui/Icon';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuGroup } from '../../ui/kits/riderMenuKit';
import { WalletPage } from '../../ui/kits/WalletPage';
import { StateNote, WalletRow, walletColours } from '../../ui/kits/walletKit';
import { BusinessProfileRows } from './BusinessProfileRows';
import { ProfileSwitchStatus } from './ProfileSwitchStatus';
import { profileIcon, RideProfileSummary, SelectedBadge } from './RideProfileSummary';
import { currentRideProfile, type RideProfile } from './rideProfile';
import type { RideProfilesPage, RideProfilesProps } from './rideProfilesProps';

/** Which profile pays for new rides: the rider's own, or that of a business. */
export function RiderRideProfilesView(props: RideProfilesProps) {
  const { page, snapshot, state, error } = props;
  // Tested before `page`, so no page can offer a second choice while a change is under way. A
  // settled change also lands here for as long as `pending` is true.
  if (props.pending || props.busy) return <ProfileSwitchStatus {...props} />;
  // Undefined while `choice` is empty or names a profile that is no longer in the list. The review
  // body needs a profile, so without one the list of businesses is drawn.
  const chosen = snapshot.profiles.find(({ id }) => id === props.choice);
  // Without a service, "Personal" pays for certain. Until the first answer of one, nobody knows who pays.
  const known = snapshot.connected || state === 'unavailable';
  return (
    <WalletPage
      title={titles[page]}
      backLabel={props.backLabel}
      onBack={props.onBack}
      news={`${page} ${error}`}
      footer={foot({ ...props, known, chosen })}
    >
      <Notice mood="bad" text={error} />
      {page === 'signup' ? (
        <Signup {...props} known={known} />
      ) : page === 'personal' ? (
        <Personal {...props} known={known} />
      ) : page === 'review' && chosen ? (
        <Review profile={chosen} />
      ) : (
        <Business {...props} known={known} />
      )}
      {state === 'error' ? (
        <FundingButton title="Retry business profiles" secondary onPress={props.onRetry} />
      ) : null}
    </WalletPage>
  );
}

/**
 * The Record type makes the compiler ask for a title as soon as a page is added to
 * RideProfilesPage.
 */
const titles: Readonly<Record<RideProfilesPage, string>> = {
  personal: 'Personal profile',
  business: 'Business profiles',
  review: 'Review profile',
  signup: 'Add business profile',
};

/**
 * `known` is false while the snapshot is only a placeholder, for example with `connected` false
 * and `state` 'loading'. Parts that name the paying profile must look at it first.
 */
type PageProps = RideProfilesProps & { known: boolean };

/**
 * Only explains and shows who pays now. The ways on from here are the two buttons that `foot`
 * returns for 'signup'.
 */
const Signup = (props: PageProps) => (
  <>
    <Empty
      icon="work"
      title="Business signup is coming later"
      text="You can select an existing business profile when it is available. Creating a new business account is not available here yet."
    />
    <Notice icon="info" text="Your personal account stays as it is. No business profile has been created." />
    <Current {...props} />
  </>
);

/**
 * The badge depends on `known` because the placeholder snapshot already has 'PERSONAL' as its
 * `selectedId`. Without that test, Personal would be marked as paying before the service has
 * answered.
 */
const Personal = ({ snapshot, known }: PageProps) => {
  const personal = snapshot.profiles.find(({ kind }) => kind === 'PERSONAL');
  return (
    <>
      <Txt>Your original rider profile</Txt>
      {personal ? (
        <RideProfileSummary profile={personal} selected={known && snapshot.selectedId === personal.id} />
      ) : null}
      <Notice icon="info" text="Personal billing and personal trips stay separate from business profiles." />
      <Txt as="small" muted>
        Your existing booking and safety checks still apply.
      </Txt>
    </>
  );
};

/**
 * Passes no `selected`, as the profile under review is not the one that pays yet: canSwitchProfile
 * refuses a profile that pays already.
 */
const Review = ({ profile }: { profile: RideProfile }) => (
  <>
    <Txt>Check who is travelling and which profile pays.</Txt>
    <RideProfileSummary profile={profile} />
    <Notice icon="info" text="Your personal wallet, saved cards and previous trips stay separate." />
    <Txt as="small" muted>
      This changes the profile for new requests. It does not book a ride, move wallet funds or change an
      existing trip.
    </Txt>
  </>
);

/**
 * An empty list means "none yet" only in the state 'ready'. While loading or after an error the
 * same empty list proves nothing, so the note for that state stands there instead.
 */
const Business = (props: PageProps) => {
  const { state, snapshot } = props;
  const businesses = snapshot.profiles.filter(({ kind }) => kind === 'BUSINESS');
  return (
    <>
      <Txt>Select an existing business profile</Txt>
      <Current {...props} badge />
      {state === 'ready' ? null : <StateNote loading={state === 'loading'} text={stateNotes[state]} />}
      {state === 'ready' && businesses.length === 0 ? (
        <Empty
          icon="work"
          title="No business profiles yet"
          text="An existing business profile linked to your account will appear here."
        />
      ) : null}
      <BusinessProfileRows {...props} profiles={businesses} />
      <MenuGroup>
        <WalletRow title="Add business profile" icon="plus" blue last onPress={props.onSignup} />
      </MenuGroup>
      <Notice
        icon="info"
        text="These profiles are for your own travel. Your personal account and payment methods stay separate."
      />
    </>
  );
};

/**
 * Has no entry for 'ready', since Business looks up a note only in the other states.
 */
const stateNotes = {
  loading: 'Loading your business profiles…',
  unavailable: 'Business profile selection is not available yet. Personal remains selected.',
  error: 'Couldn’t refresh business profiles. Your loaded list and choice are kept.',
};

/** The profile that pays now. */
const Current = ({ snapshot, state, known, badge }: PageProps & { badge?: boolean }) => {
  // The hook is called before the early return, because React needs the same hooks on each render.
  // The width scales with the text: at a font scale of 2 the name asks for 260 instead of 130, so
  // the badge wraps sooner.
  const { fontScale } = useWindowDimensions();
  if (!known) return null;
  // Relies on `selectedId` being in the list, which the snapshot schema checks; currentRideProfile
  // itself only casts.
  const profile = currentRideProfile(snapshot);
  return (
    <Box
      border={walletColours.line}
      pad={14}
      style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' }}
    >
      <Icon name={profileIcon(profile)} size={22} color={walletColours.blue} />
      <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: 130 * fontScale, gap: space.xs }}>
        <Txt as="small" muted>
          {state === 'error' ? 'Last confirmed profile' : 'Selected profile'}
        </Txt>
        <Txt as="value">{profile.name}</Txt>
      </View>
      {badge ? <SelectedBadge /> : null}
    </Box>
  );
};

/** The next step, also while it waits for a choice. Without a business there is none to choose. */
const foot = ({ page, known, chosen, ...props }: PageProps & { chosen: RideProfile | undefined }) => {
  if (page === 'signup')
    return (
      <>
        <FundingButton title="View business profiles" onPress={props.onBusiness} />
        <FundingButton title={props.returnLabel} secondary onPress={props.onWallet} />
      </>
    );
  // The button stays visible but disabled until a choice can be reviewed. With only the personal
  // profile in the list there is no button at all.
  if (page === 'business')
    return props.snapshot.profiles.some(({ kind }) => kind === 'BUSINESS') ? (
      <FundingButton title="Review profile" disabled={!props.canReview} onPress={props.onReview} />
    ) : null;
  // Without `known`, the placeholder would bring up "Done" before anyone can tell who pays. The
  // rider then gets the disabled "Use Personal profile" below.
  if (page === 'personal' && known && props.snapshot.selectedId === 'PERSONAL')
    return <FundingButton title="Done" onPress={props.onBack} />;
  // Reached from 'review', and from 'personal' when a business pays or the payer is not known yet.
  return (
    <FundingButton
      title={
        page === 'review' && chosen?.kind === 'BUSINESS' ? 'Use business profile' : 'Use Personal profile'
      }
      disabled={!props.canConfirm}
      onPress={props.onConfirm}
    />
  );
};
