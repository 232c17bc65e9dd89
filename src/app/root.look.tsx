import { type ReactNode, useEffect } from 'react';
import type { Role } from '../core/buildConfig';
import { fakePoll } from '../core/fakePoll';
import { meProfile } from '../core/records/meProfile';
import { CarCard } from '../rider/pickup/CarCard';
import { EmergencyButton } from '../trip/EmergencyButton';
import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import { HelpContext } from '../ui/page/PageBoundary';
import { Overview } from './account/Overview';
import { ProfileCard } from './account/ProfileCard';
import { LogOutDialog } from './LogOutDialog';
import { OpeningView } from './Opening';
import { ReconnectPage } from './ReconnectPage';
import { RouteView } from './RouteView';
import { atStart, type Change } from './rootState';
import { forgetRide, hearFromLists } from './runningRide';
import { SignOutBlock } from './SignOutBlock';
import type { Root } from './useRoot';

const nothing = () => undefined;
const rootWith = (role: Role, state: Change, now: Partial<Root> = {}): Root =>
  ({
    role,
    state: { ...atStart(role), ready: true, checked: true, ...state },
    busy: false,
    error: '',
    change: nothing,
    clearError: nothing,
    verify: nothing,
    signOut: nothing,
    ...now,
  }) as unknown as Root;

const person = meProfile({
  roles: ['RIDER'],
  user: { id: 'u1', email: 'nkosinathi.vanderwesthuizen@example.co.za' },
  profile: { first_name: 'Nkosinathi-Johannes', last_name: 'van der Westhuizen', phone_e164: '+27821234567' },
  verification: { overall_status: 'UNVERIFIED' },
  reputation: { public_rating: 4.9, completed_jobs: 12 },
});

const overview = (role: Role, signOut: ReactNode) => (
  <Page>
    <Overview role={role} profile={person} onSection={nothing} onTab={nothing} signOut={signOut} />
  </Page>
);
const failed = { error: 'Could not confirm that you are offline. Refresh the dashboard and try again.' };

function SignedOut() {
  useEffect(() => {
    hearFromLists('j1');
    return () => forgetRide();
  }, []);
  return <RouteView root={rootWith('rider', {})} />;
}

export default {
  reconnect: <ReconnectPage root={rootWith('driver', { signOutOpen: true }, failed)} />,
  'signed out on the way': (
    <HelpContext value={<EmergencyButton onPress={nothing} />}>
      <SignedOut />
    </HelpContext>
  ),
  'opening on a bad line': (
    <OpeningView
      car={
        <CarCard
          driver={{
            name: 'Nkosinathi',
            vehicle: { colour: 'White', make: 'Toyota', model: 'Corolla', registration_number: 'CA 123-456' },
          }}
        />
      }
      help={<EmergencyButton onPress={nothing} />}
    />
  ),
  'log out': <LogOutDialog root={rootWith('driver', { logoutDialogOpen: true }, failed)} />,
  'logging out': (
    <LogOutDialog root={rootWith('driver', { logoutDialogOpen: true, checked: true }, { busy: true })} />
  ),
  'rider account': overview('rider', <SignOutBlock root={rootWith('rider', { signOutOpen: true })} />),
  'driver account': overview('driver', <SignOutBlock root={rootWith('driver', {})} />),
  profile: (
    <Page>
      <ProfileCard me={fakePoll({ data: person })} onVerification={nothing} />
    </Page>
  ),
} satisfies Looks;
