import { render, renderHook, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError } from '../core/apiError';
import type { Job } from '../core/trip';
import type { PollingState } from '../core/usePolling';
import type { JobDetail } from '../trip/tripRecords';
import { TripScreen } from './TripScreen';
import { tripRoute } from './tripRoute';
import { useShownTrip } from './useShownTrip';

const job = { id: 'j1', job_status: 'SEARCHING', rider_user_id: 'u1', service_code: 'RIDE' };

test.each<[Partial<Job>, string, string]>([
  [{ service_code: 'SEND' }, 'courier', 'courier'],
  [{}, 'pickup', 'ride'],
  [{ job_status: 'NO_DRIVER_FOUND' }, 'pickup', 'ride'],
  [{ job_status: 'IN_PROGRESS' }, 'journey', 'ride'],
  [{ job_status: 'PAYMENT_CAPTURED' }, 'journey', 'ride'],
  [{ job_status: 'CANCELLED' }, 'journey', 'ride'],
  [{ job_status: 'CANCELLED', dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' }, 'pickup', 'ride'],
  [{ job_status: 'SOMETHING_NEW' }, 'ride', 'ride'],
])('%j opens the %s screen for a rider, the %s screen for a driver', (more, rider, driver) => {
  const trip = { ...job, ...more } as Job;
  expect([tripRoute(trip, 'rider'), tripRoute(trip, 'driver')]).toEqual([rider, driver]);
});

function open(answers: Record<string, object | Error>) {
  const request = async (path: string) => {
    const answer = answers[path];
    if (!answer || answer instanceof Error) throw answer ?? new Error(path);
    return answer as Record<string, unknown>;
  };
  AppState.currentState = 'active';
  const api = { request, session: { user: { id: 'u1' } } } as never;
  const nothing = () => undefined;
  return render(
    <TripScreen
      api={api}
      id="j1"
      role="rider"
      onBack={nothing}
      onChanged={async () => undefined}
      onImmersiveChange={nothing}
    />,
  );
}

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
