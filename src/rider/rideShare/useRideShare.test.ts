import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError } from '../../core/apiError';
import { useDriverOf } from '../pickup/metDriver';
import type { RideShareStored } from './rideSharePending';
import { useRideShare } from './useRideShare';

const record = {
  userId: 'u1',
  quoteId: 'q1',
  requestId: 'r1',
  plan: { pickup: { address: 'Here' }, destination: { address: 'There' } },
} as unknown as RideShareStored;

async function follow(
  answers: Record<string, unknown>,
  more: { record?: RideShareStored; sending?: boolean } = {},
) {
  AppState.currentState = 'active';
  const calls: string[] = [];
  const request = async (path: string, method = 'GET') => {
    const call = `${method} ${path.replace('/v1/ride-share/', '')}`;
    calls.push(call);
    const answer = answers[call] ?? new Error(call);
    if (answer instanceof Error) throw answer;
    return answer as Record<string, unknown>;
  };
  const host = {
    onStanding: jest.fn(),
    onBack: jest.fn(),
    onRecovered: jest.fn(),
    onRetry: jest.fn(),
    onConvertSolo: jest.fn(),
    onDone: jest.fn(),
  };
  const { result } = await renderHook(() =>
    useRideShare({
      api: { request, session: { user: { id: 'u1' } } } as never,
      record,
      sending: false,
      active: true,
      ...host,
      ...more,
    }),
  );
  return { result, calls, host };
}
const waiting = { request: { id: 'r1', status: 'WAITING' } };

test('a match that comes as the rider turns to a solo ride is not forgotten', async () => {
  const { result, host } = await follow({
    'GET requests/r1': waiting,
    'POST requests/r1/cancel': new ApiError('RIDE_SHARE_ALREADY_MATCHED', 409),
  });
  await waitFor(() => expect(result.current.data?.request.status).toBe('WAITING'));
  await act(async () => result.current.convert());
  expect(result.current.error).toMatch(/already matched/);
  expect(host.onConvertSolo).not.toHaveBeenCalled();
});

test('a request without its answer is recovered, but not before the first one has ended', async () => {
  const lost = { ...record, requestId: undefined };
  const answers = { 'POST requests': { request: { id: 'r1' } } };
  const early = await follow(answers, { record: lost, sending: true });
  await act(async () => early.result.current.recover());
  expect(early.calls).toEqual([]);
  const { host } = await follow(answers, { record: lost });
  await waitFor(() => expect(host.onRecovered).toHaveBeenCalledWith('r1'));
});

test.each(['QUOTE_EXPIRED', 'ACTIVE_RIDE_EXISTS'])(
  'a request refused with %s leaves a choice',
  async (code) => {
    const { result, host } = await follow(
      { 'POST requests': new ApiError(code, 409) },
      { record: { ...record, requestId: undefined } },
    );
    await waitFor(() => expect(result.current.over).toBe(true));
    await act(async () => result.current.convert());
    expect(host.onConvertSolo).toHaveBeenCalledWith(record.plan);
  },
);

test('a shared ride that the service no longer knows can be planned again', async () => {
  const { result, host } = await follow({
    'GET requests/r1': new ApiError('RIDE_SHARE_REQUEST_NOT_FOUND', 404),
  });
  await waitFor(() => expect(result.current.over).toBe(true));
  await act(async () => result.current.retry());
  expect(host.onRetry).toHaveBeenCalledWith(record.plan);
});

test('what failed by itself is forgotten once the rider has mended it', async () => {
  const search = 'POST groups/g1/dispatch-offer';
  const answers: Record<string, unknown> = {
    'GET requests/r1': { request: { id: 'r1', status: 'MATCHED' }, group: { id: 'g1' } },
    [search]: new Error('No driver yet'),
  };
  const { result } = await follow(answers);
  await waitFor(() => expect(result.current.error).toBe('No driver yet'));
  answers[search] = {};
  await act(async () => result.current.findDriver());
  expect(result.current.error).toBe('');
});

