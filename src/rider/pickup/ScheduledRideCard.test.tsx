import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { learnServiceTime } from '../../core/serviceTime';
import { ride } from '../../trip/sampleRide';
import { LayerHost } from '../../ui/layers/LayerHost';
import { canMovePickup } from './pickupTime';
import { RiderSecurityNotice } from './RiderSecurityNotice';
import { ScheduledRideCard } from './ScheduledRideCard';

const minute = 60_000;
const policy = { enabled: true, minimum_lead_minutes: 30, maximum_advance_days: 30, maximum_reschedules: 3 };
// Five to midnight on the last day of a month, on South African clocks.
const pickup = Date.parse('2027-01-31T21:55:00Z');
const job: Job = {
  ...ride,
  job_status: 'SEARCHING',
  driver_user_id: null,
  booking_mode: 'SCHEDULED',
  dispatch_paused: true,
  dispatch_pause_reason: 'SCHEDULED_WAIT',
  scheduled_pickup_at: new Date(pickup).toISOString(),
  scheduled_dispatch_at: new Date(pickup - 15 * minute).toISOString(),
  schedule_change_count: 0,
};

beforeEach(() => {
  AppState.currentState = 'active';
  jest.useFakeTimers({ now: pickup - 180 * minute });
});
afterEach(() => {
  learnServiceTime(new Date().toUTCString(), Date.now());
  jest.useRealTimers();
});

const press = async (name: string) =>
  fireEvent.press(await screen.findByRole('button', { name, disabled: false }));

/** The card of a ride that the backend keeps; `patch` is what happens to a change on its way. */
async function meet(patch: (save: () => object) => unknown, shown = job) {
  const stored = { ...job };
  const sent: unknown[] = [];
  const request = async (path: string, method = 'GET', body?: object) => {
    if (path.startsWith('/health')) return policy;
    if (method === 'GET') return { job: { ...stored } };
    sent.push(body);
    return patch(() => ({ job: Object.assign(stored, body, { schedule_change_count: 1 }) }));
  };
  await render(
    <LayerHost>
      <ScheduledRideCard
        api={{ request } as never}
        job={shown}
        disabled={false}
        onChanged={async () => undefined}
      />
    </LayerHost>,
  );
  return sent;
}

async function moveToNextDay() {
  await press('Change pickup time');
  await fireEvent(await screen.findByLabelText('Pickup date'), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  await press('Continue');
}

test('a pickup moves to the same minute of the next day, over the end of the month', async () => {
  const sent = await meet((save) => save());
  await moveToNextDay();
  await screen.findByText('Pickup time updated. Your booked fare is unchanged.');
  expect(sent).toEqual([{ scheduled_pickup_at: '2027-02-01T21:55:00.000Z' }]);
});

test('a pickup between two steps of the wheels starts from the step before it', async () => {
  const sent = await meet((save) => save(), { ...job, scheduled_pickup_at: '2027-01-31T21:59:00Z' });
  await press('Change pickup time');
  await press('Continue');
  expect(sent).toEqual([{ scheduled_pickup_at: '2027-01-31T21:55:00.000Z' }]);
});

const lost = () => {
  throw lostAnswer();
};
test.each([
  ['arrived', (save: () => object) => save() && lost(), 'Your pickup-time change was saved.'],
  ['got lost', lost, 'No change was found. Review the time before trying again.'],
  [
    'was answered with another time',
    () => ({ job }),
    'No change was found. Review the time before trying again.',
  ],
])('a change that %s is checked before another one', async (_, patch, outcome) => {
  await meet(patch);
  await moveToNextDay();
  const check = await screen.findByRole('button', { name: 'Check saved schedule' });
  expect(screen.getByRole('button', { name: 'Change pickup time' })).toBeDisabled();
  await fireEvent.press(check);
  await screen.findByText(outcome);
  expect(screen.getByRole('button', { name: 'Change pickup time' })).toBeEnabled();
});

test('a refused change doesn’t pass for saved, though the one before was', async () => {
  let calls = 0;
  await meet((save) => {
    if (calls++) throw new ApiError('SCHEDULED_PICKUP_TOO_FAR', 409);
    return save();
  });
  await moveToNextDay();
  await screen.findByText(/^Pickup time updated/);
  await moveToNextDay();
  await screen.findByText('Choose a pickup within the allowed scheduling window.');
  expect(screen.queryByText(/^Pickup time updated/)).toBeNull();
});

test('the time can be changed until the search begins by the service’s clock', async () => {
  jest.setSystemTime(pickup - 17 * minute - 5000);
  learnServiceTime(new Date(Date.now() + 2 * minute).toUTCString(), Date.now());
  await meet((save) => save());
  await screen.findByRole('button', { name: 'Change pickup time', disabled: false });
  await act(async () => jest.advanceTimersByTime(6000));
  expect(screen.getByRole('button', { name: 'Change pickup time' })).toBeDisabled();
});

test.each<[string, Partial<Job>, object]>([
  ['was moved often enough', { schedule_change_count: 3 }, {}],
  ['is held', { dispatch_pause_reason: 'FRAUD_REVIEW' }, {}],
  ['has rules without a number of changes', {}, { maximum_reschedules: null }],
])('a ride that %s keeps its time', (_, ofJob, ofPolicy) => {
  expect(canMovePickup(job, policy, Date.now())).toBe(true);
  expect(canMovePickup({ ...job, ...ofJob }, { ...policy, ...ofPolicy }, Date.now())).toBe(false);
});

test('a ride that waits for an identity check says so, also while the check can’t be read again', async () => {
  const request = jest.fn(async (): Promise<object> => ({ verification_required: true }));
  await render(<RiderSecurityNotice api={{ request } as never} job={job} onCheck={() => undefined} />);
  await screen.findByText(/^An additional verification is required/);
  expect(request).toHaveBeenCalledWith(
    '/v1/rider/booking-eligibility?scheduled_pickup_at=2027-01-31T21%3A55%3A00.000Z',
  );
  request.mockImplementation(async () => lost());
  await act(async () => requestScreenRefresh());
  await screen.findByRole('alert');
  expect(screen.getByText(/^An additional verification is required/)).toBeVisible();
  request.mockImplementation(async () => ({ verification_required: false, booking_allowed: false }));
  await press('Refresh security check');
  expect(screen.queryByText('Booking security')).toBeNull();
});
