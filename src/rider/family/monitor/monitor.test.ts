import { fakeBackend } from '../../../core/fakeBackend';
import { ownFamily } from '../members/sampleFamily';
import { createCurrentRides } from './currentRides';
import { freshPosition, readFamilyMonitor } from './monitor';
import { memberAnswer, monitorAnswer, ownRide, ride } from './sampleMonitor';

jest.useFakeTimers();
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** The service, which takes its time to answer. */
function service(answer: object, ms = 0) {
  const late = () => new Promise<object>((resolve) => setTimeout(() => resolve(answer), ms));
  const { api } = fakeBackend({ [`GET /v1/me/family/${ownFamily.id}/ride-monitor`]: late });
  const read = async (offset = 0) => readFamilyMonitor(api, 'u1', ownFamily.id, offset);
  return read;
}
async function read(answer: object, offset = 0) {
  const outcome = service(answer)(offset).catch(String);
  await wait(1);
  return outcome;
}

const trips = Array.from({ length: 25 }, (_, n) => ({
  ...ride,
  job_id: ride.job_id.replace('80', String(10 + n)),
}));
const car = ride.location;

test.each<[string, object, object?, number?]>([
  ['full page', { total_count: 30, next_offset: 25, trips }],
  ['page beyond the end', { total_count: 30, offset: 50, trips: [] }, monitorAnswer, 50],
  ['own ride', {}, memberAnswer],
])('a %s is shown', async (_, change, answer = monitorAnswer, offset = 0) => {
  expect(await read({ ...answer, ...change }, offset)).toMatchObject({ offset });
});

test.each<[string, object, object?]>([
  ['lasts longer than agreed', { valid_until: '2027-03-01T10:00:11.001Z' }],
  ['is for somebody else', { user_id: 'u2' }],
  ['leaves out rides', { total_count: 30, next_offset: 25 }],
  ['repeats a ride', { total_count: 2, trips: [ride, ride] }],
  ['follows a ride that isn’t shared', { trips: [{ ...ride, permission: 'PAUSED' }] }],
  ['follows while sharing is paused', { sharing_enabled: false }],
  ['shows a member somebody else', { trips: [ride] }, memberAnswer],
  ['lets an owner share', { trips: [{ ...ownRide, can_share: true }] }],
  ['lets the owner stop a member', { trips: [{ ...ride, can_stop: true }] }],
  ['shows an old position', { server_time: car?.expires_at, valid_until: '2027-03-01T10:00:36.000Z' }],
  ['shows a car before there is one', { trips: [{ ...ride, status: 'SEARCHING' }] }],
  ['turns a car right round', { trips: [{ ...ride, location: { ...car, heading_degrees: 360 } }] }],
])('nothing is shown of an answer that %s', async (_, change, answer = monitorAnswer) => {
  expect(await read({ ...answer, ...change })).toBe('ApiError: FAMILY_MONITOR_RESPONSE_INVALID');
});

test('a shared ride is gone six seconds after it was asked for, whatever the phone’s clock says', async () => {
  const rides = createCurrentRides(service(monitorAnswer, 400));
  void rides.refresh();
  await wait(200);
  jest.setSystemTime(Date.now() - 3_600_000);
  await wait(200);
  expect(rides.get().monitor?.trips).toHaveLength(1);
  await wait(5500);
  expect(rides.get().monitor).not.toBeNull();
  await wait(100);
  expect(rides.get()).toEqual({ monitor: null, state: 'loading' });

  // An answer that comes after the page was hidden shows nothing.
  void rides.ask();
  await wait(100);
  rides.hide();
  await wait(400);
  expect(rides.get().monitor).toBeNull();
});

test('on a slow line the ride stays in sight', async () => {
  const rides = createCurrentRides(service(monitorAnswer, 1800));
  void rides.refresh();
  await wait(1800);
  for (let seconds = 0; seconds < 20; seconds += 1) {
    expect(rides.get().monitor).not.toBeNull();
    await wait(1000);
  }
  rides.hide();
  await wait(10_000);
  expect(rides.get().monitor).toBeNull();
});

test('one question that hangs hides a shared ride no longer than until the next', async () => {
  const answers = [monitorAnswer, new Promise<object>(() => undefined), monitorAnswer];
  const { api } = fakeBackend({
    [`GET /v1/me/family/${ownFamily.id}/ride-monitor`]: async () => (await answers.shift()) ?? {},
  });
  const rides = createCurrentRides((offset) => readFamilyMonitor(api, 'u1', ownFamily.id, offset));
  void rides.refresh();
  await wait(5000);
  void rides.ask();
  await wait(4000);
  expect(rides.get()).toEqual({ monitor: null, state: 'loading' });
  await wait(1000);
  void rides.ask();
  await wait(1);
  expect(rides.get().monitor).not.toBeNull();
});

test('an answer that takes six seconds shows nothing', async () => {
  const rides = createCurrentRides(service(monitorAnswer, 6000));
  void rides.refresh();
  await wait(6000);
  expect(rides.get()).toEqual({ monitor: null, state: 'error' });
});

test('a car leaves the map once its position is old, though the ride still shows', async () => {
  const answer = { server_time: '2027-03-01T10:00:28.000Z', valid_until: '2027-03-01T10:00:34.000Z' };
  const monitor = await read({ ...monitorAnswer, ...answer });
  if (typeof monitor === 'string') throw new Error(monitor);
  expect(freshPosition(ride, monitor, monitor.askedAt + 1999)).toEqual(car);
  expect(freshPosition(ride, monitor, monitor.askedAt + 2000)).toBeNull();
});
