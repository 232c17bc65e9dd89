import { Text } from 'react-native';
import { useBack } from '../../ui/layers/useBack';
import { AuthShell } from '../AuthShell';
import { authStyles } from '../authStyles';
import { LoginStep } from './RiderLoginStep';
import { ForgotStep, ResetStep } from './RiderPasswordSteps';
import { RegisterStep } from './RiderRegisterStep';
import { VerifyStep } from './RiderVerifyStep';
import { type RiderAuth, type RiderAuthProps, useRiderAuth } from './useRiderAuth';

/** Everything before a rider has a session: registration, the e-mailed code, log-in, a forgotten password. */
export function RiderAuthScreen(props: RiderAuthProps) {
  const auth = useRiderAuth(props);
  useBack(() => {
    if (auth.state.busy) return;
    return auth.back ? auth.back() : false;
  });
  return <RiderAuthView auth={auth} />;
}

/** The program of a step is loaded when it is first drawn, so the app's start waits only for the one that shows. */
export function RiderAuthView({ auth }: { auth: RiderAuth }) {
  switch (auth.state.mode) {
    case 'opening':
      return <Opening />;
    case 'register':
      return <RegisterStep auth={auth} />;
    case 'login':
      return <LoginStep auth={auth} />;
    case 'verify':
      return <VerifyStep auth={auth} />;
    case 'forgot':
      return <ForgotStep auth={auth} />;
    case 'reset':
      return <ResetStep auth={auth} />;
  }
}

function Opening() {
  return (
    <AuthShell screen="opening">
      <Text style={[authStyles.subtitle, { textAlign: 'center' }]}>Opening your account…</Text>
    </AuthShell>
  );
}
