import { StyleSheet, View } from 'react-native';
import type { AccountSection } from '../../core/records/accountSections';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Switch } from '../../ui/Check';
import { H } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import type { PushPermission } from './DriverCommunication';
import { type Communication, communicationCategories } from './preferenceRecords';
import { Coming, Feedback, FootNote, Intro, Screen, Tip } from './settingsKit';
import type { SavedChoices } from './useSavedChoices';

type Props = SavedChoices<Communication> & {
  push: PushPermission;
  onPhoneSettings: () => void;
  onNavigate: (section: AccountSection) => void;
};

export function CommunicationView({ push, onPhoneSettings, onNavigate, ...record }: Props) {
  const { value, busy, save } = record;
  const change = (key: keyof Communication['choices'], channel: 'email' | 'push', on: boolean) => {
    if (!value) return;
    const choices = { ...value.choices, [key]: { ...value.choices[key], [channel]: on } };
    save(
      { choices },
      { title: 'Preferences Updated', text: 'Your communication preferences have been saved.' },
    );
  };
  return (
    <Screen onBack={() => onNavigate('settings')}>
      <Intro icon="message" text="Choose which optional updates you receive by email or push." />
      {push === 'blocked' ? (
        <>
          <Tip
            mood="warn"
            label="Push notifications are blocked"
            text="Your saved Push notification choices are kept, but this phone cannot receive push notifications until you allow them in your phone settings."
          />
          <DriverAction title="Open Phone Settings" onPress={onPhoneSettings} />
          <DriverAction title="Manage Permissions" secondary onPress={() => onNavigate('permissions')} />
        </>
      ) : null}
      {push === 'unknown' ? (
        <Tip
          mood="info"
          label="Push Permission Not Confirmed"
          text="Check your phone's notification permissions before relying on push notifications."
        />
      ) : null}
      <Coming {...record} />
      {value
        ? communicationCategories.map(({ key, name, description }) => (
            <DriverPanel key={key}>
              <H text={name} />
              <Txt muted>{description}</Txt>
              <View style={styles.channels}>
                {(['email', 'push'] as const).map((channel) => {
                  const on = value.choices[key][channel];
                  const label = channel === 'email' ? 'Email' : 'Push';
                  return (
                    <View key={channel} style={styles.channel}>
                      <Switch
                        label={label}
                        spoken={`${name} ${label} notifications`}
                        detail={on ? 'Saved On' : 'Saved Off'}
                        value={on}
                        disabled={busy}
                        onChange={(next) => change(key, channel, next)}
                      />
                    </View>
                  );
                })}
              </View>
            </DriverPanel>
          ))
        : null}
      <Feedback {...record} />
      <FootNote text="These choices do not affect essential booking, payment or security messages." />
    </Screen>
  );
}

const styles = StyleSheet.create({
  channels: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xl },
  channel: { flexGrow: 1, flexBasis: 120 },
});
