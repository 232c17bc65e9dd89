import { StyleSheet, View } from 'react-native';
import type { AccountSection } from '../../core/records/accountSections';
import type { PhoneSecurity } from '../../device/phoneSecurity';
import { Field } from '../../ui/base/Field';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { dateZA } from '../../ui/formats/times';
import { TitledCard } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, VURO_PALE } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { Pill } from '../../ui/Pill';
import { InSight } from '../../ui/page/InSight';
import type { PhoneLink } from './phoneLink';
import { Intro, Screen, Tip } from './settingsKit';

type Props = {
  link: PhoneLink | null;
  lock: PhoneSecurity | null;
  /** The driver has asked for the link during this visit, and it was there. */
  checked: boolean;
  problem: string;
  /** The whole recovery reference, while it is shown. */
  reference: string | null;
  /** What is typed to see it; null while its form is closed. */
  password: string | null;
  busy: boolean;
  onPassword: (password: string | null) => void;
  onHide: () => void;
  onReveal: () => void;
  onCheck: () => void;
  onPhoneSettings: () => void;
  onNavigate: (section: AccountSection) => void;
};

export function DeviceView(props: Props) {
  const { link, lock, checked, problem, busy, onNavigate } = props;
  const linked = link?.linked ?? false;
  return (
    <Screen onBack={() => onNavigate('settings')}>
      <Intro
        icon="phoneDevice"
        title="Your Account on This Phone"
        text="Check your account’s phone link and your phone’s screen lock."
      />
      <TitledCard icon="share" title={linked ? 'Linked to This Phone' : 'Phone Link Not Confirmed'}>
        <Txt>
          {linked
            ? 'This phone is linked to your account.'
            : 'Check Device Status to securely link this installation.'}
        </Txt>
        <Pill mood={linked ? 'good' : 'info'} text={linked ? 'Connected' : 'Not linked'} />
        <Line label="Device type" value={link?.device_type || 'Not reported'} />
        <Line label="Device model" value={link?.device_model || 'Not reported'} />
        <Line label="Operating system" value={link?.operating_system || 'Not reported'} />
        <Line label="Account link" value={linked ? 'Connected' : 'Not confirmed'} />
        <Line
          label="Last checked"
          value={link?.last_checked_at ? dateZA(link.last_checked_at) : 'Not yet checked'}
        />
      </TitledCard>
      {problem ? (
        <InSight key={problem}>
          <Tip mood="bad" label="Device Check Unavailable" text={problem} />
        </InSight>
      ) : null}
      <Reference {...props} linked={linked} />
      <TitledCard icon="phoneDevice" title="Phone Screen Lock">
        <Txt>Manage your passcode, fingerprint or face unlock in your phone’s settings.</Txt>
        <Pill
          mood={lock?.status === 'Screen Lock Available' ? 'good' : 'info'}
          text={lock?.status ?? 'Checking phone security…'}
        />
        <Line label="PIN / Passcode" value={lock?.pin ?? 'Checking…'} />
        <Line label="Biometric availability" value={lock?.biometric ?? 'Checking…'} />
        <DriverAction title="Open Phone Security Settings" secondary onPress={props.onPhoneSettings} />
      </TitledCard>
      <Tip
        mood="info"
        label="Device Security Is Separate From Driver Compliance"
        text="Device setup is separate from government ID review and night-ride eligibility."
      />
      {checked && linked && !busy ? (
        <Tip mood="good" label="Device Status Checked" text="Your account is linked to this phone." />
      ) : null}
      <DriverAction
        title={busy ? 'Checking Device Status…' : 'Check Device Status'}
        disabled={busy}
        onPress={props.onCheck}
      />
      <DriverPanel>
        <LinkRow
          last
          icon="shield"
          label="Protect Your Account"
          detail="Keep your phone’s screen lock enabled and never share your Vuro password or security details."
          onPress={() => onNavigate('settings-password')}
        />
        <DriverAction title="Change Password" secondary onPress={() => onNavigate('settings-password')} />
      </DriverPanel>
    </Screen>
  );
}

function Reference({ link, linked, reference, password, busy, ...on }: Props & { linked: boolean }) {
  return (
    <TitledCard icon="lock" title="Recovery Reference">
      <Txt>
        A unique reference can help identify your device during an authorised recovery or support process.
      </Txt>
      <View style={styles.reference}>
        <Txt as="heading" center selectable={Boolean(reference)}>
          {reference ?? link?.recovery_reference_masked ?? 'Not available'}
        </Txt>
      </View>
      {linked ? (
        <DriverAction
          title={reference ? 'Hide Recovery Reference' : 'View Recovery Reference'}
          secondary
          onPress={() => (reference || password !== null ? on.onHide() : on.onPassword(''))}
        />
      ) : null}
      {password === null ? null : (
        <>
          <Txt>Verify your current account password before viewing this reference.</Txt>
          <Field
            label="Account password"
            aria-label="Password to verify recovery reference"
            value={password}
            onChangeText={on.onPassword}
            secureTextEntry
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="current-password"
          />
          <DriverAction
            title={busy ? 'Verifying…' : 'Verify and Reveal'}
            disabled={busy || !password}
            onPress={on.onReveal}
          />
        </>
      )}
      <Txt muted>Account verification required.</Txt>
    </TitledCard>
  );
}

const Line = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.line}>
    <Txt muted>{`${label}:`}</Txt>
    <Txt>{value}</Txt>
  </View>
);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s },
  reference: { padding: space.l, borderRadius: radius.m, backgroundColor: VURO_PALE },
});
