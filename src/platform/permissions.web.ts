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
  const known = await readPermission(name);
  if (!known.canAsk) return known;
  const allowed: Permission = { status: 'granted', precise: true, canAsk: false };
  try {
    await askers[name]();
  } catch (error) {
    // Where there is no camera nobody was asked: its page says what is missing. A refusal shows in the state.
    return error instanceof DOMException && error.name === 'NotFoundError' ? allowed : readPermission(name);
  }
  const answer = await readPermission(name);
  // Some browsers allow a position once, and would ask again for the next.
  return answer.canAsk && names[name] === 'geolocation' ? allowed : answer;
}

const denied = 1;

/** Any position will do: it is the question that counts. */
function askForPosition(): Promise<unknown> {
  return new Promise((done, fail) => {
    const failed = (error: GeolocationPositionError) => (error.code === denied ? fail(error) : done(null));
    navigator.geolocation.getCurrentPosition(done, failed, { timeout: 1000, maximumAge: Infinity });
  });
}
