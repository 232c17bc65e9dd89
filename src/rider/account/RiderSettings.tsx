import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { openAppSettings } from '../../platform/settings';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { usePages } from '../../ui/layers/usePages';
import { Awaited, onDemand } from '../../ui/onDemand';
import { messageFailures, messagePreferences } from './messagePreferences';
import { RiderLegal } from './RiderLegal';
import { RiderPreferencesBody } from './RiderPreferencesBody';
import { RiderSettingsHub } from './RiderSettingsHub';
import { RiderTracking } from './RiderTracking';
import { type SettingsSubpage, settingsTitles } from './settingsPages';
import { useChoices } from './useChoices';
import { useNotificationPermission } from './useNotificationPermission';

// Loaded when they open: they are large, or seldom needed.
const RiderPassword = onDemand(async () => (await import('./RiderPassword')).RiderPassword);
const RiderDeviceSecurity = onDemand(async () => (await import('./RiderDeviceSecurity')).RiderDeviceSecurity);
const SoftwarePage = onDemand(async () => (await import('../../ui/licences/SoftwarePage')).SoftwarePage);

type Props = {
  api: ApiClient;
  onBack: () => void;
  /** Leads to what the phone allows the app. */
  onPermissions: () => void;
  onSignOut: () => void;
  onExistingTrips: () => void;
};

/** The rider's settings. Each page lies on the one that led to it, which stays as it is. */
export function RiderSettings({ api, onBack, onPermissions, ...host }: Props) {
  const pages = usePages<SettingsSubpage>();
  // Both pages about messages show some of the same choices.
  const onMessages = pages.has('communication') || pages.has('marketing');
  const messages = useChoices(api, messagePreferences, messageFailures, onMessages);
  useForeground(() => {
    if (onMessages) messages.refresh();
  });

  const open = (page: SettingsSubpage) => {
    if ((page === 'communication' || page === 'marketing') && !messages.values) messages.refresh();
    pages.open(page);
  };
  const wayBack = (page: SettingsSubpage) => {
    const below = pages.below(page);
    return { onBack: () => pages.leave(page), backLabel: below && `Back to ${settingsTitles[below]}` };
  };
  const contents: Record<SettingsSubpage, ReactNode> = {
    communication: (
      <Communication {...messages} {...wayBack('communication')} onMarketing={() => open('marketing')} />
    ),
    marketing: <RiderPreferencesBody page="marketing" {...messages} {...wayBack('marketing')} />,
    tracking: <RiderTracking api={api} {...wayBack('tracking')} onPrivacy={() => open('privacy')} />,
    password: <RiderPassword api={api} {...wayBack('password')} />,
    device: <RiderDeviceSecurity api={api} {...wayBack('device')} {...host} />,
    accessibility: <RiderLegal page="accessibility" {...wayBack('accessibility')} />,
    terms: <RiderLegal page="terms" {...wayBack('terms')} />,
    acknowledgements: (
      <ToneProvider value={tones.menu}>
        <SoftwarePage
          title={settingsTitles.acknowledgements}
          backLabel="Back to Settings"
          onBack={() => pages.leave('acknowledgements')}
        />
      </ToneProvider>
    ),
    privacy: <RiderLegal page="privacy" {...wayBack('privacy')} />,
  };

  return (
    <>
      <RiderSettingsHub
        onOpen={(place) => (place === 'permissions' ? onPermissions() : open(place))}
        onBack={onBack}
      />
      {(Object.keys(contents) as SettingsSubpage[]).map((page) => (
        <Layer
          key={page}
          open={pages.has(page)}
          label={settingsTitles[page]}
          onClose={() => pages.leave(page)}
        >
          <Awaited fallback={<Loading />}>{contents[page]}</Awaited>
        </Layer>
      ))}
    </>
  );
}

type CommunicationProps = Omit<
  Extract<Parameters<typeof RiderPreferencesBody>[0], { page: 'communication' }>,
  'page' | 'permission' | 'permissionError' | 'onOpenSettings' | 'onPermissionRetry'
>;
function Communication(page: CommunicationProps) {
  const { permission, look } = useNotificationPermission();
  const [permissionError, setPermissionError] = useState('');
  const openSettings = () => {
    setPermissionError('');
    openAppSettings().catch(() =>
      setPermissionError(
        'Device settings couldn’t be opened. Open this app’s notification settings on your phone.',
      ),
    );
  };
  return (
    <RiderPreferencesBody
      {...page}
      page="communication"
      permission={permission}
      permissionError={permissionError}
      onOpenSettings={openSettings}
      onPermissionRetry={look}
    />
  );
}
