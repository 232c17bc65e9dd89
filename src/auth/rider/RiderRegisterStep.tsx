import { Text, View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthField, MobileField } from '../AuthField';
import { AuthShell } from '../AuthShell';
import { AuthButton, AuthHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { done, next } from '../inputs';
import { GenderChoice } from './GenderChoice';
import { AvailabilityNotice, StepNotices } from './RiderStepNotices';
import { ConfirmField, EmailField, PasswordField } from './riderFields';
import type { RiderAuth } from './useRiderAuth';

export function RegisterStep({ auth }: { auth: RiderAuth }) {
  const { state, inputs } = auth;
  const { form, fieldErrors } = state;
  const busy = Boolean(state.busy);
  return (
    <AuthShell screen="registration">
      <AuthHeading heading="Create your account">
        <Text style={authStyles.subtitle}>Sign up to start riding.</Text>
      </AuthHeading>
      <AuthField
        label="Full Names"
        placeholder="Enter your full names"
        error={fieldErrors.fullName}
        value={form.fullName}
        onChangeText={(text) => auth.type('fullName', text)}
        editable={!busy}
        autoComplete="name"
        autoCapitalize="words"
        inputRef={inputs.hold('fullName')}
        {...next(() => inputs.focus('mobile'))}
      />
      <MobileField
        label="Mobile Number"
        placeholder="Mobile number"
        error={fieldErrors.mobile}
        value={form.mobile}
        onChangeText={(text) => auth.type('mobile', text)}
        editable={!busy}
        autoComplete="tel-national"
        inputRef={inputs.hold('mobile')}
        returnKeyType="next"
      />
      <GenderChoice
        value={form.declaredGender}
        onChange={(gender) => auth.type('declaredGender', gender)}
        disabled={busy}
        error={fieldErrors.declaredGender}
        groupRef={inputs.hold('declaredGender')}
      />
      <EmailField auth={auth} helper="We'll email you a code to verify your account" />
      <PasswordField auth={auth} label="Create Password" placeholder="Create your password" />
      <ConfirmField
        auth={auth}
        label="Confirm Password"
        placeholder="Confirm your password"
        {...done(auth.actions.register)}
      />
      <View>
        <Text style={authStyles.legal}>By continuing, you agree to our</Text>
        <View style={authStyles.center}>
          <TextLink
            title="Terms of Service"
            as="small"
            onPress={() => void auth.openPolicy('terms')}
            disabled={busy}
          />
          <Text style={authStyles.legal}> and </Text>
          <TextLink
            title="Privacy Policy"
            as="small"
            onPress={() => void auth.openPolicy('privacy')}
            disabled={busy}
          />
          <Text style={authStyles.legal}>.</Text>
        </View>
      </View>
      <StepNotices auth={auth}>
        {state.uncertainRegistration ? (
          <TextLink title="I received a code" onPress={() => void auth.haveCode()} disabled={busy} />
        ) : null}
      </StepNotices>
      <AvailabilityNotice auth={auth} on={auth.registrationOn} />
      <AuthButton
        title={state.busy === 'register' ? 'Sending code…' : 'Create account'}
        busy={state.busy === 'register'}
        disabled={busy || !auth.registrationOn || auth.lockWait > 0}
        onPress={() => void auth.actions.register()}
      />
      <View style={authStyles.footerRow}>
        <Text style={authStyles.footerText}>Already have an account?</Text>
        <TextLink title="Log in" onPress={() => auth.go('login')} disabled={busy} />
      </View>
    </AuthShell>
  );
}
