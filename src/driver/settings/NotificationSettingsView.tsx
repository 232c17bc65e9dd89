import type { AccountSection } from '../../core/records/accountSections';
import type { Phase7Permission } from '../../device/driverPermissions';
import { Txt } from '../../ui/base/Txt';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { PermissionStatus } from './settingsKit';

type Props = {
  permission: Phase7Permission['status'];
  unread: number | undefined;
  busy: boolean;
  message: string;
  onChange: () => void;
  onNavigate: (section: AccountSection) => void;
};

const states = {
  Allowed: {
    title: 'Push Notifications Enabled',
    text: 'Your phone allows Vuro to send push notifications.',
  },
  Blocked: {
    title: 'Push notifications are blocked',
    text: 'Your saved Push notification choices are kept, but this phone cannot receive push notifications until you allow them in your phone settings.',
    action: 'Open Phone Settings',
  },
  other: {
    title: 'Notification Permission Not Set Up',
    text: 'Allow notifications so Vuro can send important trip, account and safety updates to your phone.',
    action: 'Enable Notifications',
  },
} as const;

export function NotificationSettingsView({ permission, unread, busy, message, onChange, onNavigate }: Props) {
  const state = permission === 'Allowed' || permission === 'Blocked' ? states[permission] : states.other;
  const toInbox = () => onNavigate('notifications');
  const toPermissions = () => onNavigate('permissions');
  return (
    <>
      <Info text="Manage how Vuro notifications reach your phone." />
      <TitledCard icon="bell" title={state.title}>
        <PermissionStatus status={permission} />
        <Txt>{state.text}</Txt>
        {'action' in state ? <DriverAction title={state.action} disabled={busy} onPress={onChange} /> : null}
        {permission === 'Allowed' || permission === 'Blocked' ? (
          <DriverAction title="Manage Permissions" secondary onPress={toPermissions} />
        ) : null}
        {message ? <Info text={message} /> : null}
      </TitledCard>
      <TitledCard icon="email" title="In-App Notifications">
        <Txt>Your Vuro notification centre keeps important updates available inside the application.</Txt>
        <LinkRow icon="bell" label="Notifications Inbox" onPress={toInbox} />
        <LinkRow
          icon="email"
          label="Unread Notifications"
          detail={unread === undefined ? 'Check your latest messages' : `${unread} unread`}
          onPress={toInbox}
        />
        <LinkRow last icon="calendar" label="Notification History" onPress={toInbox} />
        <DriverAction title="View All Notifications" secondary onPress={toInbox} />
      </TitledCard>
      <TitledCard icon="check" title="Your Preferences Are Saved">
        <Txt>
          Your selected notification preferences are kept separately from your phone's notification
          permission. You can update your phone permission at any time through your device settings.
        </Txt>
        <LinkRow last icon="shield" label="Manage Device Permissions" onPress={toPermissions} />
      </TitledCard>
    </>
  );
}
