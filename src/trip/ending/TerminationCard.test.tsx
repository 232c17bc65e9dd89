import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { Txt } from '../../ui/base/Txt';
import { ride } from '../sampleRide';
import { TerminationCard } from './TerminationCard';
import { previewUntil, type TripRole } from './termination';
import type { TerminationCardProps } from './useTermination';

jest.mock('../../maps/location', () => ({
  currentFix: () => Promise.reject(new Error('Allow location access')),
}));

function Host(props: Omit<TerminationCardProps, 'action'>) {
  const action = useAction();
  return (
    <>
      <TerminationCard {...props} action={action} />
      <Txt>{action.error}</Txt>
    </>
  );
}

type Answers = Record<string, () => unknown>;
async function card(role: TripRole, job: object, answers: Answers) {
  const sent: unknown[] = [];
  const done = jest.fn(async (_outcome: { released: boolean }) => undefined);
  const request = async (path: string, method = 'GET', body?: object) => {
    const step = path.replace(`/jobs/${ride.id}`, '');
    sent.push(body ? [step, body] : step);
    const answer = answers[`${method} ${step}`];
    if (!answer) throw new ApiError('JOB_NOT_FOUND', 404);
    return answer();
  };
  const api = { request } as unknown as ApiClient;
  await render(<Host api={api} job={{ ...ride, ...job }} role={role} onDone={done} />);
  return { sent, done };
}
const press = (label: string) => fireEvent.press(screen.getByLabelText(label));
const fails = (failure: ApiError) => () => {
  throw failure;
};

test('a rider confirms the fee that was shown; one that changed has to be reviewed again', async () => {
  const { sent, done } = await card(
    'rider',
    {},
    {
      'GET /v1/cancellation-preview': () => ({ can_cancel: true, cancellation_fee_cents: 2500 }),
      'POST /v1/cancel': fails(new ApiError('CANCELLATION_PREVIEW_STALE', 409)),
    },
  );
  await press('Cancel ride');
  await press('Other reason');
  await fireEvent.changeText(screen.getByLabelText('Reason details (required)'), '  ');
  expect(screen.getByLabelText('Review cancellation')).toBeDisabled();
  await fireEvent.changeText(screen.getByLabelText('Reason details (required)'), ' Wrong day ');
  await press('Review cancellation');
  expect(screen.getByText('Cancellation fee: R25.00')).toBeVisible();
  expect(screen.getByText(/taken from your Vuro Wallet/)).toBeVisible();
  await press('Confirm cancellation');
  expect(sent).toEqual([
    '/v1/cancellation-preview',
    ['/v1/cancel', { reason_code: 'OTHER', reason: 'Wrong day', expected_fee_cents: 2500 }],
  ]);
  expect(done.mock.calls).toMatchObject([[{ released: false }]]);
  expect(screen.queryByLabelText('Confirm cancellation')).toBeNull();
  expect(screen.getByText(/fee changed/)).toBeVisible();
});

test('a cancellation whose answer was lost counts once the ride says so', async () => {
  const { done } = await card(
    'rider',
    {},
    {
      'GET /v1/cancellation-preview': () => ({ can_cancel: true, cancellation_fee_cents: 0 }),
      'POST /v1/cancel': fails(lostAnswer()),
      'GET /v1': () => ({ job: { ...ride, job_status: 'CANCELLED' } }),
    },
  );
  await press('Cancel ride');
  await press('Change of plans');
  await press('Review cancellation');
  await press('Confirm cancellation');
  expect(done.mock.calls).toMatchObject([[{ released: false }]]);
  expect(screen.getByLabelText('Cancel ride')).toBeVisible();
  expect(screen.queryByText(/connection/i)).toBeNull();
});

