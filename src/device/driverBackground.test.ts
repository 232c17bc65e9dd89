import { AppState, Platform } from 'react-native';
import { ApiClient } from '../core/apiClient';
import { learnServiceTime } from '../core/serviceTime';
import type { Session } from '../core/session';
import type { Reading } from '../platform/backgroundLocation';
import { askPermission } from '../platform/permissions';
import {
  enableDriverBackground,
  reconcileDriverBackground,
  reportPosition,
  stopDriverBackground,
  trackingStatus,
} from './driverBackground';
import { readTracking, saveTracking } from './trackingRecord';

// Every wait of the app on the phone or the backend passes through here, so a test can act in the middle of each.
const mockPhone = {
  waits: 0,
  actAt: -1,
  act: (): unknown => undefined,
  started: false,
  permission: 'granted',
  records: new Map<string, string>(),
  async wait<T>(result: () => T): Promise<T> {
    const value = result();
    await null;
    if (this.waits++ === this.actAt) await this.act();
    return value;
  },
};

jest.mock('../platform/secureStore', () => ({
  readSecure: (key: string) => mockPhone.wait(() => mockPhone.records.get(key) ?? null),
  writeSecure: (key: string, value: string | null) =>
    mockPhone.wait(() => {
      if (value === null) mockPhone.records.delete(key);
      else mockPhone.records.set(key, value);
    }),
}));

jest.mock('../platform/device', () => ({ inGeneralClient: false }));
jest.mock('expo-task-manager', () => ({ isTaskDefined: () => false, defineTask: jest.fn() }));
jest.mock('expo-location', () => ({
  Accuracy: {},
  hasStartedLocationUpdatesAsync: () => mockPhone.wait(() => mockPhone.started),
  startLocationUpdatesAsync: () => mockPhone.wait(() => Object.assign(mockPhone, { started: true })),
  stopLocationUpdatesAsync: () =>
    mockPhone.wait(() => {
      if (!mockPhone.started) throw new Error('Task not found');
      mockPhone.started = false;
    }),
}));

jest.mock('../platform/permissions', () => {
  const answer = () => mockPhone.wait(() => ({ status: mockPhone.permission, precise: true }));
  return { readPermission: answer, askPermission: jest.fn(answer) };
});

let mockApi: ApiClient;
let saved: Session | null;
jest.mock('../core/build', () => ({
  appRole: 'driver',
  get appApi() {
    return mockApi;
  },
}));

const session = (id: string): Session => ({
  user: { id },
  access_token: `token of ${id}`,
  refresh_token: 'refresh',
  expires_at: Date.now() / 1000 + 3600,
});

const reading = (age = 0, changes: object = {}): Reading => ({
  timestamp: Date.now() - age,
  coords: { latitude: -25.7, longitude: 28.2, accuracy: 8, heading: 90, speed: 12, ...changes },
});

const duty = {
  runtime: { is_online: true },
  duty: { current_session_id: 's1', active_job_id: null },
  session: { id: 's1', session_status: 'ACTIVE', ended_at: null, driver_user_id: 'd1' },
};

let answers: Record<string, () => [status: number, body: object]>;
let posts: { lat: number; recorded_at: number }[];

beforeEach(async () => {
  AppState.currentState = 'active';
  Object.assign(mockPhone, { waits: 0, actAt: -1, started: true, permission: 'granted' });
  answers = { '/v1/driver/duty': () => [200, duty], '/v1/driver/location': () => [200, {}] };
  posts = [];
  const fetcher = (async (url: string, { body }: RequestInit) => {
    const path = new URL(url).pathname;
    if (path === '/v1/driver/location') posts.push(JSON.parse(String(body)));
    return mockPhone.wait(() => {
      const [status, answer] = answers[path]?.() ?? [404, {}];
      return { ok: status < 400, status, headers: new Headers(), text: async () => JSON.stringify(answer) };
    });
  }) as unknown as typeof fetch;
  saved = session('d1');
  const store = {
    get: async () => saved,
    async set(next: Session | null) {
      saved = next;
    },
  };
  mockApi = new ApiClient('https://api.test', store, fetcher);
  await saveTracking({ userId: 'd1', enabled: true, sessionId: 's1', gpsAt: 0, error: '' });
  mockPhone.waits = 0;
});

const report = (...readings: Reading[]) => reportPosition({ readings, failed: false });

test('of a delivery, the newest fit reading is reported', async () => {
  const newest = reading(2000, { latitude: -26 });
  await report(reading(9000), newest, reading(0, { accuracy: 400 }));
  expect(posts).toMatchObject([{ lat: -26, accuracy_meters: 8, recorded_at: newest.timestamp }]);
  expect(await trackingStatus()).toEqual({
    enabled: true,
    running: true,
    gpsAt: newest.timestamp,
    error: '',
  });
});

