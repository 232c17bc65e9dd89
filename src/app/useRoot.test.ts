import { act, renderHook } from '@testing-library/react-native';
import { File, Paths } from 'expo-file-system';
import { saveEmailDraft } from '../auth/rider/riderEntry';
import type { ApiClient } from '../core/apiClient';
import { reportDriverNetwork } from '../core/connection';
import { fakeBackend } from '../core/fakeBackend';
import type { Session } from '../core/session';
import { endInstallation, isNewInstallation } from '../platform/installation';
import { keepRunningRide } from './keptRide';
import { routeOf } from './rootState';
import { forgetRide, hearFromPage, rideInReach } from './runningRide';
import { beginStart } from './start';
import { useRoot } from './useRoot';

let mockApi: ApiClient;
let mockRole: string | undefined;
jest.mock('../core/build', () => ({
  get appRole() {
    return mockRole ?? 'driver';
  },
  get appApi() {
    return mockApi;
  },
}));
jest.mock('../device/driverBackground', () => ({ stopDriverBackground: async () => {} }));
const mockForgetAnswer = jest.fn(async () => undefined);
jest.mock('../device/pushRegistration', () => ({
  unregisterNotifications: async () => {},
  forgetAnswer: () => mockForgetAnswer(),
}));

const jobs = 'GET /v1/driver/jobs';
const duty = (is_online: boolean) => ({ runtime: { is_online }, duty: {} });
const answersOfAll = {
  'GET /v1/driver/onboarding/state': { driver: { driver_status: 'ACTIVE' } },
  'GET /v1/me': { roles: ['DRIVER'] },
  [jobs]: { jobs: [] },
};

async function start(answers: Parameters<typeof fakeBackend>[0], session?: Session | null) {
  const backend = fakeBackend({ ...answersOfAll, ...answers });
  mockApi = backend.api;
  if (session !== undefined) mockApi.session = session;
  const { result, unmount } = await renderHook(useRoot);
  await act(async () => {});
  return { ...backend, root: () => result.current, unmount };
}

// The app has been started before.
beforeAll(async () => {
  isNewInstallation();
  await endInstallation();
});
beforeEach(() => forgetRide());

test('what an earlier installation left behind signs nobody in, and tells nobody whose phone it was', async () => {
  const sentAt = Date.now();
  const person = { fullName: 'Thandi Mokoena', mobile: '0821234567', declaredGender: 'FEMALE' };
  await saveEmailDraft({ ...person, email: 'thandi@vuro.test', sentAt, resendAt: sentAt });
  for (const role of ['rider', 'driver'] as const) {
    mockRole = role;
    await keepRunningRide(role, 'd1', 'j1');
    forgetRide();
    new File(Paths.document, 'installed').delete();
    const { root, unmount } = await start({});
    expect(root().state).toMatchObject({ ready: true, session: null });
    if (role === 'rider') expect(root().state.signInEntry).toMatchObject({ draft: null });
    expect(rideInReach()).toBeNull();
    await unmount();
  }
  expect((await start({})).root().state).toMatchObject({ ready: true, verified: true });
  expect(mockForgetAnswer).toHaveBeenCalledTimes(2);
});

test('a start in the background that failed keeps no driver out who opens the app later', async () => {
  mockApi = fakeBackend({}).api;
  mockApi.session = null;
  mockApi.storage.get = () => Promise.reject(new Error('The store is shut.'));
  beginStart();
  await act(async () => {});
  expect((await start({})).root()).toMatchObject({ error: '', state: { verified: true } });
});

test('who passed the last check finds the home open while the next one runs, and shut if that fails', async () => {
  await start({});
  const waiting: ((answer: object) => void)[] = [];
  const { root } = await start({ [jobs]: () => new Promise<object>((done) => waiting.push(done)) });
  expect(root().state).toMatchObject({ ready: true, verified: true, checked: false });
  await act(async () => {
    for (const answer of waiting) answer({});
  });
  expect(root().state).toMatchObject({ verified: false, checked: true });
  expect(root().error).toMatch(/not available/);

  // A suspended driver gets in only while their ride runs, and finds the home shut at the next start.
  for (const riding of [[], [{ id: 'j1' }]]) {
    await start({});
    const suspended = { 'GET /v1/driver/onboarding/state': { driver: {} }, [jobs]: { jobs: riding } };
    expect((await start(suspended)).root().state.verified).toBe(riding.length > 0);
    const later = await start({ [jobs]: () => new Promise<object>(() => {}) });
    expect(later.root().state.verified).toBe(false);
  }
});