test('that no driver is free just now is no failure: the search goes on, and its rider knows until when', async () => {
  const group = { id: 'g1', search_ends_at: '2026-06-01T14:32:00Z' };
  const { result, host, calls } = await follow({
    'GET requests/r1': { request: { id: 'r1', status: 'MATCHED' }, group },
    'POST groups/g1/dispatch-offer': new ApiError('NO_ELIGIBLE_RIDE_SHARE_DRIVER', 409),
  });
  await waitFor(() => expect(calls).toContain('POST groups/g1/dispatch-offer'));
  await act(async () => result.current.findDriver());
  expect(result.current.error).toBe('');
  expect(host.onStanding).toHaveBeenLastCalledWith({
    stage: 'SEARCHING',
    line: expect.stringContaining('until 16:32'),
  });
});

test('a driver who is found after all leaves no failed search beside them', async () => {
  const matched = { request: { id: 'r1', status: 'MATCHED' }, group: { id: 'g1' } };
  const answers: Record<string, unknown> = {
    'GET requests/r1': matched,
    'POST groups/g1/dispatch-offer': new Error('No driver yet'),
  };
  const { result } = await follow(answers);
  await waitFor(() => expect(result.current.error).toBe('No driver yet'));
  await act(async () => result.current.findDriver());
  answers['GET requests/r1'] = { ...matched, journey: { journey_status: 'READY' } };
  await act(async () => result.current.refresh());
  await waitFor(() => expect(result.current.data?.journey).toBeTruthy());
  expect(result.current.error).toBe('');
});

test('who drives a shared ride is known on every page', async () => {
  const driver = { name: 'Sipho', vehicle: { registration_number: 'CA 123-456' } };
  await follow({
    'GET requests/r1': {
      request: { id: 'r1', status: 'MATCHED' },
      journey: { journey_status: 'READY' },
      driver,
    },
  });
  const { result } = await renderHook(() => useDriverOf('r1'));
  await waitFor(() => expect(result.current).toMatchObject(driver));
  // The rider has got out: the next driver whom the phone remembers may be that of another ride.
  const left = { members: [{ rider_user_id: 'u1', member_status: 'DROPPED_OFF' }] };
  await follow({
    'GET requests/r1': {
      request: { id: 'r1', status: 'MATCHED' },
      journey: left,
      driver: { ...driver, name: 'Thabo' },
    },
  });
  expect(result.current).toMatchObject(driver);
});

test('a group asks for its driver once', async () => {
  const { calls, result } = await follow({
    'GET requests/r1': { request: { id: 'r1', status: 'MATCHED' }, group: { id: 'g1' } },
    'POST groups/g1/dispatch-offer': {},
  });
  await waitFor(() => expect(calls).toContain('POST groups/g1/dispatch-offer'));
  await act(async () => result.current.refresh());
  expect(calls.filter((call) => call.startsWith('POST'))).toHaveLength(1);
});

test.each<[string, object, string, RegExp]>([
  ['with a driver', { journey: {} }, 'DRIVER_EN_ROUTE', /under way/],
  [
    'that goes on without the rider',
    { journey: { members: [{ rider_user_id: 'u1', member_status: 'DROPPED_OFF' }] } },
    'over',
    /^You have arrived/,
  ],
  ['that is over', { journey: { journey_status: 'COMPLETED' } }, 'over', /^You have arrived/],
  ['without company', { request: { id: 'r1', status: 'EXPIRED' } }, 'over', /nobody who goes your way/],
  [
    'without a driver',
    { request: { id: 'r1', status: 'EXPIRED' }, group: { id: 'g1' } },
    'over',
    /^No driver could take/,
  ],
])('the home learns how a shared ride %s stands', async (_, ride, stage, line) => {
  const { host } = await follow({
    'GET requests/r1': { request: { id: 'r1', status: 'MATCHED' }, ...ride },
  });
  await waitFor(() =>
    expect(host.onStanding).toHaveBeenLastCalledWith({ stage, line: expect.stringMatching(line) }),
  );
});
