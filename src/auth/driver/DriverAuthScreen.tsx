import { useBack } from '../../ui/layers/useBack';
import { DriverCodeStep } from './DriverCodeStep';
import { DriverLoginStep } from './DriverLoginStep';
import { DriverForgotStep, DriverResetStep } from './DriverPasswordSteps';
import { type DriverAuth, type DriverAuthScreenProps, useDriverAuth } from './useDriverAuth';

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

/** The program of a step is loaded when it is first drawn, so the app's start waits only for the one that shows. */
export function DriverAuthView({ auth }: { auth: DriverAuth }) {
  switch (auth.state.step) {
    case 'login':
      return <DriverLoginStep auth={auth} />;
    case 'verify':
      return <DriverCodeStep auth={auth} />;
    case 'forgot':
      return <DriverForgotStep auth={auth} />;
    case 'reset':
      return <DriverResetStep auth={auth} />;
  }
}
