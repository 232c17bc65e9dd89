import { useEffect } from 'react';
import * as v from 'valibot';
import { attachPendingReferral } from '../../auth/driver/pendingReferral';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { stopPhase7Overlay, syncPhase7Overlay } from '../../device/driverOverlay';

const preferencesSchema = v.looseObject({
  quick_access_enabled: v.boolean(),
  trip_widget_enabled: v.boolean(),
});

type Props = { api: ApiClient; online: boolean; activeJob: string | null };

/** What goes on behind the driver's pages. Failures are silent: the next round makes up for them. */
export function DriverServices({ api, online, activeJob }: Props) {
  useEffect(() => {
    attachPendingReferral(api).catch(() => undefined);
  }, [api]);

  const { data: preferences } = usePolling(
    async () => readAnswer(preferencesSchema, await api.request('/v1/driver/phase7/preferences')),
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
