import { AppState } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import type { Permission } from '../platform/permissions';
import {
  getDriverPhase7Unread,
  phase7Filter,
  setDriverPhase7Unread,
  subscribeDriverPhase7Unread,
} from './driverNoticeCentre';
import { consumePhase7Navigation, syncPhase7Overlay } from './driverOverlay';
import { phase7Permissions } from './driverPermissions';

const mockOverlay = {
  start: jest.fn(),
  stop: jest.fn(),
  getStatus: jest.fn(),
  consumeNavigation: jest.fn(),
};
jest.mock('../platform/overlay', () => ({
  get overlay() {
    return mockOverlay;
  },
}));

let mockLocation: Permission;
jest.mock('../platform/permissions', () => ({
  readPermission: async (name: string) =>
    name === 'location' ? mockLocation : { status: 'denied', precise: false },
}));

const preferences = { quick_access_enabled: false, trip_widget_enabled: false };

test.each([
  ['online', { is_online: true }, null, true, true],
  ['offline in the middle of a trip', { is_online: false }, 'job', true, true],
  ['offline', { is_online: false }, undefined, true, false],
  ['not allowed over other apps', { is_online: true }, 'job', false, false],
])('%s', async (_, runtime, active_job_id, permission, starts) => {
  AppState.currentState = 'active';
  mockOverlay.getStatus.mockResolvedValue({ permission });
  const session = { access_token: 'token', user: { id: 'd1' } };
  const request = async () => ({ runtime, duty: { active_job_id }, session: null });
  await syncPhase7Overlay({ session, request } as unknown as ApiClient, preferences);
  expect(mockOverlay.start.mock.calls).toEqual(starts ? [['token', 'd1', false, false]] : []);
  expect(mockOverlay.stop).toHaveBeenCalledTimes(starts ? 0 : 1);
});

afterEach(() => jest.clearAllMocks());

test('only the known ways lead into the app', async () => {
  mockOverlay.consumeNavigation.mockResolvedValueOnce('trip').mockResolvedValueOnce('settings');
  expect([await consumePhase7Navigation(), await consumePhase7Navigation()]).toEqual(['trip', null]);
});

test.each<[Permission['status'], boolean, string, string]>([
  ['granted', true, 'Allowed', 'While Using the App'],
  ['granted', false, 'Limited Access', 'Approximate location · While Using the App'],
  ['undetermined', false, 'Not Requested', ''],
  ['denied', false, 'Blocked', ''],
])('location %s, precise %s', async (status, precise, shown, detail) => {
  mockLocation = { status, precise, canAsk: false };
  expect(await phase7Permissions()).toEqual([
    { name: 'camera', status: 'Blocked' },
    { name: 'location', status: shown, detail },
    { name: 'notifications', status: 'Blocked' },
    { name: 'bluetooth', status: 'Not Requested' },
  ]);
});

test('the unread count is a whole number up to 999 and is told when it changes', () => {
  const told: number[] = [];
  const stop = subscribeDriverPhase7Unread((count) => told.push(count));
  for (const count of [1500, 999, -3, 7, 2.5, '4', 7]) setDriverPhase7Unread(count);
  expect([told, getDriverPhase7Unread()]).toEqual([[999, 0, 7, 0, 7], 7]);
  stop();
});

test('an item without a mark is unread', () => {
  const items = [{ read: true }, { read: false }, {}];
  expect(phase7Filter(items, 'Read')).toEqual([{ read: true }]);
  expect(phase7Filter(items, 'Unread')).toEqual([{ read: false }, {}]);
});
