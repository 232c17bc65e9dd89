import { View } from 'react-native';
import { type AuthFieldProps, SecretField } from '../../auth/AuthField';
import { AUTH_PASSWORD_MAX_LENGTH } from '../../auth/rules';
import { supportEmail } from '../../core/support';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FundingButton } from '../../ui/kits/FundingButton';
import { Outcome, OutcomeText } from '../../ui/kits/WalletPage';
import { StateNote } from '../../ui/kits/walletKit';
import { InSight } from '../../ui/page/InSight';
import { TextLink } from '../../ui/TextLink';
import { RiderSettingsFrame } from './settingsKit';
import type { PasswordStage, RiderPasswordPage } from './useRiderPassword';

type Props = RiderPasswordPage & { onBack: () => void };

const heads: Record<PasswordStage, { title: string; backLabel: string }> = {
  change: { title: 'Change password', backLabel: 'Back to Settings' },
  success: { title: 'Password updated', backLabel: 'Back to Settings' },
  recovery: { title: 'Reset password', backLabel: 'Back to Change password' },
  'reset-success': { title: 'Password updated', backLabel: 'Return to sign in' },
};
const stages = { change: Change, success: Success, recovery: Recovery, 'reset-success': ResetDone };

export function RiderPasswordView(props: Props) {
  const { stage, busy, notice, error } = props;
  const Stage = stages[stage];
  return (
    <RiderSettingsFrame
      page="password"
      {...heads[stage]}
      onBack={props.onBack}
      footer={
        stage === 'recovery' && !props.codeSent && !busy ? null : (
          <>
            {busy ? <StateNote loading text="Confirming your account security…" /> : null}
            <Buttons {...props} />
          </>
        )
      }
    >
      <Stage {...props} />
      <Notice icon="info" text={notice} />
      {error ? (
        <InSight key={error}>
          <Notice mood="bad" icon="alert" text={error} />
        </InSight>
      ) : null}
    </RiderSettingsFrame>
  );
}

function Buttons({ stage, unconfirmed, codeSent, recovery, busy, ...page }: Props) {
  if (stage === 'success') return <FundingButton title="Back to Settings" onPress={page.onBack} />;
  if (stage === 'reset-success')
    return <FundingButton title="Sign in with new password" disabled={busy} onPress={page.signOut} />;
  if (stage === 'recovery')
    return codeSent ? (
      <FundingButton title="Reset password" disabled={busy || recovery !== 'ready'} onPress={page.reset} />
    ) : null;
  if (!unconfirmed) return <FundingButton title="Save password" disabled={busy} onPress={page.save} />;
  return (
    <>
      <FundingButton title="Check new password" disabled={busy} onPress={page.confirmChange} />
      <FundingButton secondary title="Return to password form" disabled={busy} onPress={page.clearForm} />
    </>
  );
}

function Change({ form, errors, unconfirmed, busy, edit, forget }: Props) {
  return (
    <>
      <Txt muted>Use your current password to choose a new password for your account.</Txt>
      {unconfirmed ? null : (
        <PasswordField
          current
          label="Current password"
          value={form.current}
          error={errors.current}
          editable={!busy}
          onChangeText={edit('current')}
        />
      )}
      {unconfirmed ? (
        <PasswordField label="New password" value={form.password} editable={false} />
      ) : (
        <NewPassword form={form} errors={errors} busy={busy} edit={edit} />
      )}
      <View style={{ alignItems: 'flex-start' }}>
        <TextLink
          title="Forgot your current password?"
          label="Forgot current password"
          disabled={busy}
          onPress={forget}
        />
      </View>
    </>
  );
}

const recoveryTexts = {
  loading: 'Checking password recovery availability…',
  ready: 'After resetting, you will need to sign in again. Existing rides are not cancelled.',
  unavailable: `Email recovery is currently unavailable. Try again later or contact ${supportEmail}.`,
};

function Recovery({ email, recovery, codeSent, code, wait, busy, ...page }: Props) {
  const send = codeSent ? 'Resend reset code' : 'Send reset code';
  return (
    <>
      <Txt muted>
        {`Request a six-digit reset code for ${email || 'your verified account email'}. No code is sent until you choose Send reset code.`}
      </Txt>
      <Notice icon="info" text={recoveryTexts[recovery]} />
      <FundingButton
        secondary
        title={wait > 0 ? `Request another code in ${wait}s` : send}
        disabled={busy || wait > 0 || recovery !== 'ready' || !email}
        onPress={page.sendCode}
      />
      {codeSent ? (
        <>
          <Field
            label="Email code"
            aria-label="Six-digit password reset code"
            value={code}
            onChangeText={page.editCode}
            editable={!busy}
            inputMode="numeric"
            autoComplete="one-time-code"
            maxLength={32}
          />
          <NewPassword {...page} busy={busy} />
        </>
      ) : null}
    </>
  );
}

const NewPassword = ({ form, errors, busy, edit }: Pick<Props, 'form' | 'errors' | 'busy' | 'edit'>) => (
  <>
    <PasswordField
      label="New password"
      value={form.password}
      error={errors.password}
      editable={!busy}
      onChangeText={edit('password')}
    />
    <PasswordField
      label="Confirm new password"
      value={form.confirm}
      error={errors.confirm}
      editable={!busy}
      onChangeText={edit('confirm')}
    />
    <Txt as="small" muted>
      Use at least 6 characters. Your account’s security rules also apply.
    </Txt>
  </>
);

const PasswordField = ({ current = false, ...field }: AuthFieldProps & { current?: boolean }) => (
  <SecretField
    {...field}
    autoComplete={current ? 'current-password' : 'new-password'}
    maxLength={AUTH_PASSWORD_MAX_LENGTH}
  />
);

function Success() {
  return (
    <Outcome mark="check" title="Your password has been updated">
      <OutcomeText text="Your new password and this app’s sign-in have been confirmed." />
    </Outcome>
  );
}

function ResetDone() {
  return (
    <Outcome mark="check" title="Your password has been reset">
      <OutcomeText text="Sign in with your new password to continue. Your rides and receipts stay with your account." />
    </Outcome>
  );
}