test('whoever is signed out because the account is another app’s reads that, also when the app has found it by itself', async () => {
  const { root, answers } = await start({ 'GET /v1/me': 503 });
  expect(root().state).toMatchObject({ verified: false });
  answers['GET /v1/me'] = { roles: ['RIDER'] };
  await act(async () => void (await root().retry()));
  expect(root()).toMatchObject({
    error: expect.stringMatching(/^This account does not/),
    state: { session: null },
  });
});

test('a check that fails takes nobody’s ride out of sight, and is made up for', async () => {
  await start({});
  let answer = (_: object) => {};
  const { answers, root } = await start({
    'GET /v1/me': () =>
      new Promise<object>((done) => {
        answer = done;
      }),
  });
  const leave = hearFromPage({ id: 'j1', job_status: 'IN_PROGRESS' });
  await act(async () => answer({}));
  expect(root().state).toMatchObject({ verified: true, checked: true, profile: null });

  answers['GET /v1/me'] = { roles: ['DRIVER'] };
  await act(async () => {
    reportDriverNetwork('offline');
    reportDriverNetwork('online');
  });
  expect(root().state).toMatchObject({ verified: true, profile: { roles: ['DRIVER'] } });
  leave();
});

test.each<[string, string | null, string]>([
  ['on no ride reads that they have to sign in again', null, 'Please sign in again.'],
  ['on the way reads that instead, and keeps help', 'j1', ''],
])('whose session the service ends before the app is drawn, %s', async (_, cutOff, error) => {
  await start({});
  await keepRunningRide('driver', 'u1', cutOff);
  forgetRide();
  const { api } = fakeBackend({ 'GET /v1/me': 401, 'POST /v1/auth/refresh': 401 });
  mockApi = api;
  beginStart();
  await act(async () => {});
  expect(api.session).toBeNull();
  const { result } = await renderHook(useRoot);
  await act(async () => {});
  expect(result.current).toMatchObject({
    error,
    state: { session: null, ready: true, verified: false },
  });
  expect(rideInReach()).toBe(cutOff);
  await keepRunningRide('driver', 'u1', null);
});

test.each(['before', 'after'])(
  'whoever signs in is checked, when the check of the one before ends %s that too',
  async (when) => {
    let answerLate = (_: object) => {};
    const { api, answers, root } = await start({
      [jobs]: () => new Promise<object>((done) => (answerLate = done)),
      'POST /v1/auth/login': { user: { id: 'u2' }, session: { access_token: 'b', refresh_token: 'b' } },
    });
    const endLate = () => act(async () => answerLate({ jobs: [] }));
    await act(() => api.clear());
    await act(() => api.login('b@example.com', 'password'));
    answers[jobs] = { jobs: [] };
    if (when === 'before') {
      await endLate();
      expect(root().state.checked).toBe(false);
    }
    await act(() => root().verify());
    if (when === 'after') await endLate();
    expect(root()).toMatchObject({ busy: false, error: '', state: { verified: true, checked: true } });
  },
);

