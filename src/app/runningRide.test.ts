import { act, renderHook } from '@testing-library/react-native';
import type { JobStatus } from '../core/records/trip';
import {
  forgetLastRide,
  forgetRide,
  hearOfRide,
  keepRunningRide,
  recallLastRide,
  runningRide,
  useKeptMeeting,
  useRideInReach,
} from './runningRide';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each<[JobStatus, number]>([
  ['DRIVER_EN_ROUTE', 0],
  ['DRIVER_ARRIVED', 15],
  ['WAITING_FOR_VERIFICATION', 15],
  ['IN_PROGRESS', 0],
])('after a ride that ended while it was %s, help stays as near for %d minutes', async (status, minutes) => {
  forgetRide();
  const { result } = await renderHook(useRideInReach);
  const stays = () => result.current === 'j1';
  await act(async () => {
    runningRide.set('j1');
    hearOfRide({ id: 'j1', job_status: 'DRIVER_ARRIVED' });
    hearOfRide({ id: 'j1', job_status: status });
  });
  expect(stays()).toBe(true);
  await act(async () => {
    runningRide.set(null);
    hearOfRide({ id: 'j1', job_status: 'CANCELLED' });
  });
  expect(stays()).toBe(minutes > 0);
  await act(async () => jest.advanceTimersByTime(14 * 60_000));
  expect(stays()).toBe(minutes > 0);
  await act(async () => jest.advanceTimersByTime(2 * 60_000));
  expect(stays()).toBe(false);
});

test('what a driver has to collect stays in sight without a connection, until that page is left', async () => {
  forgetRide();
  const { result } = await renderHook(useRideInReach);
  let leave = () => {};
  await act(async () => {
    leave = hearOfRide({ id: 'j1', job_status: 'COMPLETED' }, true);
    // An earlier trip is looked up on another tab.
    hearOfRide({ id: 'j0', job_status: 'COMPLETED' })();
  });
  expect(result.current).toBe('j1');
  await act(async () => leave());
  expect(result.current).toBeNull();
});

test('an app that was ended after such a ride still has help near, until its person signs out', async () => {
  const open = async (userId: string) => {
    const { result, unmount } = await renderHook(() => {
      useKeptMeeting(userId);
      return useRideInReach();
    });
    await act(async () => {});
    return { inReach: () => result.current, unmount };
  };
  /** The phone ends the app, which forgets all that it hasn't kept. */
  const end = async ({ unmount }: { unmount: () => Promise<void> }) => {
    await unmount();
    forgetRide();
  };
  forgetRide();
  const before = await open('u1');
  await act(async () => {
    hearOfRide({ id: 'j1', job_status: 'DRIVER_ARRIVED' });
    hearOfRide({ id: 'j1', job_status: 'CANCELLED' })();
  });
  await end(before);

  const another = await open('u2');
  expect(another.inReach()).toBeNull();
  await end(another);

  const after = await open('u1');
  expect(after.inReach()).toBe('j1');
  await act(async () => forgetRide());
  await end(after);
  expect((await open('u1')).inReach()).toBeNull();
});

test('who was signed out on the way is known to be on it, until no ride could still run or they sign out', async () => {
  const hours = (count: number) => act(async () => jest.advanceTimersByTime(count * 3_600_000));
  await keepRunningRide('rider', 'u1', 'j1');
  await hours(2);
  expect(await recallLastRide('rider')).toBe('j1');
  expect(await recallLastRide('driver')).toBeNull();
  await hours(11);
  expect(await recallLastRide('rider')).toBeNull();
  await keepRunningRide('rider', 'u1', 'j1');
  await forgetLastRide('rider');
  expect(await recallLastRide('rider')).toBeNull();
});
