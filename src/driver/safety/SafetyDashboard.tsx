import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { InSight } from '../../ui/page/InSight';
import { TextLink } from '../../ui/TextLink';
import type { DezoRuvovPreference } from './dezoRuvov';
import type { InformationPage } from './SafetyInformation';
import { pinState, type SafetyConfiguration } from './safetyConfiguration';
import { Status } from './safetyKit';

export type HubPageName = 'dashboard' | 'trusted' | 'emergency' | 'pins' | 'checkin' | InformationPage;

type Props = {
  configuration: SafetyConfiguration | null;
  configurationError: string;
  loading: boolean;
  setting: DezoRuvovPreference | null;
  /** Why a change failed whose page the driver had left by then. */
  error: string;
  notice: string;
  onRetry: () => void;
  onNavigate: (page: HubPageName, options?: { adds: boolean }) => void;
};

export function SafetyDashboard({ configuration, setting, notice, onNavigate, ...props }: Props) {
  const { pins } = configuration ?? {};
  const count = (number: number | undefined, kind: string) =>
    number === undefined ? 'Contact count unavailable' : `${number} ${kind} contacts`;
  return (
    <>
      {notice ? <Info text={notice} /> : null}
      <ErrorNotice message={props.error} />
      <InSight>
        <TitledCard title="Your Safety" icon="shield">
          <Txt>
            Your safety matters. Manage your safety contacts, PIN and protection features from one place.
          </Txt>
        </TitledCard>
      </InSight>
      <TitledCard title="Your Safety Setup" icon="sliders">
        <ErrorNotice message={props.configurationError} />
        {configuration ? (
          <>
            <Line label="Trusted Contacts" value={`${configuration.trusted_contacts_count} added`} />
            <Line label="Emergency Contacts" value={`${configuration.emergency_contacts_count} added`} />
            <Line label="Safety PIN" value={pinState(pins?.normal)} good={pins?.normal.configured} />
            <Line label="Duress PIN" value={pinState(pins?.duress)} good={pins?.duress.configured} />
            <Line
              label="DezoRuvov"
              value={setting ? (setting.enabled ? 'On' : 'Off') : 'Unavailable'}
              good={setting?.enabled}
            />
          </>
        ) : (
          <>
            <Txt muted live>
              {props.loading
                ? 'Loading your safety configuration…'
                : 'Your safety configuration is unavailable.'}
            </Txt>
            <DriverAction title="Try again" secondary onPress={props.onRetry} />
          </>
        )}
        <Info text="Configuration does not guarantee emergency assistance." />
      </TitledCard>
      <TitledCard title="Trusted Contacts" icon="users">
        <Txt>Add people you trust and manage who you want to keep informed about your safety.</Txt>
        <Txt muted>{count(configuration?.trusted_contacts_count, 'trusted')}</Txt>
        <DriverAction title="Manage Contacts" secondary onPress={() => onNavigate('trusted')} />
        <TextLink title="+ Add Trusted Contact" onPress={() => onNavigate('trusted', { adds: true })} />
      </TitledCard>
      <TitledCard title="Emergency Contacts" icon="phone">
        <Txt>Manage the people who may be contacted through Vuro’s configured emergency-support process.</Txt>
        <Txt muted>{count(configuration?.emergency_contacts_count, 'emergency')}</Txt>
        <DriverAction title="Manage Contacts" secondary onPress={() => onNavigate('emergency')} />
        <TextLink title="+ Add Emergency Contact" onPress={() => onNavigate('emergency', { adds: true })} />
        <Info text="Emergency Contacts are managed separately from Trusted Contacts." />
      </TitledCard>
      <TitledCard title="Safety PIN" icon="lock">
        <Txt>Protect your safety check-ins with your personal PIN and a separate duress PIN.</Txt>
        <Txt>{`Normal Safety PIN: ${pinState(pins?.normal)}`}</Txt>
        <Txt>{`Duress PIN: ${pinState(pins?.duress)}`}</Txt>
        <DriverAction title="Manage Safety PIN" secondary onPress={() => onNavigate('pins')} />
        <Info text="Saved PIN values are never shown here." />
      </TitledCard>
      <TitledCard title="DezoRuvov" icon="message">
        {setting ? <Status on={setting.enabled} /> : <Pill text="Unavailable" />}
        <Txt>Get a message if Vuro detects a possible safety issue during an active trip.</Txt>
        <TextLink title="Manage DezoRuvov" onPress={() => onNavigate('dezoruvov')} />
        <Info text="Detection and emergency assistance are not guaranteed." />
      </TitledCard>
      <TitledCard title="Safety Tips" icon="bulb">
        <Txt>Helpful advice and practical tips to help you stay safe while driving.</Txt>
        <TextLink title="View Safety Tips" onPress={() => onNavigate('tips')} />
      </TitledCard>
      <TitledCard title="Safety at Vuro" icon="shield">
        <Txt>Learn about Vuro’s safety features and how they are designed to help protect drivers.</Txt>
        <TextLink title="Learn More" onPress={() => onNavigate('about')} />
      </TitledCard>
    </>
  );
}

const Line = ({ label, value, good = false }: { label: string; value: string; good?: boolean }) => (
  <View style={styles.line}>
    <Txt style={styles.label}>{label}</Txt>
    <Pill mood={good ? 'good' : 'info'} text={value} />
  </View>
);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  label: { flexGrow: 1 },
});
