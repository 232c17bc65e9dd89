import { Text, View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthCodeInput } from '../AuthCodeInput';
import { AuthShell } from '../AuthShell';
import { AuthButton, AuthHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { codeComplete } from '../emailCode';
import { done } from '../inputs';
import { AUTH_PASSWORD_MIN_LENGTH, normalizeEmail } from '../rules';
import { AvailabilityNotice, StepNotices } from './RiderStepNotices';
import { ConfirmField, EmailField, PasswordField } from './riderFields';
import type { RiderAuth } from './useRiderAuth';

const BackToLogin = ({ auth }: { auth: RiderAuth }) => (
  <View style={authStyles.footerRow}>
    <TextLink title="Back to log in" onPress={() => auth.go('login')} disabled={Boolean(auth.state.busy)} />
  </View>
);

export function ForgotStep({ auth }: { auth: RiderAuth }) {
  const busy = Boolean(auth.state.busy);
  const requesting = auth.state.busy === 'request-reset';
  return (
    <AuthShell screen="password-recovery" back={busy ? undefined : auth.back}>
      <AuthHeading heading="Forgot your password?">
        <Text style={authStyles.subtitle}>Enter your email to request a reset code.</Text>
      </AuthHeading>
      <StepNotices auth={auth} />
      <EmailField auth={auth} {...done(auth.actions['request-reset'])} />
      <AvailabilityNotice auth={auth} on={auth.recoveryOn} />
      <AuthButton
        title={requesting ? 'Requesting code…' : 'Send reset code'}
        busy={requesting}
        disabled={busy || !auth.recoveryOn || auth.lockWait > 0}
        onPress={() => void auth.actions['request-reset']()}
      />
      <BackToLogin auth={auth} />
    </AuthShell>
  );
}

export function ResetStep({ auth }: { auth: RiderAuth }) {
  const { state, resendWait, lockWait, recoveryOn } = auth;
  const busy = Boolean(state.busy);
  const resetting = state.busy === 'reset';
  return (
    <AuthShell screen="new-password" back={busy ? undefined : auth.back}>
      <AuthHeading heading="Set a new password">
        <Text style={authStyles.subtitle}>Use the reset code from your email.</Text>
        <Text style={authStyles.email}>{normalizeEmail(state.form.email)}</Text>
      </AuthHeading>
      <StepNotices auth={auth} />
      <AuthCodeInput
        value={state.code}
        onChange={auth.typeCode}
        disabled={busy}
        error={state.fieldErrors.code}
      />
      <PasswordField
        auth={auth}
        label="New password"
        placeholder={`At least ${AUTH_PASSWORD_MIN_LENGTH} characters`}
        value={state.newPassword}
        onChangeText={(newPassword) => auth.update({ newPassword })}
      />
      <ConfirmField
        auth={auth}
        label="Confirm new password"
        placeholder="Enter your new password again"
        value={state.newPasswordConfirm}
        onChangeText={(newPasswordConfirm) => auth.update({ newPasswordConfirm })}
        {...done(auth.actions.reset)}
      />
      <AvailabilityNotice auth={auth} on={recoveryOn} />
      <AuthButton
        title={resetting ? 'Changing password…' : 'Reset password'}
        busy={resetting}
        disabled={busy || !recoveryOn || !codeComplete(state.code) || lockWait > 0}
        onPress={() => void auth.actions.reset()}
      />
      <View style={authStyles.center}>
        <TextLink
          title={resendWait > 0 ? `Request another code in ${resendWait}s` : 'Request another code'}
          onPress={() => void auth.actions['request-reset']()}
          disabled={busy || resendWait > 0 || lockWait > 0 || !recoveryOn}
        />
      </View>
      <BackToLogin auth={auth} />
    </AuthShell>
  );
}
