import type { ApiClient } from '../../core/apiClient';
import { type AccountSection, driverSectionTitle } from '../../core/records/accountSections';
import { Txt } from '../../ui/base/Txt';
import { Switch } from '../../ui/Check';
import { H } from '../../ui/kits/driverCards';
import { DriverPanel } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { Pill } from '../../ui/Pill';
import { type Tracking, trackingSchema } from './preferenceRecords';
import { Coming, Feedback, FootNote, Intro, Screen } from './settingsKit';
import { type SavedChoices, useSavedChoices } from './useSavedChoices';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPhase8Tracking({ api, onNavigate }: Props) {
  const choices = useSavedChoices(
    api,
    '/v1/driver/phase8/tracking',
    trackingSchema,
    driverSectionTitle('settings-tracking'),
  );
  return <TrackingView {...choices} onNavigate={onNavigate} />;
}

const optional = [
  {
    key: 'analytical',
    name: 'Analytical Tracking',
    description: 'Help us understand app performance and improve your experience.',
  },
  {
    key: 'targeting',
    name: 'Targeting Tracking',
    description: 'Allow optional tracking for personalised advertising.',
  },
] as const;

export function TrackingView({ onNavigate, ...record }: SavedChoices<Tracking> & Pick<Props, 'onNavigate'>) {
  const { value, busy, save } = record;
  return (
    <Screen onBack={() => onNavigate('settings')}>
      <Intro icon="shield" text="Optional choices can be changed at any time." />
      <DriverPanel>
        <H text="Necessary Tracking" />
        <Pill mood="good" text="Required" />
        <Switch
          label="Required to keep Vuro working securely."
          spoken="Necessary tracking: required and always enabled"
          value
          disabled
          onChange={() => undefined}
        />
        <Txt as="value">Enabled — Cannot Be Disabled</Txt>
        <Txt>Necessary tracking remains enabled because it is required for the app to function securely.</Txt>
      </DriverPanel>
      <Coming {...record} />
      {value
        ? optional.map(({ key, name, description }) => (
            <DriverPanel key={key}>
              <H text={name} />
              <Pill text="Optional" />
              <Switch
                label={description}
                spoken={name}
                detail={value[key] ? 'Enabled' : 'Disabled'}
                value={value[key]}
                disabled={busy}
                onChange={(on) =>
                  save(
                    { analytical: value.analytical, targeting: value.targeting, [key]: on },
                    {
                      title: 'Privacy Preferences Updated',
                      text: 'Your optional tracking preferences have been saved.',
                    },
                  )
                }
              />
            </DriverPanel>
          ))
        : null}
      <DriverPanel>
        <LinkRow
          last
          icon="document"
          label="Privacy Notice"
          detail="Understand how Vuro handles personal information, privacy and tracking."
          onPress={() => onNavigate('legal-privacy')}
        />
      </DriverPanel>
      <Feedback {...record} />
      <FootNote text="These choices are separate from location permissions and other device-level privacy controls." />
    </Screen>
  );
}
