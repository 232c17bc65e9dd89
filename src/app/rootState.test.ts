import type { Session } from '../core/session';
import {
  atStart,
  type Change,
  changed,
  type RootState,
  type Route,
  routeOf,
  sessionChanged,
} from './rootState';

const session: Session = { user: { id: 'u1' }, access_token: 'a', refresh_token: 'r', expires_at: 1 };

const switches = {
  ready: { ready: true },
  signedIn: { session },
  registering: { registering: true },
  verified: { verified: true },
  application: { initialState: { driver: null } },
  contactRequired: { contactRequired: true },
  setup: { profileSetup: {} as RootState['profileSetup'] },
} satisfies Record<string, Change>;

type Name = keyof typeof switches | 'driver';

// What holds (`-` marks what doesn't), and where that leads; the first line that fits decides.
const table: [string, Route][] = [
  ['-ready', 'opening'],
  ['-signedIn -driver', 'riderSignIn'],
  ['-signedIn registering', 'driverRegistration'],
  ['-signedIn', 'driverSignIn'],
  ['-verified driver application', 'driverOnboarding'],
  ['-verified -driver contactRequired', 'riderContact'],
  ['verified', 'shell'],
  ['driver', 'reconnect'],
  ['setup', 'riderSetup'],
  ['', 'reconnect'],
];

test('every combination leads where the table says', () => {
  const names: Name[] = ['driver', ...(Object.keys(switches) as (keyof typeof switches)[])];
  for (let bits = 0; bits < 2 ** names.length; bits++) {
    const on = new Set(names.filter((_, place) => bits & (2 ** place)));
    const role = on.delete('driver') ? 'driver' : 'rider';
    const state: RootState = Object.assign(
      atStart(role),
      ...[...on].map((name) => switches[name as keyof typeof switches]),
    );
    const holds = new Set<string>(on).add(role);
    const [, route] =
      table.find(([line]) =>
        line
          .split(' ')
          .every((word) => !word || (word[0] === '-' ? !holds.has(word.slice(1)) : holds.has(word))),
      ) ?? [];
    expect([role, ...on, routeOf(role, state)]).toEqual([role, ...on, route]);
  }
});

test('a renewed session changes nothing; a sign-out, or somebody else, starts from the beginning', () => {
  const used: RootState = {
    ...atStart('driver'),
    ready: true,
    session,
    verified: true,
    tab: 'account',
    section: 'membership',
    menuAccountOpen: true,
    sectionHistory: ['portal'],
    logoutDialogOpen: true,
    driverWish: 'trip',
  };
  const renewed = { ...session, access_token: 'b' };
  expect({ ...used, ...sessionChanged(used, renewed) }).toEqual({ ...used, session: renewed });

  const fresh = { ...atStart('driver'), ready: true };
  expect({ ...used, ...sessionChanged(used, null) }).toEqual(fresh);
  const other = { ...session, user: { id: 'u2' } };
  expect({ ...used, ...sessionChanged(used, other) }).toEqual({ ...fresh, session: other });
});

test('whoever looked at earlier trips during the set-up begins on the home afterwards', () => {
  const looking: RootState = { ...atStart('rider'), session, tab: 'history', showingExistingTrips: true };
  expect(changed(looking, { showingExistingTrips: false }).tab).toBe('home');
  const later = { ...looking, showingExistingTrips: false, verified: true };
  expect(changed(later, { showingExistingTrips: false }).tab).toBe('history');
});
