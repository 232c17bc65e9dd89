import { Text, View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthField, MobileField, SecretField } from '../AuthField';
import { AuthPage, BackButton } from '../AuthPage';
import { AuthButton, AuthHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { done, next } from '../inputs';
import { CityBox } from './CityPicker';
import { DriverInfo, ErrorLine } from './driverAuthKit';
import { birthDate, type DriverForm, type DriverFormErrors, referralCode } from './driverForm';
import { SelfieBox } from './SelfieBox';
import type { DriverRegistration } from './useDriverRegistration';

export function DriverFormStep({ registration }: { registration: DriverRegistration }) {
  const { state, type, update, onBackToLogin } = registration;
  const { form, fieldErrors, created } = state;
  const { hold, focus } = registration.inputs;
  const busy = registration.busy !== '';
  const retrying = created && state.pendingUpload !== null;

  /** A field of the form; `mended` names the errors that its typing clears. */
  const field = (name: keyof DriverForm & keyof DriverFormErrors, ...mended: (keyof DriverFormErrors)[]) => ({
    value: form[name],
    error: fieldErrors[name],
    onChangeText: (text: string) => type({ [name]: text }, name, ...mended),
    editable: !busy,
    inputRef: hold(name),
  });
  const fixed = !busy && !created;

  return (
    <AuthPage
      name="driver-registration"
      back={<BackButton label="Back to log in" onPress={onBackToLogin} disabled={busy} />}
    >
      <AuthHeading heading="Create Your Account" />
      <SelfieBox
        boxRef={hold('selfie')}
        selfie={state.selfie}
        error={fieldErrors.selfie}
        disabled={busy}
        onTake={() => void registration.takeSelfie()}
        onWhy={() => update({ open: 'selfieNote' })}
      />
      <AuthField
        label="First & Middle Names"
        placeholder="As shown on ID"
        {...field('names', 'displayName')}
        autoCapitalize="words"
        autoComplete="given-name"
        {...next(() => focus('lastName'))}
      />
      <AuthField
        label="Last Name / Surname"
        placeholder="As shown on ID"
        {...field('lastName', 'displayName')}
        autoCapitalize="words"
        autoComplete="family-name"
        {...next(() => focus('dob'))}
      />
      <AuthField
        label="Date of Birth"
        placeholder="DD / MM / YYYY"
        {...field('dob')}
        onChangeText={(text) => type({ dob: birthDate(text).display }, 'dob')}
        keyboardType="number-pad"
        {...next(() => focus('displayName'))}
      />
      <AuthField
        label="Display Name"
        placeholder="Must be one of your legal names"
        {...field('displayName')}
        autoCapitalize="words"
        {...next(() => focus('mobile'))}
      />
      <MobileField
        flag="🇿🇦"
        label="Mobile Number"
        placeholder="82 123 4567"
        {...field('mobile')}
        autoComplete="tel-national"
        {...next(() => focus('email'))}
      />
      <AuthField
        label="Email Address"
        placeholder="name@example.com"
        helper={
          created
            ? 'Your account is created with this email. To use another one, go back and choose “Get started” again.'
            : 'We’ll email you a 6-digit code to verify your account.'
        }
        {...field('email')}
        editable={fixed}
        keyboardType="email-address"
        autoComplete="email"
        {...next(() => focus('password'))}
      />
      <SecretField
        label="Create Password"
        placeholder="Create a password"
        {...field('password')}
        editable={fixed}
        autoComplete="new-password"
        {...next(() => focus('confirmPassword'))}
      />
      <SecretField
        label="Confirm Password"
        placeholder="Re-enter your password"
        {...field('confirmPassword')}
        editable={fixed}
        autoComplete="new-password"
        {...done(() => undefined)}
      />
      <CityBox
        boxRef={hold('city')}
        city={form.city}
        error={fieldErrors.city}
        disabled={busy}
        onPress={() => update({ open: 'cities' })}
      />
      <AuthField
        label="Referral code (optional)"
        placeholder="VURO referral code"
        helper="Enter a code received from another driver. It is counted only after VURO verifies eligibility."
        value={form.referral}
        onChangeText={(text) => type({ referral: referralCode(text) })}
        editable={fixed}
        autoCapitalize="characters"
      />
      <DriverInfo text={'Your application progress will be saved.\nLog in to continue where you left off.'} />
      <ErrorLine text={registration.error} />
      <AuthButton
        large
        title={registration.busy || (retrying ? 'Retry upload & continue' : 'Send Verification Code')}
        busy={busy}
        onPress={() => void (retrying ? registration.retryPendingUpload() : registration.submit())}
      />
      <View style={authStyles.footerRow}>
        <Text style={authStyles.footerText}>Already have an account?</Text>
        <TextLink title="Log in" onPress={onBackToLogin} disabled={busy} />
      </View>
    </AuthPage>
  );
}
