import { useEffect } from 'react';
import { attachPendingReferral } from '../../auth/driver/pendingReferral';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { overlayPreferencesSchema, stopPhase7Overlay, syncPhase7Overlay } from '../../device/driverOverlay';

type Props = { api: ApiClient; online: boolean; activeJob: string | null };

/** What goes on behind the driver's pages. Failures are silent: the next round makes up for them. */
export function DriverServices({ api, online, activeJob }: Props) {
  useEffect(() => {
    attachPendingReferral(api).catch(() => undefined);
  }, [api]);

  const { data: preferences } = usePolling(
    async () => readAnswer(overlayPreferencesSchema, await api.request('/v1/driver/phase7/preferences')),
    api.session?.user.id ?? '',
    60_000,
  );
  usePolling(
    async () => (preferences ? syncPhase7Overlay(api, preferences) : undefined),
    JSON.stringify([preferences, online, activeJob]),
    60_000,
  );
  useEffect(() => () => void stopPhase7Overlay().catch(() => undefined), []);
  return null;
}
