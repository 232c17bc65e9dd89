import { act, renderHook } from '@testing-library/react-native';
import { keepRunningRide, leaveRide, recallRunningRide, useKeptRide } from './keptRide';
import { forgetRide, hearFromPage, useRideInReach } from './runningRide';

test('an app that was ended after a ride had ended at its pickup still has help near, until its person signs out', async () => {
  const open = async (userId: string) => {
    const { result, unmount } = await renderHook(() => {
      useKeptRide('rider', userId);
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
  const before = await open('u1');
  await act(async () => {
    hearFromPage({ id: 'j1', job_status: 'DRIVER_ARRIVED' });
    hearFromPage({ id: 'j1', job_status: 'CANCELLED' })();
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
  jest.useFakeTimers();
  await keepRunningRide('rider', 'u1', 'j1');
  jest.advanceTimersByTime(2 * 3_600_000);
  expect(await recallRunningRide('rider')).toBe('j1');
  expect(await recallRunningRide('driver')).toBeNull();
  jest.advanceTimersByTime(11 * 3_600_000);
  expect(await recallRunningRide('rider')).toBeNull();
  await keepRunningRide('rider', 'u1', 'j1');
  await leaveRide('rider');
  expect(await recallRunningRide('rider')).toBeNull();
  jest.useRealTimers();
});
