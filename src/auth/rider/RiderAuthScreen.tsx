import { Text } from 'react-native';
import { useBack } from '../../ui/layers/useBack';
import { AuthShell } from '../AuthShell';
import { authStyles } from '../authStyles';
import { LoginStep } from './RiderLoginStep';
import { ForgotStep, ResetStep } from './RiderPasswordSteps';
import { RegisterStep } from './RiderRegisterStep';
import { VerifyStep } from './RiderVerifyStep';
import { type RiderAuth, type RiderAuthProps, useRiderAuth } from './useRiderAuth';

const steps = {
  opening: Opening,
  register: RegisterStep,
  login: LoginStep,
  verify: VerifyStep,
  forgot: ForgotStep,
  reset: ResetStep,
} as const;

/** Everything before a rider has a session: registration, the e-mailed code, log-in, a forgotten password. */
export function RiderAuthScreen(props: RiderAuthProps) {
  const auth = useRiderAuth(props);
  useBack(() => {
    if (auth.state.busy) return;
    return auth.back ? auth.back() : false;
  });
  return <RiderAuthView auth={auth} />;
}

export function RiderAuthView({ auth }: { auth: RiderAuth }) {
  const Step = steps[auth.state.mode];
  return <Step auth={auth} />;
}

function Opening() {
  return (
    <AuthShell screen="opening">
      <Text style={[authStyles.subtitle, { textAlign: 'center' }]}>Opening your account…</Text>
    </AuthShell>
  );
}
