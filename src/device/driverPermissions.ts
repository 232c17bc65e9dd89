import { type Permission, readPermission } from '../platform/permissions';
import { openAppSettings } from '../platform/settings';
import { openPhase7NotificationSettings } from './driverOverlay';

export type Phase7PermissionName = 'camera' | 'location' | 'notifications' | 'bluetooth';
export type Phase7Permission = {
  name: Phase7PermissionName;
  status: 'Allowed' | 'Blocked' | 'Not Requested' | 'Limited Access';
  detail?: string;
};

const names = { granted: 'Allowed', undetermined: 'Not Requested', denied: 'Blocked' } as const;

/** What the phone lets the app do, read without asking for it. */
export async function phase7Permissions(): Promise<Phase7Permission[]> {
  const [camera, location, notifications] = await Promise.all([
    readPermission('camera'),
    readPermission('location'),
    readPermission('notifications'),
  ]);
  return [
    { name: 'camera', status: names[camera.status] },
    { name: 'location', ...locationAccess(location) },
    { name: 'notifications', status: names[notifications.status] },
    { name: 'bluetooth', status: 'Not Requested' },
  ];
}

function locationAccess({ status, precise }: Permission): Pick<Phase7Permission, 'status' | 'detail'> {
  if (status !== 'granted') return { status: names[status], detail: '' };
  return precise
    ? { status: 'Allowed', detail: 'While Using the App' }
    : { status: 'Limited Access', detail: 'Approximate location · While Using the App' };
}

export const openPhase7PermissionSettings = (name: Phase7PermissionName): Promise<void> =>
  name === 'notifications' ? openPhase7NotificationSettings() : openAppSettings();
