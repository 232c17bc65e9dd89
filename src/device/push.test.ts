import { AppState } from 'react-native';
import { ApiClient } from '../core/apiClient';
import { onScreenRefresh } from '../core/screenRefresh';
import type { LocalNotice } from '../platform/notifications';
import { announceAutoAcceptedTrip, announceDriverOffer, clearHandledOffers } from './driverAlerts';
import { listenForNotifications } from './listenForNotifications';
import { forgetNotices, noticeArrived, noticeTapped, showsBanner } from './noticeMemory';
import {
  askForAlerts,
  enableNotifications,
  forgetAnswer,
  notificationStatus,
  registerSavedNotifications,
  sendNotificationTest,
  unregisterNotifications,
} from './pushRegistration';

const mockRecords = new Map<string, string>();
jest.mock('../platform/secureStore', () => ({
  readSecure: async (key: string) => mockRecords.get(key) ?? null,
  writeSecure: async (key: string, value: string) => void mockRecords.set(key, value),
}));

const mockListeners: Record<string, (data?: unknown) => void> = {};
function mockBus(event: string) {
  return (listener: (data?: unknown) => void) => {
    mockListeners[event] = listener;
    return () => delete mockListeners[event];
  };
}

const mockPhone = {
  permission: 'granted',
  /** What people answer, and how often they were asked. */
  answer: 'granted',
  asked: 0,
  token: async () => 'ExponentPushToken[1]',
  dropPushToken: jest.fn(async () => {}),
  shown: [] as LocalNotice[],
};
jest.mock('../platform/device', () => ({ inGeneralClient: false }));
jest.mock('../platform/permissions', () => {
  // An Android phone says "denied" before anybody was asked, and may be asked again after the first refusal.
  const read = async () => ({ status: mockPhone.permission, canAsk: mockPhone.permission !== 'granted' });
  return {
    readPermission: read,
    askPermission: async () => {
      if (mockPhone.permission !== 'granted') mockPhone.asked += 1;
      mockPhone.permission = mockPhone.answer;
      return read();
    },
  };
});
jest.mock('../platform/notifications', () => ({
  decidePresentation: jest.fn(),
  prepareChannel: async () => {},
  ownPushProject: 'project',
  pushToken: () => mockPhone.token(),
  dropPushToken: () => mockPhone.dropPushToken(),
  showNotice: async (notice: LocalNotice) => void mockPhone.shown.push(notice),
  withdrawNotices: async (which: (data: unknown) => boolean) => {
    mockPhone.shown = mockPhone.shown.filter(({ data }) => !which(data));
  },
  clearNotices: async () => {
    mockPhone.shown = [];
  },
  onNoticeArrival: mockBus('arrival'),
  onNoticeTap: mockBus('tap'),
  onPushTokenChange: mockBus('token'),
}));

let mockApi: ApiClient;
jest.mock('../core/build', () => ({
  appRole: 'driver',
  get appApi() {
    return mockApi;
  },
}));

const optIn = 'vuro.driver.push.enabled.d1';
const identityKey = 'vuro.driver.push.identity.v1';
let calls: string[];
let answer: (call: string) => [status: number, body: object] | Promise<[status: number, body: object]>;

beforeEach(async () => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  calls = [];
  answer = () => [200, { queued: true }];
  const fetcher = (async (url: string, { method }: RequestInit) => {
    const call = `${method} ${new URL(url).pathname.split('/')[3]}`;
    calls.push(call);
    const [status, body] = await answer(call);
    return { ok: status < 400, status, headers: new Headers(), text: async () => JSON.stringify(body) };
  }) as unknown as typeof fetch;
  mockApi = new ApiClient('https://api.test', { get: async () => null, set: async () => {} }, fetcher);
  signIn('d1');
  await unregisterNotifications();
  mockRecords.clear();
  calls = [];
  Object.assign(mockPhone, { permission: 'granted', answer: 'granted', asked: 0 });
  mockPhone.token = async () => 'ExponentPushToken[1]';
});

function signIn(id: string) {
  const expires_at = Date.now() / 1000 + 36_000;
  mockApi.session = { user: { id }, access_token: 'access', refresh_token: 'refresh', expires_at };
}

const register = 'POST push-installations';
const remove = 'DELETE push-installations';

