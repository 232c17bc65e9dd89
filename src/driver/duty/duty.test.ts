import { renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { reportDriverNetwork } from '../../core/connection';
import { changeDuty } from './duty';
import type { DutySnapshot } from './dutySnapshot';
import { dutyReader } from './dutySnapshot';
import { createReports, type Report } from './locationReports';
import { useLocationReports } from './useLocationReports';

const fix = { lat: -25.7, lng: 28.2, accuracy_meters: 8, heading_degrees: null, speed_mps: null };
const mockPhone = {
  fix: async () => fix,
  task: { running: false, gpsAt: 0, error: '' },
  taskStatus: async () => mockPhone.task,
  stopped: jest.fn(),
};
jest.mock('../../maps/location', () => ({ currentFix: () => mockPhone.fix() }));
jest.mock('../../device/driverBackground', () => ({
  supportsDriverBackground: true,
  trackingStatus: () => mockPhone.taskStatus(),
  reconcileDriverBackground: () => Promise.reject(new Error('No connection')),
  stopDriverBackground: async () => mockPhone.stopped(),
}));

type Answers = Record<string, unknown>;
function backend(answers: Answers = {}) {
  const calls: unknown[][] = [];
  const request = async (...call: unknown[]) => {
    calls.push(call);
    const answer = answers[String(call[0])] ?? {};
    if (answer instanceof Error) throw answer;
    return answer;
  };
  return { calls, api: { request, epoch: 0, session: { user: { id: 'd1' } } } as never };
}

beforeEach(() => {
  AppState.currentState = 'active';
  mockPhone.fix = async () => fix;
  mockPhone.task = { running: false, gpsAt: 0, error: '' };
  mockPhone.taskStatus = async () => mockPhone.task;
});

const shared = { shareJourney: { id: 's1' } };
test.each([
  [
    'on a trip, it ends with the trip',
    { online: true, job: 'j1' },
    [['/v1/driver/break-after-job', 'POST', { enabled: true }]],
    'New requests will stop after you finish the current ride. Your ride continues.',
  ],
  [
    'on a trip, it can’t begin',
    { online: false, job: 'j1' },
    [],
    'Finish your active ride before changing availability.',
  ],
  [
    'on a shared ride, it stays',
    { online: true, ...shared },
    [],
    'Finish your shared ride before changing availability.',
  ],
  [
    'after a shared ride whose fares are still open, it ends',
    { online: true, shareJourney: { id: 's1', journey_status: 'COMPLETED' } },
    [['/v1/driver/go-offline', 'POST', { reason: 'Driver ended mobile session' }]],
    '',
  ],
  [
    'it ends',
    { online: true },
    [['/v1/driver/go-offline', 'POST', { reason: 'Driver ended mobile session' }]],
    '',
  ],
  ['it begins where the driver is', { online: false }, [['/v1/driver/go-online', 'POST', fix]], ''],
])('duty: %s', async (_, { online, job, ...more }: { online: boolean; job?: string }, sent, notice) => {
  const { api, calls } = backend();
  const snapshot = { runtime: { is_online: online }, duty: { active_job_id: job }, ...more };
  expect(await changeDuty(api, snapshot as unknown as DutySnapshot, () => undefined)).toBe(notice);
  expect(calls).toEqual(sent);
  expect(mockPhone.stopped).toHaveBeenCalledTimes(notice === '' && online ? 1 : 0);
  mockPhone.stopped.mockClear();
});

test('a shared ride lasts until the backend says that there is none', async () => {
  const answers: Answers = {
    '/v1/driver/offers': { offers: [{ id: 'broken' }, { id: 'o1', job_id: 'j1', expires_at: 'x' }] },
    '/v1/driver/jobs?scope=recent&limit=25': { jobs: [] },
    '/v1/driver/ride-share/journeys/active': { journey: { id: 's1' } },
  };
  const read = dutyReader(backend(answers).api);
  const journey = async () => (await read()).shareJourney?.id;
  expect((await read()).offers).toMatchObject([{ id: 'o1' }]);
  answers['/v1/driver/ride-share/journeys/active'] = new Error('No connection');
  expect(await journey()).toBe('s1');
  answers['/v1/driver/ride-share/journeys/active'] = { journey: null };
  expect(await journey()).toBeUndefined();
  answers['/v1/driver/wallet'] = new Error('No wallet');
  expect(await journey()).toBeUndefined();
  answers['/v1/driver/offers'] = {};
  await expect(read()).rejects.toThrow('INVALID_SERVER_RESPONSE');
});

test('a background service that doesn’t start keeps no driver from a ride while the open app reports', async () => {
  const { result } = await renderHook(() => useLocationReports(backend().api, true));
  await waitFor(() => expect(result.current.reportedAt).toBeGreaterThan(0));
  expect(result.current).toMatchObject({ error: '', backgroundError: 'No connection' });
});

describe('while online', () => {
  const report = { at: 0, error: '' };
  const tell = (change: Partial<Report>) => void Object.assign(report, change);
  const settle = () => jest.advanceTimersByTimeAsync(0);
  beforeEach(() => {
    jest.useFakeTimers();
    Object.assign(report, { at: 0, error: '' });
  });
  afterEach(() => jest.useRealTimers());

  test('the phone reports now and every quarter of a minute, and says what keeps it from that', async () => {
    const { api, calls } = backend();
    const end = createReports(api, tell)();
    await settle();
    expect(calls).toEqual([['/v1/driver/location', 'POST', fix]]);
    expect(report).toEqual({ at: Date.now(), error: '' });
    const before = report.at;
    mockPhone.fix = () => Promise.reject(new Error('Move outside.'));
    await jest.advanceTimersByTimeAsync(15_000);
    expect(report).toEqual({ at: before, error: 'Move outside.' });
    end();
    await jest.advanceTimersByTimeAsync(60_000);
    expect(calls).toHaveLength(1);
  });

  test.each([
    [10_000, 0],
    [16_000, 1],
    [31_000, 1],
  ])('a background report %s ms ago leaves %s to the open app', async (age, sent) => {
    const { api, calls } = backend();
    mockPhone.task = { running: true, gpsAt: Date.now() - age, error: '' };
    const end = createReports(api, tell)();
    await settle();
    end();
    expect(calls).toHaveLength(sent);
    expect(report.at).toBe(sent ? Date.now() : Date.now() - age);
  });

  test('a position that was lost with the line is sent as soon as there is one', async () => {
    const answers: Answers = { '/v1/driver/location': new Error('Connection interrupted.') };
    const { api } = backend(answers);
    const end = createReports(api, tell)();
    await settle();
    reportDriverNetwork('offline');
    expect(report.error).toBe('Connection interrupted.');
    delete answers['/v1/driver/location'];
    reportDriverNetwork('online');
    await settle();
    end();
    expect(report).toEqual({ at: Date.now(), error: '' });
  });

  test('the phone reports also when it can’t tell what the background does', async () => {
    const { api, calls } = backend();
    mockPhone.taskStatus = () => Promise.reject(new Error('Unreadable'));
    const end = createReports(api, tell)();
    await settle();
    end();
    expect(calls).toHaveLength(1);
  });

  test('a position that comes after the end is not sent', async () => {
    const { api, calls } = backend();
    let found = (_: typeof fix) => {};
    mockPhone.fix = () => new Promise((done) => (found = done));
    const end = createReports(api, tell)();
    await settle();
    end();
    found(fix);
    await settle();
    expect([calls, report.at]).toEqual([[], 0]);
  });
});
