import { Text, View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthCodeInput } from '../AuthCodeInput';
import { AuthShell } from '../AuthShell';
import { AuthButton, AuthEmailHelp, AuthNotice, CodeHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { codeComplete } from '../emailCode';
import { countdown } from '../rules';
import { AvailabilityNotice, StepNotices } from './RiderStepNotices';
import type { RiderAuth } from './useRiderAuth';

export function VerifyStep({ auth }: { auth: RiderAuth }) {
  const { state, resendWait, lockWait, registrationOn } = auth;
  const busy = Boolean(state.busy);
  const verifying = state.busy === 'verify';
  const wait = Math.max(resendWait, lockWait);
  return (
    <AuthShell screen="verification" back={busy ? undefined : auth.back}>
      <CodeHeading email={state.codeEmail} onChange={auth.changeEmail} disabled={busy} />
      <AuthCodeInput
        value={state.code}
        onChange={auth.typeCode}
        disabled={busy}
        error={state.fieldErrors.code}
      />
      <StepNotices auth={auth}>
        {/* The first try may have verified the rider, and only its answer got lost: then the code is refused now. */}
        {state.fieldErrors.code || state.retryAction === 'verify' || !registrationOn ? (
          <TextLink title="Already verified? Log in" onPress={() => auth.go('login')} disabled={busy} />
        ) : null}
      </StepNotices>
      <AvailabilityNotice auth={auth} on={registrationOn} />
      {lockWait > 0 ? (
        <AuthNotice>After the wait, ask for a new code. If the address is wrong, change it now.</AuthNotice>
      ) : null}
      <View style={authStyles.verifyButton}>
        <AuthButton
          large
          title={verifying ? 'Verifying…' : 'Verify email'}
          busy={verifying}
          disabled={busy || !codeComplete(state.code) || !registrationOn || lockWait > 0}
          onPress={() => void auth.actions.verify()}
        />
      </View>
      <View>
        <View style={authStyles.center}>
          <TextLink
            title={
              state.busy === 'resend'
                ? 'Sending code…'
                : wait > 0
                  ? `Resend code in ${countdown(wait)}`
                  : 'Resend code'
            }
            onPress={() => void auth.actions.resend()}
            disabled={busy || wait > 0 || !registrationOn}
          />
        </View>
        <Text style={authStyles.centerHelp}>Can’t find it? Check your spam folder.</Text>
      </View>
      <AuthEmailHelp />
    </AuthShell>
  );
}
