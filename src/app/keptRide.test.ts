import { act, renderHook } from '@testing-library/react-native';
import { writeLocalValue } from '../core/localStore';
import { learnServiceTime } from '../core/serviceTime';
import { keepRunningRide, leaveRide, recallRide, useKeptRide } from './keptRide';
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
  await act(() => leaveRide('rider'));
  await end(after);
  expect((await open('u1')).inReach()).toBeNull();
});

test.each<[string, string | undefined, Record<string, string | object>]>([
  ['their own', 'u5', { 'vuro.rider.running.u5': 'j1' }],
  ['one after a wrong car came', 'u6', { 'vuro.ride.meeting.u6': { id: 'j1', endedAt: Date.now() } }],
  [
    'that on which the service signed them out',
    undefined,
    {
      'vuro.rider.running.last': { userId: 'u7', heardAt: Date.now() },
      'vuro.rider.running.u7': 'j1',
    },
  ],
])('whose app is updated during a ride finds %s as it was saved before', async (_, userId, saved) => {
  for (const [place, value] of Object.entries(saved))
    await writeLocalValue(place, typeof value === 'string' ? value : JSON.stringify(value));
  forgetRide();
  await recallRide('rider', userId);
  expect(rideInReach()).toBe('j1');
});

test.each<[string, string | undefined, string | null, () => unknown]>([
  ['nobody hears anything', 'u1', 'j1', () => undefined],
  ['the lists tell that it is over', 'u1', null, () => hearFromLists(null)],
  ['the lists tell of another one', 'u1', 'j2', () => hearFromLists('j2')],
  ['the service signs its person out', 'u1', 'j1', loseSession],
  ['somebody else signs in', 'u1', null, () => recallRide('rider', 'u2')],
  ['somebody signs in on a phone that was another’s', undefined, null, () => recallRide('rider', 'u2')],
])('a kept ride, when %s while it is read', async (_, userId, inReach, happens) => {
  await keepRunningRide('rider', 'u1', 'j1');
  forgetRide();
  const reading = recallRide('rider', userId);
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