// What happens on a phone that two people use, and whose ride is in reach after it (`-` for nobody's). The service cuts
// off; `idle` and `rides` are what the lists tell of whoever is signed in, whose account is `checked` before they show.
test.each([
  ['back after a while', 'A in: -, rides: A, cut off: A, app ends: A, A in: A, idle: -'],
  [
    'back after somebody else',
    'A in: -, rides: A, cut off: A, B in: -, app ends: -, idle: -, cut off: -, app ends: -, A in: A, app ends: A',
  ],
  ['there with somebody else’s account first', 'A in: -, rides: A, cut off: A, B in: -, cut off: A, B in: -'],
  ['there after another ride', 'A in: -, rides: A, cut off: A, B in: -, rides: B, cut off: B, A in: A'],
  ['out by choice', 'A in: -, rides: A, out: -, app ends: -, B in: -, out: -, A in: A'],
  [
    'in again after a wrong car came',
    'A in: -, wrong car: A, cut off: A, B in: -, out: -, A in: A, app ends: A, out: -, A in: -',
  ],
  [
    'back after a wrong car came and the app ended, too',
    'A in: -, checked: -, wrong car: A, cut off: A, app ends: A, B in: -, cut off: A, A in: A',
  ],
  [
    'there after somebody who got no further than their application',
    'A in: -, rides: A, cut off: A, B in: -, applies: -, cut off: -, app ends: -, A in: A',
  ],
  [
    'there after somebody who left their application',
    'A in: -, rides: A, cut off: A, B in: -, leaves: -, app ends: -, A in: A',
  ],
])('each of two people finds their own ride on one phone, %s', async (name, course) => {
  const login = (sent: unknown) => {
    const id = Object(sent).email;
    return { user: { id }, session: { access_token: id, refresh_token: id } };
  };
  const answers = { 'GET /v1/driver/duty': duty(false), 'POST /v1/auth/login': login };
  let phone = await start(answers, null);
  const id = () => phone.api.session?.user.id ?? '';
  const deeds: Record<string, () => unknown> = {
    'A in': () => phone.api.login(`A ${name}`, 'password'),
    'B in': () => phone.api.login(`B ${name}`, 'password'),
    rides: () => keepRunningRide('driver', id(), id()),
    idle: () => keepRunningRide('driver', id(), null),
    'wrong car': () => {
      hearFromPage({ id: id(), job_status: 'DRIVER_ARRIVED' });
      hearFromPage({ id: id(), job_status: 'CANCELLED' })();
    },
    'cut off': () => phone.api.clear(),
    out: () => phone.root().signOut(),
    checked: () => phone.root().verify(),
    applies: () => {
      phone.answers['GET /v1/driver/onboarding/state'] = { driver: {} };
      return phone.root().verify();
    },
    leaves: () => phone.root().leaveOnboarding(),
  };
  const found: string[] = [];
  for (const deed of course.split(/: .,? ?/).slice(0, -1)) {
    if (deed === 'app ends') {
      await phone.unmount();
      forgetRide();
      phone = await start(answers, phone.api.session);
    } else await act(async () => void (await deeds[deed]?.()));
    found.push(`${deed}: ${rideInReach()?.[0] ?? '-'}`);
  }
  expect(found.join(', ')).toBe(course);
});

test('whom the service signs out on the way, as the app starts anew, reads no more than that', async () => {
  await keepRunningRide('driver', 'u1', 'j1');
  const { root } = await start({ 'GET /v1/me': 401, 'POST /v1/auth/refresh': 401 });
  expect(root()).toMatchObject({ error: '', state: { session: null } });
  expect(rideInReach()).toBe('j1');
  await keepRunningRide('driver', 'u1', null);
});

test('whom the service signs out without a ride reads that they have to sign in again', async () => {
  const { api, answers, root } = await start({ 'POST /v1/auth/refresh': 401 });
  answers[jobs] = 401;
  await act(() => api.request('/v1/driver/jobs').catch(() => undefined));
  expect(root()).toMatchObject({ error: 'Please sign in again.', state: { session: null } });
});

test('whoever signs out when the service had done so before isn’t told to sign in again', async () => {
  const { root } = await start({ 'GET /v1/driver/duty': 401, 'POST /v1/auth/refresh': 401 });
  await act(async () => root().change({ logoutDialogOpen: true, signOutOpen: true }));
  await act(() => root().signOut());
  expect(root()).toMatchObject({ error: '', state: { session: null, signOutOpen: false } });
});

test('an active driver whose check failed sees no application, and goes off duty before leaving', async () => {
  let online = true;
  const { calls, root } = await start({
    [jobs]: 503,
    'GET /v1/driver/duty': () => duty(online),
    'POST /v1/driver/go-offline': () => {
      online = false;
      return {};
    },
  });
  expect(routeOf('driver', root().state)).toBe('reconnect');
  await act(() => root().signOut());
  expect(calls).toContain('POST /v1/driver/go-offline');
  expect(root().state.session).toBeNull();
});
