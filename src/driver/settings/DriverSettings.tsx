import { useEffect, useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useNote } from '../../core/outcomes';
import { type AccountSection, driverSectionTitle } from '../../core/records/accountSections';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { serviceNow } from '../../core/serviceTime';
import { useAction } from '../../core/useAction';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { usePolling } from '../../core/usePolling';
import { useReading } from '../../core/useReading';
import {
  defaultPhase7Preferences,
  openPhase7OverlaySettings,
  overlayPreferencesSchema,
  type Phase7OverlayStatus,
  type Phase7Preferences,
  phase7OverlayStatus,
  syncPhase7Overlay,
} from '../../device/driverOverlay';
import { type FeatureKey, SettingsView } from './SettingsView';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

const path = '/v1/driver/phase7/preferences';

export function DriverPhase7Settings({ api, onNavigate }: Props) {
  const newest = useNewest();
  const poll = usePolling(
    async () => {
      const still = newest.begin();
      const read = readAnswer(overlayPreferencesSchema, await api.request(path));
      // What was read before a save would put the old switches back.
      return still() ? read : undefined;
    },
    api.session?.user.id ?? '',
    60_000,
  );
  const { busy, run } = useAction();
  const [saved, setSaved] = useState<{ at: number; preferences: Phase7Preferences } | null>(null);
  const [message, setMessage] = useNote(driverSectionTitle('settings'));
  const shown = saved && saved.at > poll.updatedAt ? saved.preferences : poll.data;
  const overlay = useOverlayStatus();

  const save = (key: FeatureKey, on: boolean) => {
    if (!shown) return;
    const { quick_access_enabled, trip_widget_enabled } = shown;
    setMessage('');
    void run(async () => {
      newest.drop();
      try {
        const wanted = { quick_access_enabled, trip_widget_enabled, [key]: on };
        const preferences = readAnswer(overlayPreferencesSchema, await api.request(path, 'PUT', wanted));
        newest.drop();
        setSaved({ at: serviceNow(), preferences });
        await syncPhase7Overlay(api, preferences).catch(() => undefined);
        setMessage('Your app experience preferences have been saved.');
        // The running overlay follows its own copy of the switches.
        requestScreenRefresh();
      } catch {
        setMessage('Preferences could not be saved. Please try again.', { failed: true });
      }
    });
  };

  return (
    <SettingsView
      preferences={shown ?? defaultPhase7Preferences}
      locked={busy || !shown}
      failed={Boolean(poll.error)}
      overlay={overlay}
      message={message}
      onChange={save}
      onOverlaySettings={() => void openPhase7OverlaySettings().catch(() => undefined)}
      onNavigate={onNavigate}
    />
  );
}

/** Whether the phone lets the app draw over others; null until it has said so. */
function useOverlayStatus(): Phase7OverlayStatus | null {
  const { data, read } = useReading<Phase7OverlayStatus | null>(null, 'loading');
  const [look] = useState(() => () => void read(phase7OverlayStatus));
  useEffect(look, [look]);
  useForeground(look);
  return data;
}