test('whoever can’t learn what became of a cancellation reads what to do on this page', async () => {
  await card(
    'rider',
    {},
    {
      'GET /v1/cancellation-preview': () => ({ can_cancel: true, cancellation_fee_cents: 0 }),
      'POST /v1/cancel': fails(lostAnswer()),
      'GET /v1': fails(new ApiError('CONNECTION_INTERRUPTED')),
    },
  );
  await press('Cancel ride');
  await press('Change of plans');
  await press('Review cancellation');
  await press('Confirm cancellation');
  expect(screen.getByText(/^Connection interrupted/)).toHaveTextContent(/review and confirm again/);
  expect(screen.getByLabelText('Review cancellation')).toBeEnabled();
});

test('another word in the note asks for another review', async () => {
  await card(
    'rider',
    {},
    {
      'GET /v1/cancellation-preview': () => ({ can_cancel: true, cancellation_fee_cents: 0 }),
    },
  );
  await press('Cancel ride');
  await press('Change of plans');
  await press('Review cancellation');
  await fireEvent.changeText(screen.getByLabelText('Reason details (optional)'), 'x');
  expect(screen.queryByLabelText('Confirm cancellation')).toBeNull();
});

const lost = fails(lostAnswer());
const calledOff = { 'GET /v1/driver': () => ({ job: { ...ride, job_status: 'CANCELLED' } }) };
test.each<[string, () => unknown, Answers, boolean]>([
  ['confirmed', () => ({}), {}, true],
  ['carried out although its answer was lost', lost, {}, true],
  ['lost where the rider had cancelled already', lost, calledOff, false],
  ['refused', fails(new ApiError('JOB_NOT_CANCELLABLE', 409)), {}, false],
])("a driver's cancellation that was %s", async (_, answer, more, released) => {
  const { done } = await card('driver', {}, { 'POST /v1/driver/cancel': answer, ...more });
  await press('Cancel assignment');
  await press('Vehicle problem');
  await press('Review cancellation');
  expect(screen.getByText('R0.00')).toBeVisible();
  await press('Confirm cancellation');
  expect(done.mock.calls).toMatchObject([[{ released }]]);
});

test('a driver without a position can end a ride, until the preview expires', async () => {
  jest.useFakeTimers();
  const preview = { id: 'p1', disposition: 'CALCULATED', fare: null };
  const { sent } = await card(
    'driver',
    { job_status: 'IN_PROGRESS' },
    {
      'POST /v1/ending-preview': () => ({
        preview: { ...preview, expires_at: new Date(Date.now() + 30_000).toISOString() },
      }),
    },
  );
  await press('End ride early');
  await press('Rider wants to finish here');
  await press('Review early-ending fare');
  expect(sent).toEqual([
    ['/v1/ending-preview', { reason_code: 'RIDER_REQUEST', reason: '', review_only: false }],
  ]);
  expect(screen.getByText('Fare unavailable')).toBeVisible();
  expect(screen.getByLabelText('Confirm early ending')).toBeEnabled();
  await act(() => jest.advanceTimersByTime(31_000));
  expect(screen.getByLabelText('Confirm early ending')).toBeDisabled();
  expect(screen.getByText('This preview expired. Review the fare again.')).toBeVisible();
  jest.useRealTimers();
});

test.each<TripRole>(['rider', 'driver'])(
  'a %s can ask for a fare review in place of a price',
  async (role) => {
    const { sent } = await card(role, { job_status: 'IN_PROGRESS' }, {});
    await press('End ride early');
    await press('Safety concern');
    await press('Request fare review instead');
    expect(sent).toEqual([
      ['/v1/ending-preview', { reason_code: 'SAFETY_CONCERN', reason: '', review_only: true }],
    ]);
  },
);

test.each([
  ['agrees', 25_000, 25_000],
  ['is ahead by a minute', -35_000, 30_000],
  ['is behind by an hour', 3_630_000, 30_000],
])('where the phone’s clock %s, a preview still holds its time', (_, left, holds) => {
  const now = Date.parse('2026-03-02T10:00:00Z');
  expect(previewUntil(new Date(now + left).toISOString(), now) - now).toBe(holds);
});
