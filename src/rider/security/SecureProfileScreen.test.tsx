import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { ApiClient } from '../../core/apiClient';
import { writeLocalValue } from '../../core/localStore';
import { sha256 } from '../../platform/crypto';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { ProfileSetup } from './profileSetup';
import { SecureProfileScreen } from './SecureProfileScreen';

const mockPhone = { camera: 'granted', lock: 'approved' };
jest.mock('../../core/build', () => ({
  appApi: { base: 'https://api.test' },
  hosts: { files: 'files.test' },
}));
jest.mock('../../core/support', () => ({ supportEmail: 'help@vuro.test' }));
jest.mock('../../platform/permissions', () => {
  const answer = async () => ({ status: mockPhone.camera });
  return { readPermission: answer, askPermission: answer };
});
jest.mock('../../platform/screenLock', () => ({
  hasScreenLock: async () => mockPhone.lock !== 'none',
  askScreenLock: async () => mockPhone.lock,
}));
jest.mock('../../ui/pictures/LiveSelfie', () => {
  const { Press } = jest.requireActual('../../ui/base/Press');
  return {
    LiveSelfie: ({ onTaken }: { onTaken: (picture: object) => void }) => (
      <Press label="Take profile photo" onPress={() => onTaken({ uri: 'data:,', base64: '/9j/' })} />
    ),
  };
});

type Sent = Record<string, string>;
let saved: string | null;
let bound: string | null;
let other: boolean;
/** Calls whose answer is lost after they took effect, or refused before, by the end of their path. */
let lost: string[];
let refused: Record<string, string>;
let sent: [string, Sent][];
const complete = jest.fn(async () => {});

function setup(device?: string): ProfileSetup {
  const isBound = bound !== null && bound === device;
  return {
    ok: true,
    contract: 'VURO_PROFILE_SETUP_1',
    ready: true,
    photo: saved ? { status: 'SAVED', id: saved, url: 'https://files.test/a' } : { status: 'MISSING' },
    device: {
      current_device_bound: isBound,
      registered: bound !== null || other,
      recovery_required: other,
      recovery_status: null,
    },
    completed: saved !== null && isBound,
  };
}

async function backend(path: string, body: Sent): Promise<object> {
  if (path === 'photo') saved = String(body.capture_id);
  if (path === 'challenge') return { challenge_id: 'c', nonce: String(body.secret_hash) };
  if (path === 'confirm' && body.nonce === (await sha256(String(body.device_secret))))
    bound = String(body.device_id);
  return setup(body.device_id);
}

const fetcher = (async (url: string, { body }: RequestInit) => {
  const path = url.slice(url.lastIndexOf('/') + 1);
  const json = JSON.parse(String(body));
  sent.push([path, json]);
  const error = refused[path];
  const answer = error ? { error } : await backend(path, json);
  if (lost.includes(path)) throw new TypeError('Network request failed');
  return {
    ok: !error,
    status: error ? 400 : 200,
    headers: new Headers(),
    text: async () => JSON.stringify(answer),
  };
}) as unknown as typeof fetch;

let move: (state: AppStateStatus) => Promise<void>;
beforeEach(() => {
  [saved, bound, other, lost, refused, sent] = [null, null, false, [], {}, []];
  Object.assign(mockPhone, { camera: 'granted', lock: 'approved' });
  complete.mockReset();
  AppState.currentState = 'active';
  const listeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) } as never;
  });
  move = (state) =>
    act(async () => {
      AppState.currentState = state;
      for (const listener of listeners) listener(state);
    });
});

let users = 0;
async function open() {
  const api = new ApiClient('https://api.test', { get: async () => null, set: async () => {} }, fetcher);
  const id = `u${++users}`;
  const expires_at = Date.now() / 1000 + 3600;
  api.session = { user: { id }, access_token: 'a', refresh_token: 'r', expires_at };
  await render(
    <LayerHost>
      <SecureProfileScreen api={api} initial={setup()} onComplete={complete} onSignOut={() => {}} />
    </LayerHost>,
  );
  return id;
}
async function press(name: string) {
  await fireEvent.press(screen.getByRole('button', { name }));
  // What follows a press needs a few turns of the event loop, and nothing else.
  await act(() => new Promise((resume) => setTimeout(resume, 5)));
}

