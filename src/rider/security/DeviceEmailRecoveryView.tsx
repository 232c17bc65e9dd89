import { Text, View } from 'react-native';
import { AuthCodeInput } from '../../auth/AuthCodeInput';
import { AuthShell } from '../../auth/AuthShell';
import { AuthButton, AuthHeading, AuthNotice } from '../../auth/authKit';
import { authStyles } from '../../auth/authStyles';
import { codeComplete } from '../../auth/emailCode';
import { TextLink } from '../../ui/TextLink';

export type RecoveryStep = 'load' | 'send' | 'verify';

type Props = {
  email: string;
  code: string;
  /** The step that runs. */
  step: RecoveryStep | null;
  error: string;
  notice: string;
  /** Seconds until another code may be asked for, and until anything may be tried again. */
  resendWait: number;
  lockWait: number;
  codeExists: boolean;
  expired: boolean;
  onChange: (code: string) => void;
  onBack: () => void;
  onVerify: () => void;
  onResend: () => void;
  onRetry: () => void;
};

export function DeviceEmailRecoveryView({
  email,
  code,
  step,
  error,
  notice,
  resendWait,
  lockWait,
  codeExists,
  expired,
  onChange,
  onBack,
  onVerify,
  onResend,
  onRetry,
}: Props) {
  const busy = step !== null;
  const locked = lockWait > 0;
  const wait = Math.max(resendWait, lockWait);
  return (
    <AuthShell screen="device-email-recovery" back={onBack}>
      <AuthHeading heading="Verify your email">
        <Text style={authStyles.verifyCopy}>
          {'Enter the six-digit code sent to\n'}
          <Text style={authStyles.email}>{email}</Text>
        </Text>
      </AuthHeading>
      <Text style={authStyles.verifyCopy}>
        Verify your email to recover your device. Then set up device security on this phone.
      </Text>
      {notice ? <AuthNotice>{notice}</AuthNotice> : null}
      {error ? (
        <AuthNotice error wait={lockWait}>
          {error}
        </AuthNotice>
      ) : null}
      <AuthCodeInput
        value={code}
        onChange={onChange}
        disabled={busy || !codeExists || expired}
        error={expired ? 'Your code has expired. Resend the code to continue.' : ''}
        refused={error !== ''}
      />
      <View style={authStyles.verifyButton}>
        <AuthButton
          large
          title={step === 'verify' ? 'Verifying email…' : 'Verify email'}
          busy={step === 'verify'}
          disabled={busy || !codeExists || expired || !codeComplete(code) || locked}
          onPress={onVerify}
        />
      </View>
      <View style={authStyles.center}>
        <TextLink
          title={
            step === 'send'
              ? 'Requesting code…'
              : wait > 0
                ? `Resend code in ${wait}s`
                : codeExists
                  ? 'Resend code'
                  : 'Send code'
          }
          onPress={onResend}
          disabled={busy || wait > 0}
        />
      </View>
      {error ? (
        <View style={authStyles.center}>
          <TextLink title="Try again" onPress={onRetry} disabled={busy || locked} />
        </View>
      ) : null}
      <View style={authStyles.center}>
        <TextLink title="Back to device recovery" onPress={onBack} disabled={busy} />
      </View>
    </AuthShell>
  );
}
