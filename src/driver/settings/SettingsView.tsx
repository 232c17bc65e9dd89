import { useState } from 'react';
import type { AccountSection } from '../../core/records/accountSections';
import type { Phase7OverlayStatus, Phase7Preferences } from '../../device/driverOverlay';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { Switch } from '../../ui/Check';
import { H, Info } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { DRIVER_SETTINGS_GROUPS } from './settingsGroups';

export type FeatureKey = 'quick_access_enabled' | 'trip_widget_enabled';

const features = [
  {
    key: 'quick_access_enabled',
    title: 'Quick Access Floating Button',
    icon: 'home',
    detail: 'Access Vuro over other apps while online. Open Driver Home and view available requests.',
    preview: 'Preview Quick Access',
  },
  {
    key: 'trip_widget_enabled',
    title: 'Active Trip Widget',
    icon: 'car',
    detail: 'See active-trip information outside Vuro and return to your trip quickly.',
    preview: 'Preview Widget',
  },
] as const;

type Props = {
  preferences: Phase7Preferences;
  locked: boolean;
  /** The last reading failed. */
  failed: boolean;
  overlay: Phase7OverlayStatus | null;
  message: string;
  onChange: (key: FeatureKey, on: boolean) => void;
  onOverlaySettings: () => void;
  onNavigate: (section: AccountSection) => void;
};

export function SettingsView({ preferences, locked, failed, overlay, message, ...on }: Props) {
  const [preview, setPreview] = useState<FeatureKey | null>(null);
  return (
    <>
      <H text="Manage Your Vuro Experience" />
      <Txt muted>Customise your app features, communication preferences, privacy and account security.</Txt>
      <H text="App Experience" />
      {overlay && !overlay.supported ? (
        <Info text="This version of the app has no floating features. Your choices are kept for one that has them." />
      ) : null}
      {features.map(({ key, title, icon, detail, ...feature }) => (
        <DriverPanel key={key}>
          <Switch
            label={title}
            detail={preferences[key] ? 'Enabled' : 'Disabled'}
            value={preferences[key]}
            disabled={locked}
            onChange={(value) => on.onChange(key, value)}
          />
          <Txt muted>{detail}</Txt>
          {overlay?.supported && !overlay.permission ? (
            <>
              {preferences[key] ? (
                <Notice
                  mood="bad"
                  icon="alert"
                  text="Floating features unavailable: display over other apps is not allowed. You can continue using Vuro normally."
                />
              ) : null}
              <DriverAction title="Open Overlay Settings" secondary onPress={on.onOverlaySettings} />
            </>
          ) : null}
          <LinkRow
            last
            icon={icon}
            label={feature.preview}
            expanded={preview === key}
            onPress={() => setPreview(preview === key ? null : key)}
          />
          {preview === key ? <Preview of={key} /> : null}
        </DriverPanel>
      ))}
      {message ? <Info text={message} /> : null}
      {failed ? (
        <Notice
          mood="bad"
          icon="alert"
          text="App experience settings are unavailable. Saved values have not been changed."
        />
      ) : null}
      <Info text="Incoming trip requests take priority over ordinary floating features. Android requires system overlay permission. Essential trip alerts remain separate from marketing choices." />
      {DRIVER_SETTINGS_GROUPS.map(({ title, links }) => (
        <DriverPanel key={title}>
          <H text={title} />
          {links.map(({ section, ...link }, at) => (
            <LinkRow
              key={section}
              {...link}
              last={at === links.length - 1}
              onPress={() => on.onNavigate(section)}
            />
          ))}
        </DriverPanel>
      ))}
    </>
  );
}

const Preview = ({ of }: { of: FeatureKey }) => (
  <DriverPanel blue>
    <Txt as="caption" muted>
      ILLUSTRATIVE PREVIEW — NOT A LIVE TRIP
    </Txt>
    {of === 'quick_access_enabled' ? (
      <>
        <Txt as="value">Vuro Quick Access</Txt>
        <Txt>Open Driver Home</Txt>
        <Txt>View Available Requests</Txt>
        <Txt>Open Active Trip (when applicable)</Txt>
      </>
    ) : (
      <>
        <Txt as="value">Active Trip</Txt>
        <Txt>Trip status, destination and ETA appear here during an active trip.</Txt>
        <DriverAction title="Open Trip" disabled onPress={() => undefined} />
      </>
    )}
  </DriverPanel>
);
