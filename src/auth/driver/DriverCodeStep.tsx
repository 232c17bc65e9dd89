import { Text } from 'react-native';
import { AuthCodeInput } from '../AuthCodeInput';
import { AuthPage, BackButton, SignInMap } from '../AuthPage';
import { CodeHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { codeComplete } from '../emailCode';
import { DriverButton, DriverInfo, ErrorLine, ResendLine } from './driverAuthKit';
import type { DriverAuth } from './useDriverAuth';

/** The second half of a driver's log-in: the code that was e-mailed for it. */
export function DriverCodeStep({ auth }: { auth: DriverAuth }) {
  const { state, error } = auth;
  const busy = auth.busy !== '';
  const over = state.challengeToken === '';
  return (
    <AuthPage
      name="driver-auth-verify"
      hero={{ picture: <SignInMap />, height: 280 }}
      back={<BackButton onPress={auth.changeEmail} disabled={busy} />}
    >
      <CodeHeading email={state.challengeEmail} onChange={auth.changeEmail} disabled={busy} />
      <AuthCodeInput
        value={state.code}
        onChange={(code) => auth.type({ code })}
        disabled={busy || over}
        refused={error !== ''}
      />
      <ErrorLine text={error} />
      {over ? <DriverButton title="Log in again" onPress={auth.changeEmail} /> : null}
      <DriverButton
        title={auth.busy === 'verify' ? 'Verifying...' : 'Verify email'}
        busy={auth.busy === 'verify'}
        disabled={busy || over || !codeComplete(state.code)}
        onPress={() => void auth.verify()}
      />
      <ResendLine
        title="Resend code"
        sending={auth.busy === 'resend' && 'Sending code...'}
        seconds={auth.resendWait}
        disabled={busy || over}
        onPress={() => void auth.resend()}
      >
        <Text style={authStyles.centerHelp}>Can't find it? Check your spam folder.</Text>
      </ResendLine>
      <DriverInfo icon="email" text="Verify your email to finish signing in." />
    </AuthPage>
  );
}
