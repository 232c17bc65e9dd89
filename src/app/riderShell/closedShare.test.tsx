import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { writeRideShareStored } from '../../rider/rideShare/rideSharePending';
import { LayerHost } from '../../ui/layers/LayerHost';
import { forgetRide, knownRide } from '../runningRide';
import { RiderScreen } from './RiderScreen';

jest.mock('../../ui/onDemand', () => ({
  onDemand: () => () => null,
  Awaited: ({ children }: { children: object }) => children,
}));

const place = { address: 'Church Square', lat: -25.7, lng: 28.2 };
const route = { pickup: place, destination: place, stops: [] };
const plan = { ...route, choice: 'QUIET', tierCode: 'ECONOMY', passengers: 1, rideShare: true } as const;
const availability = 'GET /v1/rider/booking-availability';
const one = 'GET /v1/ride-share/requests/r1';
const seconds = async (count: number) => {
  for (let second = 0; second < count; second++) await act(() => jest.advanceTimersByTimeAsync(1000));
};

test('a shared ride whose page is closed is asked about only while that may bring news, and shows how it ended', async () => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  await writeRideShareStored('u1', { userId: 'u1', quoteId: 'q1', requestId: 'r1', plan });
  const journey = { id: 'y1', journey_status: 'READY', members: [], stops: [] };
  const request = { id: 'r1', status: 'WAITING' };
  const { api, calls, answers } = fakeBackend({
    'GET /v1/rider/jobs': { jobs: [], next_offset: null },
    [availability]: { ok: true, can_plan: false },
    [one]: { ok: true, request },
  });
  const asked = async (during: number) => {
    const before = calls.length;
    await seconds(during);
    return calls.slice(before).filter((call) => call === one).length;
  };
  const nothing = () => undefined;
  await render(<RiderScreen api={api} tab="home" onTab={nothing} onSignOut={nothing} onAccount={nothing} />, {
    wrapper: LayerHost,
  });
  await seconds(5);
  await fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  expect(screen.queryByRole('header', { name: 'Finding a compatible Rider' })).toBeNull();

  // Only its own call tells of the driver.
  answers[one] = { ok: true, request: { ...request, status: 'MATCHED' }, journey };
  expect(await asked(20)).toBeGreaterThan(0);
  expect(knownRide.get().running).toBe('r1');
  screen.getByText('Your shared ride is under way.');
  expect(screen.queryByText('No active or scheduled rides.')).toBeNull();
  expect(await asked(60)).toBe(0);

  answers[one] = { ok: true, request, journey: { ...journey, journey_status: 'COMPLETED' } };
  answers[availability] = { ok: true, can_plan: true };
  await seconds(20);
  expect(knownRide.get().running).toBeNull();
  expect(screen.getByText('Shared ride completed')).toBeOnTheScreen();

  await fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  expect(await asked(60)).toBe(0);
  await act(async () => forgetRide());
  jest.useRealTimers();
});
