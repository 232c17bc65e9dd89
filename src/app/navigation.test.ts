import type { Role } from '../core/buildConfig';
import type { AccountSection } from '../core/records/accountSections';
import {
  askSignOutFromMenu,
  backFromMenu,
  changeTab,
  driverMenuNavigate,
  interrupt,
  managePlaces,
  openGuides,
  openMenu,
  openNotifications,
  openProfile,
  openSafety,
  pressTab,
  riderMenuNavigate,
  showSection,
} from './navigation';
import { atStart, type Change, changed, connectionChanged, type RootState } from './rootState';

type Step = Change | ((state: RootState) => Change);

/** Where a walk ends: tab, account page, and whether a menu led there. */
function walk(role: Role, ...steps: Step[]) {
  const end = steps.reduce<RootState>(
    (state, step) => changed(state, typeof step === 'function' ? step(state) : step),
    atStart(role),
  );
  const place = end.tab === 'account' ? `${end.section}${end.menuAccountOpen ? ' from menu' : ''}` : end.tab;
  return { place, end };
}

const back = (role: Role) => (state: RootState) => backFromMenu(role, state);
const show = (role: Role, section: AccountSection) => (state: RootState) => showSection(role, state, section);

const portal = openProfile('driver');
const details = show('driver', 'portal-account');
const vehicles = show('driver', 'portal-vehicles');
const goBack = back('driver');

test.each<[string, Step[]]>([
  ['portal-vehicles from menu', [portal, details, vehicles]],
  ['portal-account from menu', [portal, details, vehicles, goBack]],
  ['portal from menu', [portal, details, vehicles, goBack, goBack]],
  ['home', [portal, details, vehicles, goBack, goBack, goBack]],
  ['home', [portal, show('driver', 'portal'), goBack]],
  ['portal from menu', [openGuides, goBack]],
  ['home', [openGuides, goBack, goBack]],
  ['home', [driverMenuNavigate('vehicles'), goBack]],
  [
    'home',
    [driverMenuNavigate('settings'), show('driver', 'settings-device'), show('driver', 'settings'), goBack],
  ],
  ['help', [driverMenuNavigate('support')]],
  ['notifications from menu', [openNotifications('driver')]],
  ['home', [openNotifications('driver'), details, changeTab('history'), portal, goBack]],
  ['overview', [driverMenuNavigate('settings'), pressTab('account')]],
  ['portal-account from menu', [portal, details, interrupt('home'), changeTab('inbox'), portal]],
  ['portal from menu', [portal, details, interrupt('home'), portal, goBack]],
  ['portal from menu', [portal, details, changeTab('inbox'), portal]],
  ['portal from menu', [portal, details, goBack, goBack, portal]],
])('a driver ends at %s (%#)', (place, steps) => {
  expect(walk('driver', ...steps).place).toBe(place);
});

test('the rider goes back from a menu page to the overview, and from there to the open menu', () => {
  const page = walk('rider', riderMenuNavigate('settings'), back('rider'));
  expect(page.place).toBe('overview from menu');
  const { place, end } = walk('rider', page.end, { signOutOpen: true }, back('rider'));
  expect([place, end.menuVisible, end.signOutOpen]).toEqual(['home', true, false]);
  expect(walk('rider', openProfile('rider')).place).toBe('profile');
  expect(walk('rider', openNotifications('rider')).place).toBe('settings');
  expect(walk('rider', openSafety('rider')).place).toBe('safety');
});

test('the rider goes back from an account page to where it was opened: the home, or the profile', () => {
  expect(walk('rider', managePlaces('work'), back('rider')).place).toBe('home');
  expect(walk('rider', pressTab('account'), show('rider', 'places'), back('rider')).place).toBe('overview');
});

test.each<[string, Step]>([
  ['the menu', riderMenuNavigate('overview')],
  ['its tab', pressTab('account')],
])(
  'a rider who comes to the profile by %s finds neither an old page nor an old question there',
  (_, open) => {
    const home = changeTab('home');
    expect(walk('rider', open, show('rider', 'safety'), home, open).end.section).toBe('overview');
    expect(walk('rider', askSignOutFromMenu, home, open).end.signOutOpen).toBe(false);
    const elsewhere = [show('rider', 'safety'), show('rider', 'overview')];
    expect(walk('rider', askSignOutFromMenu, ...elsewhere).end.signOutOpen).toBe(false);
  },
);

test('what a ride has interrupted is there again where it was opened, until somebody leaves it', () => {
  const account = pressTab('account');
  const contacts = [account, show('rider', 'safety'), interrupt('home'), pressTab('money'), account];
  expect(walk('rider', ...contacts).place).toBe('safety');
  expect(walk('rider', ...contacts, account).place).toBe('overview');
  expect(walk('rider', ...contacts, pressTab('home'), account).place).toBe('overview');
  expect(walk('rider', managePlaces('work'), interrupt('home'), account).place).toBe('overview');
  expect(walk('driver', portal, interrupt('home'), account).place).toBe('overview');
});

test('a lost connection takes the menu and the question with it, and keeps the menu shut', () => {
  const offline = connectionChanged('offline');
  const lost = walk('driver', openMenu, { logoutDialogOpen: true }, offline, openMenu).end;
  expect([lost.menuVisible, lost.logoutDialogOpen]).toEqual([false, false]);
  expect(walk('driver', lost, connectionChanged('online'), openMenu).end.menuVisible).toBe(true);
});
