import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import type { JobStatus } from '../../core/records/trip';
import { readRideShareStored, writeRideShareStored } from '../../rider/rideShare/rideSharePending';
import { LayerHost } from '../../ui/layers/LayerHost';
import { keepRunningRide } from '../keptRide';
import { forgetRide, knownRide } from '../runningRide';
import { RiderScreen } from './RiderScreen';

const opened: string[] = [];
jest.mock('../TripScreen', () => ({
  TripScreen: ({ id }: { id: string }) => {
    opened.push(id);
    return null;
  },
}));
jest.mock('../../ui/onDemand', () => ({
  onDemand: () => () => null,
  Awaited: ({ children }: { children: object }) => children,
}));

const place = { address: 'Church Square', lat: -25.7, lng: 28.2 };
const route = { pickup: place, destination: place, stops: [] };
const plan = { ...route, choice: 'QUIET', tierCode: 'ECONOMY', passengers: 1, rideShare: true } as const;
const availability = 'GET /v1/rider/booking-availability';
const one = 'GET /v1/ride-share/requests/r1';
const request = { id: 'r1', status: 'WAITING' };
const seconds = async (count: number) => {
  for (let second = 0; second < count; second++) await act(() => jest.advanceTimersByTimeAsync(1000));
};

/** The app opens for somebody who waits for a shared ride, or was on it when the phone ended the app. */
async function open(more: object = {}) {
  await writeRideShareStored('u1', { userId: 'u1', quoteId: 'q1', requestId: 'r1', plan });
  const backend = fakeBackend({
    'GET /v1/rider/jobs': { jobs: [], next_offset: null },
    [availability]: { ok: true, can_plan: false },
    [one]: { ok: true, request },
    ...more,
  });
  const nothing = () => undefined;
  await render(
    <RiderScreen api={backend.api} tab="home" onTab={nothing} onSignOut={nothing} onAccount={nothing} />,
    { wrapper: LayerHost },
  );
  await seconds(5);
  return backend;
}
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

beforeEach(() => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
});
afterEach(async () => {
  await act(async () => forgetRide());
  jest.useRealTimers();
});

test('a shared ride whose page is closed is asked about only while that may bring news, and shows how it ended', async () => {
  const member = (member_status: string) => [{ rider_user_id: 'u1', member_status }];
  const door = { id: 's1', stop_type: 'PICKUP', address: place.address, stop_status: 'ARRIVED' };
  const journey = { id: 'y1', journey_status: 'READY', members: member('WAITING_FOR_PICKUP'), stops: [] };
  const { calls, answers } = await open();
  const asked = async (during: number) => {
    const before = calls.length;
    await seconds(during);
    return calls.slice(before).filter((call) => call === one).length;
  };
  await press('Back');
  expect(screen.queryByRole('heading', { name: 'Finding a compatible Rider' })).toBeNull();

  // Only its own call tells of the driver.
  const matched = { ...request, status: 'MATCHED', pickup_address: place.address };
  answers[one] = { ok: true, request: matched, journey };
  expect(await asked(20)).toBeGreaterThan(0);
  expect(knownRide.get().running).toBe('r1');
  screen.getByText('Your shared ride is under way.');
  expect(screen.queryByText('No active or scheduled rides.')).toBeNull();

  answers[one] = { ok: true, request: matched, journey: { ...journey, stops: [door] } };
  await seconds(5);
  screen.getByText('Your driver has arrived.');

  answers[one] = { ok: true, request: matched, journey: { ...journey, members: member('ON_BOARD') } };
  await seconds(5);
  expect(await asked(60)).toBe(0);

  answers[one] = { ok: true, request, journey: { ...journey, journey_status: 'COMPLETED' } };
  answers[availability] = { ok: true, can_plan: true };
  await seconds(20);
  expect(knownRide.get().running).toBeNull();
  expect(screen.getByText('Shared ride completed')).toBeOnTheScreen();

  await press('Back');
  expect(await asked(60)).toBe(0);
});

const members = [{ rider_user_id: 'u1', member_status: 'ON_BOARD' }];
const sharing = { ok: true, request, journey: { id: 'y1', members } };
test.each<[string, object | number, string | null, JobStatus, string]>([
  ['its page tells that they sit in it', sharing, 'r1', 'DRIVER_ASSIGNED', 'r1'],
  ['only the phone still knows of it', 503, 'r1', 'DRIVER_ASSIGNED', 'r1'],
  ['nobody tells of it, and they sit in the next one', 503, 'r1', 'IN_PROGRESS', 'next'],
  ['nobody has ever told of it', 503, null, 'DRIVER_ARRIVED', 'next'],
  ['its driver forgot to end it', sharing, 'r1', 'IN_PROGRESS', 'next'],
])(
  'of a shared ride and the next one, help means the right one while %s',
  async (_, ride, kept, is, means) => {
    await keepRunningRide('rider', 'u1', kept);
    const next = {
      id: 'next',
      job_status: is,
      started_at: is === 'IN_PROGRESS' ? '2027-03-01T06:20:00Z' : null,
    };
    await open({ 'GET /v1/rider/jobs': { jobs: [next], next_offset: null }, [one]: ride });
    expect(knownRide.get().running).toBe(means);
  },
);

test('a search for a shared ride that finds nobody opens its closed page, and its rider is free to go', async () => {
  const { answers } = await open();
  await press('Back');
  // That the rider is free may be heard before why.
  answers[availability] = { ok: true, can_plan: true };
  await seconds(10);
  answers[one] = { ok: true, request: { ...request, status: 'EXPIRED' } };
  await seconds(10);
  expect(screen.getByRole('heading', { name: 'Choose what happens next' })).toBeOnTheScreen();

  await press('Back');
  screen.getByText(/^VURO found nobody who goes your way/);
  await press('Open Ride Share');
  await press('Done');
  await seconds(5);
  expect(screen.queryByText('Ride Share request')).toBeNull();
  expect(await readRideShareStored('u1')).toBeNull();
});

test('who has read on its own page how a shared ride ended reads no second receipt', async () => {
  await keepRunningRide('rider', 'u1', 'r1');
  const past = { id: 'r1', job_status: 'COMPLETED', completed_at: new Date().toISOString() };
  const members = [{ rider_user_id: 'u1', member_status: 'DROPPED_OFF' }];
  await open({
    'GET /v1/rider/jobs': { jobs: [past], next_offset: null },
    [availability]: { ok: true, can_plan: true },
    [one]: { ok: true, request, journey: { id: 'y1', journey_status: 'COMPLETED', members, stops: [] } },
  });
  await press('Done');
  await seconds(5);
  expect(screen.queryByText('Ride Share request')).toBeNull();
  expect(opened).toEqual([]);
});
