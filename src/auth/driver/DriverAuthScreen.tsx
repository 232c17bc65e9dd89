import { useBack } from '../../ui/layers/useBack';
import { DriverCodeStep } from './DriverCodeStep';
import { DriverLoginStep } from './DriverLoginStep';
import { DriverForgotStep, DriverResetStep } from './DriverPasswordSteps';
import { type DriverAuth, type DriverAuthScreenProps, useDriverAuth } from './useDriverAuth';

const steps = {
  login: DriverLoginStep,
  verify: DriverCodeStep,
  forgot: DriverForgotStep,
  reset: DriverResetStep,
} as const;

/** How a driver signs in: password, then an e-mailed code. */
export function DriverAuthScreen(props: DriverAuthScreenProps) {
  const auth = useDriverAuth(props);
  const backs = { verify: auth.changeEmail, forgot: auth.backToLogin, reset: auth.backToForgot };
  useBack(() => {
    const { step } = auth.state;
    if (auth.busy) return;
    return step === 'login' ? false : backs[step]();
  });
  return <DriverAuthView auth={auth} />;
}

export function DriverAuthView({ auth }: { auth: DriverAuth }) {
  const Step = steps[auth.state.step];
  return <Step auth={auth} />;
}