test('a phone is registered when its user asks for it, and then once in half an hour', async () => {
  await registerSavedNotifications();
  expect(calls).toEqual([]);
  await enableNotifications();
  expect(await notificationStatus()).toEqual({ enabled: true, registered: true, permission: true });
  jest.advanceTimersByTime(29 * 60_000);
  await registerSavedNotifications();
  expect(calls).toEqual([register]);
  jest.advanceTimersByTime(60_000);
  await registerSavedNotifications();
  await sendNotificationTest();
  expect(calls).toEqual([register, register, register, 'POST push-test']);
});

test('a driver who allows notices in the phone’s settings, or signs in again, gets offers from then on', async () => {
  const listen = async () => {
    const stop = listenForNotifications();
    await jest.advanceTimersByTimeAsync(0);
    stop();
  };
  mockPhone.permission = 'denied';
  await listen();
  expect(calls).toEqual([]);
  mockPhone.permission = 'granted';
  await listen();
  await unregisterNotifications();
  await listen();
  expect(calls).toEqual([register, remove, register]);
});

test.each([
  ['who says yes is registered', 'granted', [register]],
  ['who says no is left alone', 'denied', []],
])('people are asked once whether they want alerts: %s', async (_, answered, registered) => {
  Object.assign(mockPhone, { permission: 'denied', answer: answered });
  AppState.currentState = 'background';
  await askForAlerts();
  expect(mockPhone.asked).toBe(0);
  AppState.currentState = 'active';
  await askForAlerts().catch(() => undefined);
  expect(calls).toEqual(registered);
  await unregisterNotifications();
  signIn('d2');
  await askForAlerts();
  expect(mockPhone.asked).toBe(1);
  // The app is deleted and installed again, which takes the phone's permission away.
  await forgetAnswer();
  mockPhone.permission = 'denied';
  await askForAlerts().catch(() => undefined);
  expect(mockPhone.asked).toBe(2);
});

test('whoever signs in again after a session that ended by itself is registered at once', async () => {
  await enableNotifications();
  await mockApi.clear();
  signIn('d1');
  const stop = listenForNotifications();
  await jest.advanceTimersByTimeAsync(0);
  stop();
  expect(calls).toEqual([register, register]);
});

test('enabling registers although a registration that found nothing to do was under way', async () => {
  const idle = registerSavedNotifications();
  await Promise.all([idle, enableNotifications()]);
  expect(calls).toEqual([register]);
});

test.each<[string, () => void, string]>([
  [
    'the permission is refused',
    () => Object.assign(mockPhone, { permission: 'denied', answer: 'denied' }),
    'Allow notifications in Android settings, then return to VURO.',
  ],
  [
    'the push service gives no token',
    () => Object.assign(mockPhone, { token: () => Promise.reject(new Error('FCM 503')) }),
    'This phone could not be registered for alerts. Check your connection and try again.',
  ],
  [
    'nobody is signed in',
    () => Object.assign(mockApi, { session: null }),
    'Use the installed Android app to enable notifications.',
  ],
])('enabling says what to do when %s', async (_, happens, text) => {
  happens();
  await expect(enableNotifications()).rejects.toThrow(text);
});

describe('signing out', () => {
  test('removes the registration, and a phone that the backend no longer knows is removed already', async () => {
    await enableNotifications();
    answer = () => [503, {}];
    await expect(unregisterNotifications()).rejects.toMatchObject({ status: 503 });
    expect(mockRecords.get(optIn)).toBe('true');
    answer = () => [404, {}];
    await unregisterNotifications();
    expect(mockRecords.get(optIn)).toBe('false');
    expect(await notificationStatus()).toMatchObject({ enabled: false, registered: false });
  });

  test('does not wait for a push service that never answers', async () => {
    await enableNotifications();
    Object.assign(mockPhone, { token: () => new Promise(() => {}) });
    const hanging = registerSavedNotifications({ force: true }).catch(() => 'given up');
    await jest.advanceTimersByTimeAsync(100);
    await unregisterNotifications();
    expect([await hanging, ...calls]).toEqual(['given up', register, remove]);
  });

  test('waits for a registration that is on its way, and lets none follow', async () => {
    mockRecords.set(optIn, 'true');
    let arrive = () => {};
    answer = (call) =>
      call === register
        ? new Promise((resolve) => {
            arrive = () => resolve([200, {}]);
          })
        : [200, {}];
    const registering = registerSavedNotifications();
    await jest.advanceTimersByTimeAsync(100);
    const removal = unregisterNotifications();
    await jest.advanceTimersByTimeAsync(100);
    expect(calls).toEqual([register]);
    arrive();
    await registering;
    await Promise.all([removal, registerSavedNotifications({ force: true })]);
    expect(calls).toEqual([register, remove]);
  });

  test('works with an identity that cannot be read: the push token is made void', async () => {
    await enableNotifications();
    mockRecords.set(identityKey, '{');
    await unregisterNotifications();
    expect(calls).toEqual([register]);
    expect(mockPhone.dropPushToken).toHaveBeenCalledTimes(1);
  });
});

