import React from 'react';
import { Text, type TextInputProps } from 'react-native';
import { AuthCodeInput } from '../AuthCodeInput';
import { AuthPage, BackButton } from '../AuthPage';
import { AuthHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { codeComplete } from '../emailCode';
import { normalizeEmail } from '../rules';
import { DriverButton, DriverField, DriverInfo, ErrorLine, ResendLine } from './driverAuthKit';
import { refusesCode } from './driverAuthMessage';
import type { DriverAuth } from './useDriverAuth';

/** The log-in and the forgotten password share what is typed here. */
export const DriverEmailField = ({ auth, ...input }: { auth: DriverAuth } & TextInputProps) => (
  <DriverField
    label="Email address"
    icon="email"
    placeholder="name@example.com"
    error={auth.state.fieldErrors.email}
    value={auth.state.email}
    onChangeText={(email) => auth.type({ email }, { ...auth.state.fieldErrors, email: undefined })}
    editable={!auth.busy}
    keyboardType="email-address"
    autoComplete="email"
    {...input}
  />
);

export function DriverForgotStep({ auth }: { auth: DriverAuth }) {
  const busy = auth.busy !== '';
  const request = () => void auth.requestReset();
  return (
    <AuthPage name="driver-auth-forgot" back={<BackButton onPress={auth.backToLogin} disabled={busy} />}>
      <AuthHeading heading="Forgot your password?">
        <Text style={authStyles.subtitle}>Enter your email to request a reset code.</Text>
      </AuthHeading>
      <DriverEmailField auth={auth} onSubmitEditing={request} />
      <ErrorLine text={auth.error} />
      <DriverButton
        title={busy ? 'Sending reset code...' : 'Send reset code'}
        busy={busy}
        disabled={!auth.state.email.trim()}
        onPress={request}
      />
    </AuthPage>
  );
}

export function DriverResetStep({ auth }: { auth: DriverAuth }) {
  const { state, error } = auth;
  const busy = auth.busy !== '';
  const resetting = auth.busy === 'reset-password';
  return (
    <AuthPage name="driver-auth-reset" back={<BackButton onPress={auth.backToForgot} disabled={busy} />}>
      <AuthHeading heading="Set a new password">
        <Text style={authStyles.verifyCopy}>Enter the 6-digit reset code sent to</Text>
        <Text style={authStyles.email} selectable>
          {state.challengeEmail || normalizeEmail(state.email)}
        </Text>
      </AuthHeading>
      {state.info ? <DriverInfo icon="email" text={state.info} /> : null}
      <AuthCodeInput
        value={state.code}
        onChange={(code) => auth.type({ code })}
        disabled={busy}
        refused={refusesCode(error)}
      />
      {/* When another code is asked for, passwords that were shown are hidden again. */}
      <React.Fragment key={String(auth.busy === 'request-reset')}>
        <DriverField
          label="New password"
          placeholder="Enter your new password"
          password
          value={state.newPassword}
          onChangeText={(newPassword) => auth.type({ newPassword })}
          editable={!busy}
          autoComplete="new-password"
        />
        <DriverField
          label="Confirm new password"
          placeholder="Enter your new password again"
          password
          value={state.confirmation}
          onChangeText={(confirmation) => auth.type({ confirmation })}
          editable={!busy}
          autoComplete="new-password"
          onSubmitEditing={() => void auth.resetPassword()}
        />
      </React.Fragment>
      <ErrorLine text={error} />
      <DriverButton
        title={resetting ? 'Resetting password...' : 'Reset password'}
        busy={resetting}
        disabled={busy || !codeComplete(state.code) || !state.newPassword || !state.confirmation}
        onPress={() => void auth.resetPassword()}
      />
      <ResendLine
        title="Request another code"
        label="Request another reset code"
        sending={auth.busy === 'request-reset' && 'Sending reset code...'}
        seconds={auth.resendWait}
        disabled={busy}
        onPress={() => void auth.requestReset()}
      />
    </AuthPage>
  );
}
