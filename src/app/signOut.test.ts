import { fakeBackend } from '../core/fakeBackend';
import { stopDriverBackground } from '../device/driverBackground';
import { stopPhase7Overlay } from '../device/driverOverlay';
import { unregisterNotifications } from '../device/pushRegistration';
import { signOut } from './signOut';

jest.mock('../device/driverBackground', () => ({ stopDriverBackground: jest.fn() }));
jest.mock('../device/pushRegistration', () => ({ unregisterNotifications: jest.fn() }));
jest.mock('../device/driverOverlay', () => ({ stopPhase7Overlay: jest.fn() }));

const offline = { runtime: { is_online: false }, duty: { current_session_id: null, active_job_id: null } };
const online = { runtime: { is_online: true }, duty: { current_session_id: 's1', active_job_id: null } };
const onTrip = { runtime: { is_online: true }, duty: { current_session_id: 's1', active_job_id: 'j1' } };

const duty = 'GET /v1/driver/duty';
const leave = 'POST /v1/driver/go-offline';
const order = [duty, leave, duty, 'overlay', 'location', 'push', 'cleared'];

/** An online driver signs out while one step fails; gives the steps that were begun, the failing one included. */
async function signOutWith(fault: string | undefined, duties: object[] = [online, offline]) {
  const { api, calls, answers } = fakeBackend({});
  let asked = 0;
  answers[duty] = () => {
    if (fault === `duty ${++asked}`) throw new Error('no line');
    return duties[asked - 1] ?? offline;
  };
  answers[leave] = fault === 'offline' ? 500 : {};
  for (const [name, step] of [
    ['overlay', stopPhase7Overlay],
    ['location', stopDriverBackground],
    ['push', unregisterNotifications],
  ] as const) {
    jest.mocked(step).mockImplementation(async () => {
      calls.push(name);
      if (name === fault) throw new Error(`no ${name}`);
    });
  }
  api.onSession = (session) => !session && calls.push('cleared');
  const error = await signOut('driver', api).then(
    () => '',
    (failure: Error) => failure.message,
  );
  return { steps: calls, signedIn: api.session !== null, error };
}

test('takes an online driver off duty first, and lets go of the session last', async () => {
  expect(await signOutWith(undefined)).toEqual({ steps: order, signedIn: false, error: '' });
});

test.each(['duty 1', 'offline', 'duty 2', 'overlay', 'location', 'push'])(
  'a failure at %s ends it there, and the driver stays signed in',
  async (fault) => {
    const { steps, signedIn, error } = await signOutWith(fault);
    const reached = ['duty 1', 'offline', 'duty 2', 'overlay', 'location', 'push'].indexOf(fault) + 1;
    expect(steps).toEqual(order.slice(0, reached));
    expect(signedIn).toBe(true);
    expect(error).not.toBe('');
  },
);

test.each([
  ['on a trip', [onTrip], [duty], 'Finish your active ride before signing out.'],
  ['still online', [online, online], order.slice(0, 3), 'Could not confirm that you are offline.'],
  ['unreadable', [{ duty: {} }], [duty], 'Could not confirm that you are offline.'],
])('a driver %s stays', async (_, duties, steps, text) => {
  const result = await signOutWith(undefined, duties);
  expect(result).toMatchObject({ steps, signedIn: true, error: expect.stringContaining(text) });
});

test('a sign-out that waited for long ends no newer sign-in', async () => {
  const { api } = fakeBackend({
    'POST /v1/auth/login': { user: { id: 'u2' }, session: { access_token: 'b', refresh_token: 'b' } },
  });
  jest.mocked(unregisterNotifications).mockImplementation(async () => {
    await api.clear();
    await api.login('b@example.com', 'password');
  });
  await expect(signOut('rider', api)).rejects.toMatchObject({ code: 'SESSION_CHANGED' });
  expect(api.session?.user.id).toBe('u2');
});