test('a selfie and a linked phone complete the profile', async () => {
  await open();
  await press('Open camera');
  await press('Take profile photo');
  await press('Use photo');
  expect(complete).not.toHaveBeenCalled();
  await press('Enable device security');
  expect(complete).toHaveBeenCalledTimes(1);
});

test('what was saved counts, also when its answers are lost', async () => {
  lost = ['photo', 'confirm'];
  await open();
  await press('Open camera');
  await press('Take profile photo');
  await press('Use photo');
  expect(screen.queryByRole('alert')).toBeNull();
  await press('Enable device security');
  expect(complete).toHaveBeenCalledTimes(1);
});

test('a refused photo can be sent again under its own id', async () => {
  refused.photo = 'PROFILE_STORAGE_UNAVAILABLE';
  await open();
  await press('Open camera');
  await press('Take profile photo');
  await press('Use photo');
  screen.getByText('Your photo could not be saved securely. Please try again.');
  refused = {};
  await press('Retry saving photo');
  screen.getByText('Profile photo added');
  const photos = sent.filter(([path]) => path === 'photo').map(([, body]) => body);
  expect(photos).toHaveLength(2);
  expect(photos[0]).toEqual(photos[1]);
});

test.each(['Open camera', 'Retake'])(
  '%s without the camera leads to the settings and back',
  async (again) => {
    await open();
    if (again === 'Retake') {
      await press('Open camera');
      await press('Take profile photo');
    }
    mockPhone.camera = 'denied';
    await press(again);
    screen.getByText(/^Camera access is off/);
    screen.getByRole('button', { name: 'Open settings' });
    await move('background');
    await move('active');
    screen.getByRole('button', { name: 'Open camera' });
  },
);

test.each([
  ['refused', 'Your phone did not approve this step. Try again when you are ready.', 'Try again'],
  [
    'none',
    'Set a screen lock in your phone settings, then return and try again.',
    'I’ve set a screen lock — try again',
  ],
])('a screen lock that says %s can be asked again', async (lock, text, again) => {
  saved = '0b5ade59-8f9c-4d8b-9c5d-0c8a6f0c1111';
  mockPhone.lock = lock;
  await open();
  await press('Enable device security');
  screen.getByText(text);
  expect(sent).toEqual([]);
  mockPhone.lock = 'approved';
  await press(again);
  expect(complete).toHaveBeenCalledTimes(1);
});

test('a credential that cannot be read is replaced where no phone is linked, and costs no photo', async () => {
  const id = await open();
  await writeLocalValue(`vuro.rider.profile-device.v1.${id}`, '{');
  await press('Open camera');
  await press('Take profile photo');
  await press('Use photo');
  screen.getByText(/Use device recovery\.$/);
  await press('Lost or replaced phone?');
  screen.getByText(/^No previous phone needs replacement/);
  await press('Use photo');
  await press('Enable device security');
  expect(complete).toHaveBeenCalledTimes(1);
});

test('a phone linked meanwhile leads to recovery', async () => {
  saved = '0b5ade59-8f9c-4d8b-9c5d-0c8a6f0c1111';
  await open();
  other = true;
  refused.challenge = 'PROFILE_DEVICE_RECOVERY_REQUIRED';
  await press('Enable device security');
  screen.getByText('Your account is linked to another phone. Recover access before replacing it.');
  screen.getByRole('button', { name: 'Recover Device' });
});

test('a phone linked while the selfie was taken leads to recovery too', async () => {
  await open();
  await press('Open camera');
  await press('Take profile photo');
  other = true;
  refused.photo = 'PROFILE_DEVICE_RECOVERY_REQUIRED';
  await press('Use photo');
  screen.getByRole('button', { name: 'Recover Device' });
});

test('a selfie outlives a camera that was opened for another one and closed', async () => {
  await open();
  await press('Open camera');
  await press('Take profile photo');
  await press('Retake');
  await move('background');
  await move('active');
  await press('Use photo');
  screen.getByText('Profile photo added');
});

test('when the app cannot open after all, the rider reads why and can go on', async () => {
  saved = '0b5ade59-8f9c-4d8b-9c5d-0c8a6f0c1111';
  complete.mockRejectedValue(new Error('No luck.'));
  await open();
  await press('Enable device security');
  screen.getByText('No luck.');
  complete.mockResolvedValue();
  const tries = complete.mock.calls.length;
  await press('Refresh saved setup');
  expect(complete).toHaveBeenCalledTimes(tries + 1);
});
