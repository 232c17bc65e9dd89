import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react-native';
import { AppState, Text } from 'react-native';
import { ApiError } from '../core/apiError';
import type { Job } from '../core/records/trip';
import { requestScreenRefresh } from '../core/screenRefresh';
import type { PollingState } from '../core/usePolling';
import { safetyRide } from '../trip/safetyRide';
import type { JobDetail, OpenTripProps, TripScreenProps } from '../trip/tripRecords';
import { knownRide } from './runningRide';
import { TripScreen } from './TripScreen';
import { tripRoute } from './tripRoute';
import { useShownTrip } from './useShownTrip';

// Jest loads nothing on demand: each screen is tested beside it.
type Shown = Partial<OpenTripProps> & { visible?: boolean; onSafety?: () => void };
const mockScreen = ({ trip, onHelp, visible = true, onSafety }: Shown) =>
  trip ? (
    <Text onPress={onHelp}>{`released: ${trip.data?.released}`}</Text>
  ) : visible ? (
    <Text onPress={onSafety}>Trip safety tools</Text>
  ) : null;
jest.mock('react', () => ({
  ...jest.requireActual('react'),
  lazy: () => (props: Shown) => mockScreen(props),
}));

const job = { id: 'j1', job_status: 'SEARCHING', rider_user_id: 'u1', service_code: 'RIDE' };

test.each<[Partial<Job>, string, string]>([
  [{ service_code: 'SEND' }, 'courier', 'courier'],
  [{}, 'pickup', 'ride'],
  [{ job_status: 'NO_DRIVER_FOUND' }, 'pickup', 'ride'],
  [{ job_status: 'IN_PROGRESS' }, 'journey', 'ride'],
  [{ job_status: 'PAYMENT_CAPTURED' }, 'journey', 'ride'],
  [{ job_status: 'CANCELLED' }, 'journey', 'ride'],
  [{ job_status: 'CANCELLED', dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' }, 'pickup', 'ride'],
  [{ job_status: 'SOMETHING_NEW' as never }, 'ride', 'ride'],
])('%j opens the %s screen for a rider, the %s screen for a driver', (more, rider, driver) => {
  const trip = { job: { ...job, ...more } as Job };
  expect([tripRoute(trip, 'rider'), tripRoute(trip, 'driver')]).toEqual([rider, driver]);
});

const nothing = () => undefined;
function open(
  answers: Record<string, object | Error>,
  role: 'rider' | 'driver' = 'rider',
  onFound?: TripScreenProps['onFound'],
) {
  const request = async (path: string) => {
    const answer = answers[path];
    if (!answer || answer instanceof Error) throw answer ?? new Error(path);
    return answer as Record<string, unknown>;
  };
  AppState.currentState = 'active';
  const api = { request, session: { user: { id: 'u1' } } } as never;
  return render(
    <TripScreen
      api={api}
      id="j1"
      role={role}
      onBack={nothing}
      onFound={onFound}
      onChanged={async () => undefined}
      onImmersiveChange={nothing}
    />,
  );
}

test.each([
  ['IN_PROGRESS', 'COMPLETED'],
  ['DRIVER_ARRIVED', 'CANCELLED'],
])('what came of a ride from %s to %s is taken from nobody before they leave it', async (status, end) => {
  const path = '/v1/jobs/j1';
  const answers: Record<string, object> = { [path]: { job: { ...job, job_status: status } } };
  const { unmount } = await open(answers);
  await screen.findByText('released: undefined');
  answers[path] = { job: { ...job, job_status: end } };
  await act(async () => requestScreenRefresh());
  expect(knownRide.get().open).toBe('j1');
  await unmount();
  expect(knownRide.get().open).toBeNull();
});

test.each([
  [1, true],
  [60, false],
])('help stays on a receipt that opens %d minutes after the ride: %s', async (minutes, helps) => {
  const completed_at = new Date(Date.now() - minutes * 60_000).toISOString();
  const over = { ...job, job_status: 'COMPLETED', started_at: '2026-01-02T12:00:00Z', completed_at };
  const { unmount } = await open({ '/v1/jobs/j1': { job: over } });
  await screen.findByText('released: undefined');
  expect(knownRide.get().open).toBe(helps ? 'j1' : null);
  await unmount();
});

test('whoever sends a parcel comes from its help to the safety tools', async () => {
  await open({ '/v1/jobs/j1': { job: { ...job, service_code: 'SEND' } } });
  await fireEvent.press(await screen.findByText('released: undefined'));
  await fireEvent.press(screen.getByText('Trip safety tools'));
  expect(safetyRide.get()).toBe('j1');
  expect(screen.queryByText('Trip safety tools')).toBeNull();
  safetyRide.set(null);
});

test('another rider’s trip is not shown', async () => {
  await open({ '/v1/jobs/j1': { job: { ...job, rider_user_id: 'u2' } } });
  await screen.findByText('This trip could not be confirmed for your account.');
  screen.getByText('Loading your trip');
});

test('a ride that ended early is not shown without the record of how it ended', async () => {
  const ended = { job: { ...job, job_status: 'ENDED_EARLY' } };
  await open({ '/v1/jobs/j1': ended, '/v1/jobs/j1/ending': new ApiError('JOB_ENDING_NOT_FOUND', 404) });
  await screen.findByRole('alert');
  screen.getByText('Loading your trip');
});

test('a driver whose ride was given to somebody else is told so, and not that it can’t be read', async () => {
  const path = '/v1/driver/jobs/j1';
  const answers: Record<string, object | Error> = {
    [path]: { job: { ...job, job_status: 'DRIVER_ASSIGNED' } },
  };
  await open(answers, 'driver');
  await screen.findByText('released: undefined');
  answers[path] = new ApiError('JOB_NOT_FOUND', 404);
  await act(async () => requestScreenRefresh());
  screen.getByText('released: true');
});

test('whoever opens the page of a trip hears that it was given to somebody else before', async () => {
  const found = jest.fn();
  await open({ '/v1/driver/jobs/j1': new ApiError('JOB_NOT_FOUND', 404) }, 'driver', found);
  await waitFor(() => expect(found).toHaveBeenCalledWith(null));
});

test.each([
  ['at once', 'DRIVER_ASSIGNED', 'DRIVER_EN_ROUTE', ['DRIVER_EN_ROUTE']],
  ['once its screen is there', 'DRIVER_ARRIVED', 'IN_PROGRESS', ['DRIVER_ARRIVED', 'IN_PROGRESS']],
])('a trip that has moved on shows %s', async (_, before, after, shown) => {
  const drawn = new Set<string | undefined>();
  const poll = (job_status: string) =>
    ({ data: { job: { ...job, job_status }, stops: [] } }) as unknown as PollingState<JobDetail>;
  const { rerender } = await renderHook(
    (trip: PollingState<JobDetail>) => drawn.add(useShownTrip(trip, 'rider').data?.job.job_status),
    { initialProps: poll(before) },
  );
  drawn.clear();
  await rerender(poll(after));
  expect([...drawn]).toEqual(shown);
});