let ids = 0;
const uuid = () => `00000000-0000-4000-8000-${String(ids++).padStart(12, '0')}`;
const notice = (changes: object = {}) => ({
  event_id: uuid(),
  user_id: 'd1',
  app_role: 'driver',
  expires_at: new Date(Date.now() + 1000).toISOString(),
  ...changes,
});

test.each([
  ['a current notice', {}, true],
  ['capital digits', { event_id: 'ABCDEFAB-1234-1234-1234-ABCDEFABCDEF' }, true],
  ['no hyphens', { event_id: 'ABCDEFAB123412341234ABCDEFABCDEF' }, false],
  ['the last moment', { expires_at: new Date(1_800_000_000_000).toISOString() }, false],
  ['no time', { expires_at: 'soon' }, false],
  ['another user', { user_id: 'd2' }, false],
  ['the other role', { app_role: 'rider' }, false],
])('%s: shown and followed by a refresh, once: %s %s', (_, changes, valid) => {
  jest.setSystemTime(1_800_000_000_000);
  const refresh = jest.fn();
  const stop = onScreenRefresh(refresh);
  const data = notice(changes);
  expect([showsBanner(data), showsBanner(data)]).toEqual([valid, false]);
  noticeArrived(data);
  noticeTapped(data);
  expect(refresh).toHaveBeenCalledTimes(valid ? 1 : 0);
  stop();
});

test('the phone and the backend announce one offer once, whoever comes first', async () => {
  await enableNotifications();
  const offer = { id: uuid(), job_id: uuid(), expires_at: notice().expires_at };
  await Promise.all([announceDriverOffer(offer), announceDriverOffer(offer)]);
  expect(mockPhone.shown).toHaveLength(1);
  expect(showsBanner(mockPhone.shown[0]?.data)).toBe(true);
  expect(showsBanner(notice({ offer_id: offer.id }))).toBe(false);

  const pushed = { ...offer, id: uuid() };
  showsBanner(notice({ offer_id: pushed.id }));
  await announceDriverOffer(pushed);
  await announceDriverOffer({ ...offer, id: uuid(), expires_at: 'soon' });
  expect(mockPhone.shown).toHaveLength(1);

  forgetNotices();
  await announceDriverOffer(offer);
  expect(mockPhone.shown).toHaveLength(2);
});

test('only offers that can still be answered stay on the phone’s list', async () => {
  await enableNotifications();
  mockPhone.shown = [];
  const ids = [uuid(), uuid()];
  const expires_at = new Date(Date.now() + 60_000).toISOString();
  for (const id of ids) await announceDriverOffer({ id, job_id: uuid(), expires_at });
  await announceAutoAcceptedTrip(uuid());
  await clearHandledOffers(ids.slice(1));
  expect(mockPhone.shown.map(({ data }) => data.offer_id)).toEqual([ids[1], undefined]);
});

test('a trip that was accepted automatically is announced to this driver', async () => {
  await enableNotifications();
  await announceAutoAcceptedTrip(uuid());
  expect(mockPhone.shown).toHaveLength(1);
  expect(showsBanner(mockPhone.shown[0]?.data)).toBe(true);
});

test('while the app runs it hears of notices that arrive or are tapped, and of a new address for them', async () => {
  await enableNotifications();
  const refresh = jest.fn();
  const stops = [onScreenRefresh(refresh), listenForNotifications()];
  mockListeners.arrival?.(notice());
  mockListeners.tap?.(notice());
  expect(refresh).toHaveBeenCalledTimes(2);
  calls = [];
  mockListeners.token?.();
  await jest.advanceTimersByTimeAsync(100);
  expect(calls).toEqual([register]);
  for (const stop of stops) stop();
  expect(mockListeners).toEqual({});
});
