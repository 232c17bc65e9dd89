import { act, renderHook } from '@testing-library/react-native';
import { writeLocalValue } from '../core/localStore';
import { learnServiceTime } from '../core/serviceTime';
import { keepRunningRide, recallRide, useKeptRide } from './keptRide';
import {
  forgetRide,
  hearFromLists,
  hearFromPage,
  isEndSeen,
  loseSession,
  rideInReach,
  useRideInReach,
} from './runningRide';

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

test.each([
  ['their own', 'vuro.rider.running.u5', 'j1', 'u5'],
  ['one after a wrong car came', 'vuro.ride.meeting.u6', { id: 'j1', endedAt: Date.now() }, 'u6'],
  [
    'that of whom the service signed out',
    'vuro.rider.running.last',
    { id: 'j1', heardAt: Date.now() },
    undefined,
  ],
])('whose app is updated during a ride finds %s as it was saved before', async (_, place, saved, userId) => {
  await writeLocalValue(place, typeof saved === 'string' ? saved : JSON.stringify(saved));
  forgetRide();
  await recallRide('rider', userId);
  expect(rideInReach()).toBe('j1');
});

test.each<[string, string | null, () => unknown]>([
  ['nobody hears anything', 'j1', () => undefined],
  ['the lists tell that it is over', null, () => hearFromLists(null)],
  ['the lists tell of another one', 'j2', () => hearFromLists('j2')],
  ['the service signs its person out', 'j1', loseSession],
  ['somebody else signs in', null, () => recallRide('rider', 'u2')],
])('a kept ride, when %s while it is read: %s', async (_, inReach, happens) => {
  await keepRunningRide('rider', 'u1', 'j1');
  forgetRide();
  const reading = recallRide('rider', 'u1');
  await Promise.all([happens(), reading]);
  expect(rideInReach()).toBe(inReach);
});

test('where nobody is signed in, a ride is known for as long as one can take, whatever the phone’s clock says', async () => {
  jest.useFakeTimers();
  const hoursLater = async (hours: number, role: 'rider' | 'driver' = 'rider') => {
    jest.advanceTimersByTime(hours * 3_600_000);
    forgetRide();
    await recallRide(role);
    return rideInReach();
  };
  learnServiceTime(new Date(Date.now() - 30 * 3_600_000).toUTCString(), Date.now());
  await keepRunningRide('rider', 'u1', 'j1');
  learnServiceTime(new Date().toUTCString(), Date.now());
  expect(await hoursLater(0, 'driver')).toBeNull();
  expect(await hoursLater(16)).toBe('j1');
  expect(await hoursLater(9)).toBeNull();
  // Its person's own lists tell.
  await recallRide('rider', 'u1');
  expect(rideInReach()).toBe('j1');
  jest.useRealTimers();
});

test('what a ride came to is news again to whom the service signed out as they read it', async () => {
  hearFromPage({ id: 'j1', job_status: 'COMPLETED' }, { settles: true });
  loseSession();
  expect(isEndSeen('j1')).toBe(false);
});
