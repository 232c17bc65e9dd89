import type { AuthEntry } from '../auth/rider/riderEntry';
import type { Role } from '../core/buildConfig';
import type { DriverConnection } from '../core/connection';
import type { AccountSection } from '../core/records/accountSections';
import type { MeProfile } from '../core/records/meProfile';
import type { Session } from '../core/session';
import type { OnboardingState } from '../driver/onboarding/onboardingState';
import type { ProfileSetup } from '../rider/security/profileSetup';
import type { Tab } from '../ui/page/TabBar';
import type { DriverPlace } from './driverShell/useDriverWish';

/** What a sign-out, or another person's sign-in, takes back to the start. */
type Personal = {
  /** A check of this session has ended, well or not. */
  checked: boolean;
  /** The account passed its checks, or did the last time and is being checked again: the main shell shows. */
  verified: boolean;
  /** The driver's application, for as long as it isn't accepted. */
  initialState: OnboardingState | null;
  contactRequired: boolean;
  profileSetup: ProfileSetup | null;
  /** The rider looks at earlier trips before the profile is set up. */
  showingExistingTrips: boolean;
  /** Where the rider's sign-in goes on, such as at the code from an e-mail, as the phone has kept it. */
  signInEntry: AuthEntry | null;
  /** The driver's sign-in shows the registration; with an address, it goes on from that address's code. */
  registering: boolean;
  initialVerificationEmail: string | null;
  tab: Tab;
  section: AccountSection;
  /** The account page was opened from a menu or a shortcut, and leads back there. */
  menuAccountOpen: boolean;
  /** The driver's account pages to go back to. */
  sectionHistory: readonly AccountSection[];
  menuVisible: boolean;
  homeImmersive: boolean;
  logoutDialogOpen: boolean;
  /** Where the driver has asked to go, until their own pages have led there. */
  driverWish: DriverPlace | null;
};

export type RootState = Personal & {
  session: Session | null;
  /** The start-up has ended. */
  ready: boolean;
  profile: MeProfile | null;
  hasExistingTrips: boolean;
  introShowing: boolean;
  initialPlaceKind: string;
  /** The sign-out asks for its confirmation. */
  signOutOpen: boolean;
  emergencyVisible: boolean;
  driverOffline: boolean;
};

export type Change = Partial<RootState>;

const nobody: Personal = {
  checked: false,
  verified: false,
  initialState: null,
  contactRequired: false,
  profileSetup: null,
  showingExistingTrips: false,
  signInEntry: null,
  registering: false,
  initialVerificationEmail: null,
  tab: 'home',
  section: 'overview',
  menuAccountOpen: false,
  sectionHistory: [],
  menuVisible: false,
  homeImmersive: false,
  logoutDialogOpen: false,
  driverWish: null,
};

export const atStart = (role: Role): RootState => ({
  ...nobody,
  session: null,
  ready: false,
  profile: null,
  hasExistingTrips: false,
  introShowing: role === 'driver',
  initialPlaceKind: 'favourite',
  signOutOpen: false,
  emergencyVisible: false,
  driverOffline: false,
});

/**
 * Whoever goes from an account page to another tab finds the overview when they return, and isn't asked any more
 * whether to sign out. A rider who goes from their earlier trips to the profile's set-up, or completes it, begins on
 * the home. What the change itself names stays.
 */
function leftBehind(state: RootState, change: Change): Change {
  const { tab = state.tab, section = state.section } = change;
  if (state.showingExistingTrips && !state.verified && change.showingExistingTrips === false)
    return { tab: 'home' };
  if (state.tab === 'account' && tab !== 'account')
    return { section: 'overview', menuAccountOpen: false, sectionHistory: [], signOutOpen: false };
  return section === state.section ? {} : { signOutOpen: false };
}

/** A change that says nothing new leaves the state as it is, and nothing is drawn for it. */
export function changed(state: RootState, change: Change): RootState {
  const next = { ...state, ...leftBehind(state, change), ...change };
  const names = Object.keys(change) as (keyof RootState)[];
  return names.every((name) => Object.is(next[name], state[name])) ? state : next;
}

/**
 * The client renews the session now and then, over which nobody loses their page. Only another person begins
 * anew.
 */
export const sessionChanged = (state: RootState, session: Session | null): Change =>
  session && session.user.id === state.session?.user.id ? { session } : { ...nobody, session };

/**
 * Without a connection a page covers the driver's app, behind which no menu and no question may wait. During a ride
 * there is only a bar.
 */
export const connectionChanged = (connection: DriverConnection, riding = false): Change =>
  connection === 'offline' && !riding
    ? { driverOffline: true, menuVisible: false, logoutDialogOpen: false }
    : { driverOffline: false };

export type Route =
  | 'opening'
  | 'riderSignIn'
  | 'driverRegistration'
  | 'driverSignIn'
  | 'driverOnboarding'
  | 'riderContact'
  | 'shell'
  | 'reconnect'
  | 'riderSetup';

/** Where each state leads: the first line that holds. */
export function routeOf(role: Role, state: RootState): Route {
  const driver = role === 'driver';
  if (!state.ready) return 'opening';
  if (!state.session) {
    if (!driver) return 'riderSignIn';
    return state.registering ? 'driverRegistration' : 'driverSignIn';
  }
  if (state.verified) return 'shell';
  if (driver) return state.initialState ? 'driverOnboarding' : 'reconnect';
  if (state.contactRequired) return 'riderContact';
  return state.profileSetup ? 'riderSetup' : 'reconnect';
}
