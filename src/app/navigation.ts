import type { Role } from '../core/buildConfig';
import { type AccountSection, type DriverSection, driverSectionTitle } from '../core/records/accountSections';
import type { Tab } from '../ui/page/TabBar';
import type { DriverPlace } from './driverShell/useDriverWish';
import type { Change, RootState } from './rootState';

// Everything that moves between tabs, account pages and menus. An account page opened from a menu or a shortcut
// hides the tab bar and leads back where it came from; opened any other way it belongs to its tab.

const menuPage = (section: AccountSection): Change => ({
  tab: 'account',
  section,
  menuAccountOpen: true,
  sectionHistory: [],
});

/** A ride that begins may take a driver from a form that they had opened from here: then that form opens again. */
const openFromMenu =
  (section: AccountSection) =>
  (state: RootState): Change => {
    const [first = state.section] = state.sectionHistory;
    const waits = state.tab !== 'account' && state.menuAccountOpen && first === section;
    return waits ? { tab: 'account' } : menuPage(section);
  };

export const openPage = (section: AccountSection): Change => ({
  ...menuPage(section),
  menuAccountOpen: false,
});

/** Somebody presses a tab: an account page that they leave closes. */
export const changeTab = (tab: Tab): Change => ({ tab });

/** For a ride, which may begin by itself: an account page that was open waits for whoever opens it again. */
export const interrupt =
  (tab: Tab) =>
  ({ section, menuAccountOpen, sectionHistory }: RootState): Change => ({
    tab,
    section,
    menuAccountOpen,
    sectionHistory,
  });

/** Has the driver's own pages show their home, the trip that runs, or Help itself. */
export const showDriver =
  (place: DriverPlace) =>
  (state: RootState): Change => ({
    ...(place === 'trip' || place === 'requests' ? interrupt('home')(state) : changeTab(place)),
    driverWish: place,
  });

/**
 * After a ride that has taken somebody from an account page, the first press on the tab shows that page again, and the
 * next one the overview.
 */
export const pressTab =
  (tab: Tab) =>
  (state: RootState): Change => {
    if (tab !== 'account') return changeTab(tab);
    const waits = state.tab !== 'account' && !state.menuAccountOpen && !openedFromHome(state);
    return waits ? { tab } : openPage('overview');
  };

export const openMenu = (state: RootState): Change => ({ menuVisible: !state.driverOffline });

export const openProfile = (role: Role) => (role === 'driver' ? openFromMenu('portal') : openPage('profile'));

export const openNotifications = (role: Role) =>
  role === 'driver' ? openFromMenu('notifications') : openPage('settings');

export const openSafety = (role: Role): Change =>
  role === 'driver' ? { emergencyVisible: true } : openPage('safety');

export const openGuides = openFromMenu('portal-guides');

export const riderMenuNavigate = openFromMenu;

/** The rider's ways out end at the account overview, where the sign-out asks once more. */
export const askSignOut: Change = { ...openPage('overview'), signOutOpen: true };
export const askSignOutFromMenu: Change = { ...menuPage('overview'), signOutOpen: true };

export const managePlaces = (kind: string): Change => ({ ...openPage('places'), initialPlaceKind: kind });

export const addEmergencyContact: Change = { ...menuPage('safety'), emergencyVisible: false };

export const driverMenuNavigate = (item: DriverSection | 'support') =>
  item === 'support' ? showDriver('help') : openFromMenu(item);

/**
 * An account page leads to another one. If that is where the driver has just come from, it counts as a step back: else
 * the arrow would lead to and fro between the two.
 */
export function showSection(role: Role, state: RootState, section: AccountSection): Change {
  if (role === 'rider') return { section, sectionHistory: section === 'overview' ? [] : [state.section] };
  if (section === state.section) return { section };
  const { sectionHistory } = state;
  return section === sectionHistory.at(-1)
    ? { section, sectionHistory: sectionHistory.slice(0, -1) }
    : { section, sectionHistory: [...sectionHistory, state.section] };
}

/** One step back from an account page that a menu opened. */
export const backFromMenu = (role: Role, state: RootState): Change =>
  role === 'driver' ? backToDriverMenu(state) : backToRiderMenu(state);

/** A shortcut on the rider's home opened this page, and not the profile. */
export const openedFromHome = ({ section, menuAccountOpen, sectionHistory }: RootState) =>
  section !== 'overview' && !menuAccountOpen && sectionHistory.length === 0;

function backToRiderMenu(state: RootState): Change {
  if (openedFromHome(state)) return changeTab('home');
  return state.section === 'overview' ? { ...changeTab('home'), menuVisible: true } : { section: 'overview' };
}

const parents: { [section in AccountSection]?: AccountSection } = {
  'portal-vehicles': 'portal-account',
  'portal-account': 'portal',
  'portal-documents': 'portal',
  'portal-compliance': 'portal',
  'portal-guides': 'portal',
};

/** The arrow of a driver's account page is named after where it leads. */
export function driverBackLabel(state: RootState) {
  const { section } = backToDriverMenu(state);
  return `Back to ${section ? driverSectionTitle(section) : 'Home'}`;
}

function backToDriverMenu({ section, sectionHistory }: RootState): Change {
  const last = sectionHistory.at(-1);
  if (last) return { section: last, sectionHistory: sectionHistory.slice(0, -1) };
  const parent = parents[section];
  return parent ? { section: parent } : changeTab('home');
}
