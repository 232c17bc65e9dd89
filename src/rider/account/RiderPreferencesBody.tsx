import { View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { MenuGroup, menuColours } from '../../ui/kits/riderMenuKit';
import { StateNote } from '../../ui/kits/walletKit';
import { TextLink } from '../../ui/TextLink';
import { communicationCategories, type MessagePreference, marketingCategories } from './messagePreferences';
import { NotLoaded, PreferenceSwitch, RiderSettingsFrame, SaveStatus } from './settingsKit';
import type { SaveNews } from './useChoices';
import type { DeviceNotificationPermission } from './useNotificationPermission';

type Props = {
  values: Readonly<Record<MessagePreference, boolean>> | null;
  load: ReadState;
  news: SaveNews;
  /** No choice can be made now. */
  locked: boolean;
  choose: (key: MessagePreference) => void;
  retry: () => void;
  onBack: () => void;
  backLabel?: string;
} & (
  | { page: 'marketing' }
  | {
      page: 'communication';
      permission: DeviceNotificationPermission;
      /** Why the phone's settings didn't open. */
      permissionError: string;
      onMarketing: () => void;
      onOpenSettings: () => void;
      onPermissionRetry: () => void;
    }
);

/** Which messages a rider gets: by what they are about, or the e-mails one by one. */
export function RiderPreferencesBody(props: Props) {
  const { page, values, load, news, locked, choose, retry } = props;
  const state = (key: MessagePreference) => ({
    value: values?.[key] ?? false,
    disabled: locked,
    onPress: () => choose(key),
  });
  return (
    <RiderSettingsFrame
      page={page}
      onBack={props.onBack}
      backLabel={props.backLabel}
      footer={
        <>
          <SaveStatus {...news} onRetry={retry} />
          <Txt as="small" muted center>
            These choices do not affect essential booking, payment or security messages.
          </Txt>
        </>
      }
    >
      {page === 'marketing' ? (
        <Txt muted>Choose how to receive special offers, promos, personalised suggestions and more.</Txt>
      ) : null}
      {load === 'loading' && !values ? <StateNote loading text="Loading your saved choices…" /> : null}
      {load === 'error' ? (
        <NotLoaded
          text="Your saved choices couldn’t be loaded. No preferences have been changed."
          label="Retry loading preferences"
          onRetry={retry}
        />
      ) : null}
      {page === 'marketing' ? <EmailSwitches state={state} /> : <CategoryCards state={state} />}
      {values?.email_subscribed === false ? (
        <Notice icon="info" text="Marketing email is paused. Your category choices are remembered.">
          {page === 'communication' ? (
            <View style={{ alignItems: 'flex-start' }}>
              <TextLink title="Manage marketing email" onPress={props.onMarketing} />
            </View>
          ) : null}
        </Notice>
      ) : null}
      {page === 'communication' ? <DeviceNotifications {...props} /> : null}
    </RiderSettingsFrame>
  );
}

type Switches = {
  state: (key: MessagePreference) => { value: boolean; disabled: boolean; onPress: () => void };
};

const CategoryCards = ({ state }: Switches) =>
  communicationCategories.map(({ title, description, email, push }) => (
    <Box key={title} border={menuColours.line} gap={0}>
      <Txt as="heading" header>
        {title}
      </Txt>
      <Txt muted>{description}</Txt>
      <PreferenceSwitch title="Email" label={`${title}, Email`} icon="email" {...state(email)} />
      <PreferenceSwitch
        last
        title="Push notification"
        label={`${title}, Push notification`}
        icon="bell"
        {...state(push)}
      />
    </Box>
  ));

const EmailSwitches = ({ state }: Switches) => (
  <>
    <MenuGroup>
      <PreferenceSwitch
        last
        title="Email subscribed"
        label="Email subscribed"
        icon="email"
        {...state('email_subscribed')}
      />
    </MenuGroup>
    <View style={{ gap: space.s }}>
      <Txt as="heading" header>
        Email categories
      </Txt>
      <MenuGroup>
        {marketingCategories.map(({ title, key, icon }) => (
          <PreferenceSwitch
            key={key}
            title={title}
            label={title}
            icon={icon}
            last={key === marketingCategories.at(-1)?.key}
            {...state(key)}
          />
        ))}
      </MenuGroup>
    </View>
  </>
);

const permissionTexts: Record<DeviceNotificationPermission, string> = {
  allowed: 'Allowed in device settings. These switches control optional messages only.',
  blocked: 'Push notifications are blocked by your device. Saved choices won’t override that permission.',
  not_requested:
    'Device notification permission has not been granted. Your optional choices can still be saved.',
  checking: 'Checking device notification permission…',
  error: 'Device notification status couldn’t be checked.',
};

function DeviceNotifications(props: Extract<Props, { page: 'communication' }>) {
  const { permission, permissionError, onOpenSettings, onPermissionRetry } = props;
  return (
    <Box border={menuColours.line} gap={space.s} style={{ alignItems: 'flex-start' }}>
      <Txt as="heading" header>
        Device notifications
      </Txt>
      <Txt>{permissionTexts[permission]}</Txt>
      {permission === 'blocked' || permission === 'not_requested' ? (
        <TextLink title="Open settings" label="Open notification settings" onPress={onOpenSettings} />
      ) : null}
      {permission === 'error' ? (
        <TextLink
          title="Retry device status"
          label="Retry device notification status"
          onPress={onPermissionRetry}
        />
      ) : null}
      <Notice mood="bad" text={permissionError} />
    </Box>
  );
}
