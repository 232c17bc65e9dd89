import { useState } from 'react';
import { Text, View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthPage } from '../AuthPage';
import { AuthHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { createInputs, next } from '../inputs';
import { DriverEmailField } from './DriverPasswordSteps';
import { DriverButton, DriverField, DriverInfo, ErrorLine, SteeringWheel } from './driverAuthKit';
import type { DriverAuth } from './useDriverAuth';

export function DriverLoginStep({ auth }: { auth: DriverAuth }) {
  const { state, error, onGetStarted, onSafetyPolicy } = auth;
  const busy = auth.busy !== '';
  const [inputs] = useState(createInputs<'password'>);
  return (
    <AuthPage name="driver-auth-login">
      <SteeringWheel />
      <AuthHeading heading="Welcome back">
        <Text style={authStyles.subtitle}>Log in to your Vuro Driver account.</Text>
      </AuthHeading>
      <DriverEmailField auth={auth} {...next(() => inputs.focus('password'))} />
      <View>
        <DriverField
          label="Password"
          placeholder="Enter your password"
          password
          inputRef={inputs.hold('password')}
          error={state.fieldErrors.password}
          value={state.password}
          onChangeText={(text) =>
            auth.type({ password: text }, { ...state.fieldErrors, password: undefined })
          }
          editable={!busy}
          autoComplete="current-password"
          onSubmitEditing={() => void auth.submitLogin()}
        />
        <View style={authStyles.alignRight}>
          <TextLink
            title="Forgot password?"
            label="Forgot password"
            onPress={auth.openForgot}
            disabled={busy}
          />
        </View>
      </View>
      <Text style={authStyles.centerHelp}>After login, we'll email you a verification code.</Text>
      {state.info ? <DriverInfo text={state.info} /> : null}
      <ErrorLine text={error} />
      <DriverButton
        title={auth.busy === 'login' ? 'Sending verification code...' : 'Log in'}
        busy={auth.busy === 'login'}
        disabled={busy || !state.email.trim() || !state.password}
        onPress={() => void auth.submitLogin()}
      />
      <View style={authStyles.footerRow}>
        <Text style={authStyles.footerText}>New to Vuro Driver?</Text>
        <TextLink title="Get started" onPress={() => onGetStarted?.()} disabled={busy || !onGetStarted} />
      </View>
      <View>
        <Text style={authStyles.legal}>By continuing, you agree to our</Text>
        <View style={authStyles.center}>
          <TextLink title="Terms of Service" as="small" onPress={() => void auth.openTerms()} />
          <Text style={authStyles.legal}> and </Text>
          <TextLink title="Safety Policy" as="small" onPress={() => onSafetyPolicy?.()} />
          <Text style={authStyles.legal}>.</Text>
        </View>
      </View>
    </AuthPage>
  );
}
