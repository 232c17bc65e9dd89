import { StyleSheet, View } from 'react-native';
import type { AccountSection } from '../../core/records/accountSections';
import type { Phase7Permission, Phase7PermissionName } from '../../device/driverPermissions';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { H, Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { LinkRow, Problem } from '../../ui/kits/driverTripKit';
import { Intro, PermissionStatus } from './settingsKit';

const items: readonly {
  name: Phase7PermissionName;
  title: string;
  icon: IconName;
  description: string;
}[] = [
  {
    name: 'camera',
    title: 'Camera',
    icon: 'camera',
    description:
      'Allow Vuro to use your camera to capture driver photos, upload vehicle photographs and complete other supported camera features.',
  },
  {
    name: 'location',
    title: 'Location',
    icon: 'pin',
    description:
      'Allow Vuro to access your location for driver availability, navigation and relevant trip functionality.',
  },
  {
    name: 'notifications',
    title: 'Notifications',
    icon: 'bell',
    description:
      'Allow Vuro to send push notifications about important trip updates, account changes, payments and safety-related messages.',
  },
  {
    name: 'bluetooth',
    title: 'Bluetooth',
    icon: 'zap',
    description:
      'Bluetooth access may be requested when a Vuro feature needs to communicate with a supported Bluetooth device.',
  },
];

type Props = {
  rows: readonly Phase7Permission[];
  checking: boolean;
  error: string;
  onOpen: (name: Phase7PermissionName) => void;
  onNavigate: (section: AccountSection) => void;
};

export function PermissionsView({ rows, checking, error, onOpen, onNavigate }: Props) {
  const count = (...states: Phase7Permission['status'][]) =>
    rows.filter(({ status }) => states.includes(status)).length;
  const allowed = count('Allowed', 'Limited Access');
  return (
    <>
      <DriverPanel blue>
        <H text="App Permissions" />
        <Intro
          icon="shield"
          text="Manage the permissions Vuro needs to provide its features and help you use the app."
        />
      </DriverPanel>
      <DriverPanel>
        <H text={checking ? 'Checking phone permissions…' : `${allowed} of 4 Permissions Allowed`} />
        <View style={styles.track}>
          <View style={[styles.bar, { width: `${allowed * 25}%` }]} />
        </View>
        <View style={styles.counts}>
          <Txt muted>{`${allowed} Allowed`}</Txt>
          <Txt muted>{`${count('Blocked')} Not Allowed`}</Txt>
          <Txt muted>{`${count('Not Requested')} Not Requested`}</Txt>
        </View>
      </DriverPanel>
      <Problem text={error} />
      {items.map(({ name, title, icon, description }) => {
        const { status = 'Not Requested', detail } = rows.find((row) => row.name === name) ?? {};
        return (
          <TitledCard key={name} icon={icon} title={title}>
            <PermissionStatus status={status} />
            {detail ? <Txt muted>{detail}</Txt> : null}
            <Txt>{description}</Txt>
            {name === 'notifications' && status === 'Blocked' ? (
              <Notice
                mood="bad"
                icon="alert"
                text="Push notifications are currently blocked on this phone."
              />
            ) : null}
            <DriverAction title="Open Settings" secondary onPress={() => onOpen(name)} />
            {name === 'notifications' ? (
              <LinkRow
                last
                icon="bell"
                label="Notification Settings"
                onPress={() => onNavigate('notification-settings')}
              />
            ) : null}
            {name === 'bluetooth' ? (
              <Info text="Bluetooth is not required for ordinary trip requests. Vuro only requests it when a supported feature needs it." />
            ) : null}
          </TitledCard>
        );
      })}
      <TitledCard icon="help" title="Why Does Vuro Need Permissions?">
        <Txt>
          Some Vuro features require access to your phone's camera, location, notifications or Bluetooth.
          Permissions help those features work as intended. Some permissions are only requested when you use
          the relevant feature.
        </Txt>
        <LinkRow last icon="document" label="Privacy Notice" onPress={() => onNavigate('legal-privacy')} />
      </TitledCard>
      <TitledCard icon="message" title="Device Permissions Are Different From Communication Preferences">
        <Txt>
          Allowing Vuro to send push notifications does not automatically subscribe you to optional marketing
          or promotional messages. Your marketing and communication preferences are managed separately under
          Settings.
        </Txt>
        <LinkRow
          last
          icon="message"
          label="Manage Communication Preferences"
          onPress={() => onNavigate('settings-communication')}
        />
      </TitledCard>
      <Info text="Phone settings control permissions. Vuro cannot override them. Permission statuses refresh when you return to the app." />
    </>
  );
}

const styles = StyleSheet.create({
  track: { height: 8, borderRadius: radius.pill, backgroundColor: VURO_PALE, overflow: 'hidden' },
  bar: { height: 8, backgroundColor: VURO_BLUE },
  counts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l },
});
