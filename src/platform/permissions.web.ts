import type { Permission, PermissionName } from './permissions';

const names = {
  camera: 'camera',
  location: 'geolocation',
  backgroundLocation: 'geolocation',
  notifications: 'notifications',
} as const;

const askers: Record<PermissionName, () => Promise<unknown>> = {
  async camera() {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true });
    for (const track of stream.getTracks()) track.stop();
  },
  location: askForPosition,
  backgroundLocation: askForPosition,
  notifications: () => Notification.requestPermission(),
};

export async function readPermission(name: PermissionName): Promise<Permission> {
  const { state } = await navigator.permissions.query({ name: names[name] });
  const asked = state !== 'prompt';
  return { status: asked ? state : 'undetermined', precise: true, canAsk: !asked };
}

export async function askPermission(name: PermissionName): Promise<Permission> {
  try {
    await askers[name]();
  } catch (error) {
    // Where there is no camera nobody was asked: its page says what is missing. A refusal shows in the state.
    if (error instanceof DOMException && error.name === 'NotFoundError') {
      return { status: 'granted', precise: true, canAsk: false };
    }
  }
  return readPermission(name);
}

function askForPosition(): Promise<unknown> {
  return new Promise((resolve) => navigator.geolocation.getCurrentPosition(resolve, resolve));
}
