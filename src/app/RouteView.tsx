import { DriverAuthScreen } from '../auth/driver/DriverAuthScreen';
import { DriverRegistrationScreen } from '../auth/driver/DriverRegistrationScreen';
import { RiderAuthScreen } from '../auth/rider/RiderAuthScreen';
import { RiderContactScreen } from '../auth/rider/RiderContactScreen';
import { Button } from '../ui/kits/riderKit';
import { Awaited } from '../ui/onDemand';
import { KeyboardRoom } from '../ui/page/keyboard';
import { PageBoundary } from '../ui/page/PageBoundary';
import { SafeArea } from '../ui/page/SafeArea';
import { CutOff } from './CutOff';
import { MainShell } from './MainShell';
import { Opening } from './Opening';
import { ReconnectPage } from './ReconnectPage';
import { RiderSetup } from './RiderSetup';
import { RootError } from './RootError';
import { type Route, routeOf } from './rootState';
import { useRideInReach } from './runningRide';
import { SignOutBlock } from './SignOutBlock';
import { screens } from './screens';
import type { Root } from './useRoot';

/** The page that the state leads to. Those without a place of their own for the root's error show it on top. */
export function RouteView({ root }: { root: Root }) {
  const route = routeOf(root.role, root.state);
  const ride = useRideInReach();
  const page = (
    <PageBoundary shows={`${route} ${root.state.session?.user.id}`} exit={wayOut(route, root)}>
      <Awaited fallback={<Opening role={root.role} />}>{pageOf(route, root)}</Awaited>
    </PageBoundary>
  );
  if (route === 'opening' || route === 'shell' || route === 'reconnect') return page;
  const news = ride && !root.state.session ? <CutOff role={root.role} ride={ride} /> : null;
  const withError = (
    <RootError message={root.error} news={news}>
      {page}
    </RootError>
  );
  return root.role === 'rider' ? <KeyboardRoom>{withError}</KeyboardRoom> : withError;
}

/** Whoever is signed in can also sign out, whatever fails. */
function wayOut(route: Route, root: Root) {
  if (!root.state.session) return null;
  if (route !== 'driverOnboarding') return <SignOutBlock root={root} error={root.error} />;
  return <Button title="Log out" secondary disabled={root.busy} onPress={root.leaveOnboarding} />;
}

function pageOf(route: Route, root: Root) {
  const { api, state, change, verify, clearError } = root;
  const signIn = { api, onAuthenticated: verify, onAttempt: clearError };
  const user = state.session?.user.id;
  switch (route) {
    case 'opening':
      return <Opening role={root.role} />;
    case 'riderSignIn':
      return <RiderAuthScreen {...signIn} entry={state.signInEntry} />;
    case 'driverSignIn':
      return (
        <DriverAuthScreen
          {...signIn}
          onGetStarted={() => {
            clearError();
            change({ registering: true, initialVerificationEmail: null });
          }}
          onEmailVerificationRequired={(email) =>
            change({ registering: true, initialVerificationEmail: email })
          }
        />
      );
    case 'driverRegistration': {
      const leave = () => change({ registering: false, initialVerificationEmail: null });
      return (
        <DriverRegistrationScreen
          {...signIn}
          initialVerificationEmail={state.initialVerificationEmail}
          onBackToLogin={leave}
          onAuthenticated={async () => {
            leave();
            await verify();
          }}
        />
      );
    }
    case 'driverOnboarding':
      return (
        state.initialState && (
          <SafeArea role="main">
            <screens.DriverOnboardingScreen
              key={user}
              api={api}
              initialState={state.initialState}
              onRefreshAccount={verify}
              onSignOut={root.leaveOnboarding}
            />
          </SafeArea>
        )
      );
    case 'riderContact':
      return (
        <RiderContactScreen {...signIn}>
          <SignOutBlock root={root} />
        </RiderContactScreen>
      );
    case 'riderSetup':
      return <RiderSetup key={user} root={root} />;
    case 'reconnect':
      return <ReconnectPage key={user} root={root} />;
    case 'shell':
      return <MainShell key={user} root={root} />;
  }
}
