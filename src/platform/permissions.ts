import * as Location from 'expo-location';
import * as Notifications from 'expo-notifications';

export type PermissionName = 'camera' | 'location' | 'backgroundLocation' | 'notifications';
export type Permission = {
  status: 'granted' | 'undetermined' | 'denied';
  /** False when the phone gives only an approximate position. */
  precise: boolean;
  /** Asking again would show the phone's question; else only its settings help. */
  canAsk: boolean;
};

type Answer = { status: `${Permission['status']}`; canAskAgain: boolean; ios?: object; android?: object };

// The camera is heavy and few sessions need it.
const readers: Record<PermissionName, () => Promise<Answer>> = {
  camera: async () => (await import('expo-camera')).Camera.getCameraPermissionsAsync(),
  location: Location.getForegroundPermissionsAsync,
  backgroundLocation: Location.getBackgroundPermissionsAsync,
  notifications: Notifications.getPermissionsAsync,
};

const askers: Record<PermissionName, () => Promise<Answer>> = {
  camera: async () => (await import('expo-camera')).Camera.requestCameraPermissionsAsync(),
  location: Location.requestForegroundPermissionsAsync,
  backgroundLocation: Location.requestBackgroundPermissionsAsync,
  notifications: () => Notifications.requestPermissionsAsync(),
};

export const readPermission = async (name: PermissionName): Promise<Permission> =>
  permission(await readers[name]());

/** Asked once more since the app started, although the phone counts them as decided. */
const askedAgain = new Set<PermissionName>();

/**
 * Has the phone ask the user, unless that was decided before: even a request that shows nothing takes the app out
 * of the foreground and back. An approximate position and a prompt that was only closed count as decided too, so
 * one request since the start of the app is made all the same.
 */
export async function askPermission(name: PermissionName): Promise<Permission> {
  const known = permission(await readers[name]());
  if (known.status === 'granted' && known.precise) return known;
  if (!known.canAsk && askedAgain.has(name)) return known;
  if (!known.canAsk) askedAgain.add(name);
  return permission(await askers[name]());
}

function permission({ status, canAskAgain, ios, android }: Answer): Permission {
  const { accuracy } = { accuracy: undefined, ...ios, ...android };
  return {
    status,
    precise: accuracy !== 'coarse' && accuracy !== 'reduced',
    canAsk: status !== 'granted' && canAskAgain,
  };
}
