import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AuthField } from '../../auth/AuthField';
import { fitsPasswordLength } from '../../auth/rules';
import { Field } from '../../ui/base/Field';
import { Locked } from '../../ui/base/Locked';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { H } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, VURO_MUTED } from '../../ui/kits/driverKit';
import { InSight } from '../../ui/page/InSight';
import { TextLink } from '../../ui/TextLink';
import { Intro, Screen, Tip } from './settingsKit';
import { changed, mismatch, type PasswordPage, type Problem, unconfirmed } from './usePasswordPage';

type Props = PasswordPage & { onBack: () => void };

export const PasswordView = (props: Props) => (
  <Screen onBack={props.onBack}>
    {props.mode === 'changed' ? (
      <>
        <Tip mood="good" label="Password Changed Successfully" text={changed} />
        <DriverAction secondary title="Done" onPress={props.onBack} />
      </>
    ) : props.mode === 'change' ? (
      <Change {...props} />
    ) : (
      <Recovery {...props} />
    )}
  </Screen>
);

function Change({ entries, busy, uncertain, problem, onBack, ...page }: Props) {
  const { current, next, again } = entries;
  const differ = Boolean(next && again && next !== again);
  return (
    <>
      <DriverPanel blue>
        <Intro icon="lock" text="Use your current password to choose a new password for your account." />
      </DriverPanel>
      <Locked on={busy || uncertain}>
        <PasswordField
          label="Current Password"
          value={current}
          autoComplete="current-password"
          onChangeText={(typed) => page.change({ current: typed })}
        />
        <NewPasswords {...page} entries={entries} />
      </Locked>
      {differ ? <Tip mood="bad" label={mismatch.title} text={mismatch.text} /> : null}
      <DriverPanel>
        <H text="Password Requirements" />
        <Rule met={fitsPasswordLength(next)} text="Use at least 6 characters." />
        <Rule text="Your account's additional security rules also apply." />
        <Rule met={Boolean(next) && next === again} text="New password and confirmation must match." />
        <Rule text="Use a password you do not use for other accounts." />
      </DriverPanel>
      <View>
        <TextLink title="Forgot your current password?" disabled={busy} onPress={page.forget} />
        <Txt muted center>
          Verify your account securely to reset your password.
        </Txt>
      </View>
      <ProblemTip problem={problem} />
      {uncertain ? (
        <>
          <Tip mood="warn" label="Update Status Not Confirmed" text={unconfirmed} />
          <DriverAction title="Confirm Updated Password" secondary disabled={busy} onPress={page.check} />
        </>
      ) : null}
      <DriverAction
        title={busy ? 'Saving Password…' : 'Save Password'}
        disabled={busy || uncertain || !current || !next || !again}
        onPress={page.save}
      />
      <DriverAction title="Cancel" secondary disabled={busy} onPress={onBack} />
    </>
  );
}

function Recovery({ mode, entries, busy, email, line, problem, ...page }: Props) {
  return (
    <>
      <DriverPanel blue>
        <Intro icon="lock" text="Reset your account password through secure email verification." />
      </DriverPanel>
      <Tip
        mood="info"
        label="Secure Password Recovery"
        text="Request a code using your registered account email. Recovery ends your existing sign-in session."
      />
      <Txt muted>{email ? `Account email: ${email}` : 'Account email unavailable'}</Txt>
      {mode === 'confirm' ? (
        <>
          <Txt live>{line}</Txt>
          <H text="Six-Digit Recovery Code" />
          <Locked on={busy}>
            <Field
              label="Six-digit recovery code"
              placeholder="Enter the six-digit code"
              value={entries.code}
              onChangeText={(code) => page.change({ code })}
              keyboardType="number-pad"
              autoComplete="one-time-code"
              maxLength={6}
            />
            <NewPasswords {...page} entries={entries} />
          </Locked>
          <ProblemTip problem={problem} />
          <DriverAction
            title={busy ? 'Resetting Password…' : 'Reset Password'}
            disabled={busy}
            onPress={page.reset}
          />
          <DriverAction title="Request Another Code" secondary disabled={busy} onPress={page.request} />
        </>
      ) : (
        <>
          <ProblemTip problem={problem} />
          <DriverAction
            title={busy ? 'Requesting Code…' : 'Send Recovery Code'}
            disabled={busy || !email}
            onPress={page.request}
          />
        </>
      )}
      <DriverAction title="Back to Change Password" secondary onPress={page.leaveRecovery} />
    </>
  );
}

const NewPasswords = ({ entries, change }: Pick<Props, 'entries' | 'change'>) => (
  <>
    <PasswordField label="New Password" value={entries.next} onChangeText={(next) => change({ next })} />
    <PasswordField
      label="Confirm New Password"
      value={entries.again}
      onChangeText={(again) => change({ again })}
    />
  </>
);

function PasswordField({ label, ...field }: ComponentProps<typeof AuthField>) {
  const [visible, setVisible] = useState(false);
  return (
    <AuthField
      password
      label={label}
      secret={label}
      placeholder={`Enter ${label.toLowerCase()}`}
      autoComplete="new-password"
      visible={visible}
      onVisibility={() => setVisible(!visible)}
      {...field}
    />
  );
}

const ProblemTip = ({ problem }: { problem: Problem | null }) =>
  problem ? (
    <InSight key={problem.title}>
      <Tip mood="bad" label={problem.title} text={problem.text} />
    </InSight>
  ) : null;

/** Leave `met` out for a rule that only the backend can check. */
const Rule = ({ met, text }: { met?: boolean; text: string }) => (
  <View style={styles.rule}>
    <Icon
      name={met ? 'check' : 'info'}
      size={18}
      color={met === undefined ? VURO_MUTED : met ? shared.good.ink : shared.bad.ink}
    />
    <Txt style={styles.grow}>{text}</Txt>
  </View>
);

const styles = StyleSheet.create({
  rule: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
});