test.each([
  ['went offline', duty, stopDriverBackground],
  ['went offline, as the report learns,', { ...duty, session: null }, stopDriverBackground],
  ['signed out', duty, () => stopDriverBackground().then(() => mockApi.clear())],
  ['lost the session', duty, () => mockApi.clear()],
])('nothing is reported once the driver %s whatever the report was waiting for', async (_, record, leave) => {
  answers['/v1/driver/duty'] = () => [200, record];
  await report(reading());
  const { waits } = mockPhone;
  expect(waits).toBeGreaterThan(4);
  for (let actAt = 0; actAt < waits; actAt++) {
    saved = mockApi.session = session('d1');
    await saveTracking({ userId: 'd1', enabled: true, sessionId: 's1', gpsAt: 0, error: '' });
    let left: Promise<unknown> = Promise.resolve();
    let sent = 0;
    posts = [];
    Object.assign(mockPhone, {
      started: true,
      waits: 0,
      actAt,
      act() {
        sent = posts.length;
        left = leave();
      },
    });
    await report(reading());
    await left;
    await report(reading());
    expect([actAt, posts.length]).toEqual([actAt, sent]);
    expect([actAt, mockPhone.started]).toEqual([actAt, false]);
  }
});

test('a record that cannot be read keeps no driver on duty or signed in', async () => {
  jest.spyOn(mockPhone.records, 'get').mockImplementationOnce(() => {
    throw new Error('The key was lost.');
  });
  await stopDriverBackground();
  expect(mockPhone.started).toBe(false);
});

test('a report that waits cannot bring back the duty session that a newer one has replaced', async () => {
  const next = structuredClone(duty);
  next.duty.current_session_id = next.session.id = 's2';
  answers['/v1/driver/duty'] = () => {
    answers['/v1/driver/duty'] = () => [200, next];
    Object.assign(mockPhone, { actAt: mockPhone.waits, act: reconcileDriverBackground });
    return [200, duty];
  };
  await report(reading());
  expect(posts).toEqual([]);
  expect(await readTracking()).toMatchObject({ sessionId: 's2', gpsAt: 0 });
  expect(mockPhone.started).toBe(true);
});

test.each<[string, () => unknown, Partial<{ running: boolean; error: string }>]>([
  [
    'no fit reading',
    () => report(reading(30_000), reading(0, { accuracy: null })),
    { running: true, error: 'Waiting for a fresh, accurate GPS position.' },
  ],
  [
    'a failing location service',
    () => reportPosition({ readings: [], failed: true }),
    { running: true, error: 'Android location service needs attention. Open VURO Driver.' },
  ],
  [
    'an ended duty session',
    () => {
      answers['/v1/driver/duty'] = () => [200, { ...duty, session: { ...duty.session, ended_at: 'now' } }];
      return report(reading());
    },
    { running: false, error: '' },
  ],
  [
    'a refused token',
    () => {
      answers['/v1/driver/duty'] = answers['/v1/auth/refresh'] = () => [401, {}];
      return report(reading());
    },
    { running: false, error: '' },
  ],
  [
    'a withdrawn permission',
    () => {
      mockPhone.permission = 'denied';
      return reconcileDriverBackground();
    },
    { running: false, error: 'Background location permission is needed.' },
  ],
])('%s', async (_, happens, expected) => {
  await mockApi.restore();
  await happens();
  expect(posts).toEqual([]);
  mockApi.session = session('d1');
  expect(await trackingStatus()).toMatchObject({
    enabled: mockPhone.permission === 'granted',
    gpsAt: 0,
    ...expected,
  });
});

test('one delivery at a time; the next is handled as ever', async () => {
  await Promise.all([report(reading()), report(reading())]);
  expect(posts).toHaveLength(1);
  await report(reading());
  expect(posts).toHaveLength(2);
});

test('an iPhone, which delivers every second, reports every 15 seconds from its first fit reading', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  const begun = Date.now() + 60_000;
  for (let second = 0; second <= 31; second++) {
    jest.spyOn(Date, 'now').mockReturnValue(begun + second * 1000);
    await report(reading(second === 0 ? 30_000 : 0));
  }
  jest.restoreAllMocks();
  expect(posts.map(({ recorded_at }) => recorded_at - begun)).toEqual([1000, 16_000, 31_000]);
});

test('another driver is tracked only after allowing it', async () => {
  mockApi.session = session('d2');
  expect(await trackingStatus()).toMatchObject({ enabled: false, running: true });
  await reconcileDriverBackground();
  expect(mockPhone.started).toBe(false);

  answers['/v1/driver/duty'] = () => [200, { ...duty, session: { ...duty.session, driver_user_id: 'd2' } }];
  await enableDriverBackground();
  expect(await trackingStatus()).toMatchObject({ enabled: true, running: true });
});

test('a driver is first asked for the position, then for its use on a locked screen', async () => {
  mockApi.session = session('d1');
  const ask = jest.mocked(askPermission).mockClear();
  await enableDriverBackground();
  mockPhone.permission = 'denied';
  await expect(enableDriverBackground()).rejects.toThrow('Allow precise location for VURO Driver.');
  // An iPhone asks for the second only once: it must not be wasted on a driver who refused the first.
  expect(ask.mock.calls).toEqual([['location'], ['backgroundLocation'], ['location']]);
});

test.each([
  ['its own clock', 0],
  ['the satellites', 1],
])(
  'a phone that is half an hour slow, and dates positions by %s, reports where it is now',
  async (_, ahead) => {
    const now = Date.now() + 1_800_000;
    learnServiceTime(new Date(now).toUTCString(), Date.now());
    await report(reading(-1_800_000 * ahead));
    expect(Math.abs((posts[0]?.recorded_at ?? 0) - now)).toBeLessThan(2000);
  },
);
