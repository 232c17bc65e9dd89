import { Text, View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthShell } from '../AuthShell';
import { AuthButton, AuthHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { done } from '../inputs';
import { StepNotices } from './RiderStepNotices';
import { EmailField, PasswordField } from './riderFields';
import type { RiderAuth } from './useRiderAuth';

export function LoginStep({ auth }: { auth: RiderAuth }) {
  const busy = Boolean(auth.state.busy);
  const entering = auth.state.busy === 'login';
  return (
    <AuthShell screen="login" back={busy ? undefined : auth.back}>
      <AuthHeading heading="Welcome back">
        <Text style={authStyles.subtitle}>Log in to book your next ride.</Text>
      </AuthHeading>
      <StepNotices auth={auth} />
      <EmailField auth={auth} />
      <View>
        <PasswordField
          auth={auth}
          label="Password"
          placeholder="Enter your password"
          autoComplete="current-password"
          {...done(auth.actions.login)}
        />
        <View style={authStyles.alignRight}>
          <TextLink title="Forgot password?" onPress={() => auth.go('forgot')} disabled={busy} />
        </View>
      </View>
      <AuthButton
        title={entering ? 'Logging in…' : 'Log in'}
        busy={entering}
        disabled={busy || auth.lockWait > 0}
        onPress={() => void auth.actions.login()}
      />
      <View style={authStyles.footerRow}>
        <Text style={authStyles.footerText}>New here?</Text>
        <TextLink title="Create account" onPress={() => auth.go('register')} disabled={busy} />
      </View>
    </AuthShell>
  );
}
