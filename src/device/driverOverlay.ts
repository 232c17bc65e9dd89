import * as v from 'valibot';
import type { ApiClient } from '../core/apiClient';
import { type OverlayStatus, overlay } from '../platform/overlay';
import { openAppSettings } from '../platform/settings';
import { isOnline, loadDriverDuty } from './driverDuty';
import { inForeground } from './foreground';

export const overlayPreferencesSchema = v.looseObject({
  quick_access_enabled: v.boolean(),
  trip_widget_enabled: v.boolean(),
});
export type Phase7Preferences = v.InferOutput<typeof overlayPreferencesSchema>;
export type Phase7OverlayStatus = OverlayStatus;
export type OverlayNavigation = 'home' | 'requests' | 'trip' | 'return';

export const defaultPhase7Preferences: Phase7Preferences = {
  quick_access_enabled: true,
  trip_widget_enabled: true,
};

/** The overlay is there while the driver is online or on a trip. Each run hands it the current access token. */
export async function syncPhase7Overlay(api: ApiClient, preferences: Phase7Preferences): Promise<void> {
  if (!overlay || !inForeground() || !api.session) return;
  const duty = await loadDriverDuty(api);
  const wanted = isOnline(duty) || typeof duty.duty?.active_job_id === 'string';
  const { permission } = wanted ? await overlay.getStatus() : { permission: false };
  const { session } = api;
  if (!permission || !session) return overlay.stop();
  await overlay.start(
    session.access_token,
    session.user.id,
    preferences.quick_access_enabled,
    preferences.trip_widget_enabled,
  );
}

export async function stopPhase7Overlay(): Promise<void> {
  await overlay?.stop();
}

export async function phase7OverlayStatus(): Promise<Phase7OverlayStatus> {
  return overlay ? overlay.getStatus() : { supported: false, permission: false, running: false };
}

export async function consumePhase7Navigation(): Promise<OverlayNavigation | null> {
  const request = await overlay?.consumeNavigation();
  switch (request) {
    case 'home':
    case 'requests':
    case 'trip':
    case 'return':
      return request;
    default:
      return null;
  }
}

export const openPhase7OverlaySettings = (): Promise<void> =>
  overlay ? overlay.openOverlaySettings() : openAppSettings();

export const openPhase7NotificationSettings = (): Promise<void> =>
  overlay ? overlay.openNotificationSettings() : openAppSettings();
