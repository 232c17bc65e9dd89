import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import { ApiError, lostAnswer } from '../core/apiError';
import { requestScreenRefresh } from '../core/screenRefresh';
import { useAction } from '../core/useAction';
import { currentFix } from '../maps/location';
import { LayerHost } from '../ui/layers/LayerHost';
import { StopRequestCard } from './StopRequestCard';
import { StopReviewPage } from './StopReviewPage';
import { ago, ride, tracking } from './sampleRide';
import { useStopRequest } from './useStopRequest';

jest.mock('../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../maps/location', () => ({ currentFix: jest.fn() }));

const change = (id: string, more: object = {}) => ({
  id,
  job_id: ride.id,
  route_change_status: 'PENDING',
  change_kind: 'ADD_STOP',
  proposed_stops: [{ lat: -26.2, lng: 28, address: `Stop of ${id}` }],
  quoted_total_before_cents: 18_450,
  quoted_total_after_cents: 15_950,
  transport_fare_delta_cents: -2500,
  expires_at: ago(-60),
  requested_by_user_id: 'rider',
  requester_confirmed_at: ago(1),
  ...more,
});

function Card({ api }: { api: ApiClient }) {
  const action = useAction();
  const request = useStopRequest({
    api,
    job: { ...ride, job_status: 'IN_PROGRESS' },
    role: 'driver',
    stops: [],
    action,
    onChanged: async () => undefined,
  });
  return (
    <>
      <StopRequestCard request={request} />
      <StopReviewPage request={request} tracking={tracking} error={action.error} onSafety={() => undefined} />
    </>
  );
}

/** A driver's card on a running ride, and a backend that tells these changes. */
async function open(tell: () => object[], answer: () => unknown = () => ({})) {
  AppState.currentState = 'active';
  jest.mocked(currentFix).mockResolvedValue({} as never);
  const sent: string[] = [];
  const api = {
    session: { user: { id: 'driver' } },
    async request(path: string, method = 'GET', body?: object) {
      if (method === 'GET') return { ok: true, job_id: ride.id, route_changes: tell() };
      sent.push(`${path.split('/').at(-1)} ${JSON.stringify(body)}`);
      return answer();
    },
  } as never;
  await render(
    <LayerHost>
      <Card api={api} />
    </LayerHost>,
  );
  return sent;
}
const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));

test('a driver sees the new fare before agreeing, and the page is for this one request', async () => {
  let changes = [change('old', { expires_at: ago(1) }), change('first')];
  const sent = await open(
    () => changes,
    () => {
      changes = [change('second')];
      return {};
    },
  );
  await screen.findByText('Fare change: −R25.00');
  await press('Review stop request');
  await screen.findByText('R159.50');
  await press('Confirm Stop');
  expect(sent).toEqual(['location {}', 'resolve {"accept":true}']);
  await screen.findByText('1. Stop of second');
  expect(screen.queryByLabelText('Confirm Stop')).toBeNull();
});

test('nobody agrees to a fare without a position; a refusal needs none', async () => {
  const sent = await open(() => [change('first')]);
  jest.mocked(currentFix).mockRejectedValue(new Error('Allow location access'));
  await press('Review stop request');
  await press('Confirm Stop');
  await screen.findByText('Allow location access');
  expect(sent).toEqual([]);
  await press('Decline Stop');
  expect(sent).toEqual(['resolve {"accept":false}']);
});

test('a stop is asked for once, also when the answer got lost', async () => {
  AppState.currentState = 'active';
  const zoo = { lat: -26.16, lng: 28.03, address: 'Zoo Lake' };
  let changes: object[] = [];
  const bodies: unknown[] = [];
  const api = {
    session: { user: { id: 'rider' } },
    async request(_: string, method = 'GET', body?: object) {
      if (method === 'GET') return { ok: true, job_id: ride.id, route_changes: changes };
      bodies.push(body);
      changes = [change('own')];
      throw lostAnswer();
    },
  };
  const { result } = await renderHook(() =>
    useStopRequest({
      api: api as never,
      job: ride,
      role: 'rider',
      stops: [],
      action: useAction(),
      onChanged: async () => undefined,
    }),
  );
  await act(async () => {
    result.current.onAdd();
    result.current.onPlace(zoo);
  });
  await act(async () => result.current.onPreview());
  await waitFor(() => expect(result.current.change?.id).toBe('own'));
  expect(bodies).toEqual([{ add_stop: zoo }]);
  // The form, which comes back after the request, doesn't hold the same stop again.
  expect(result.current).toMatchObject({ adding: false, place: null });
});

test('who asked for a stop waits, and has nothing to agree to', async () => {
  await open(() => [change('own', { requested_by_user_id: 'driver' })]);
  await screen.findByText('Waiting for your rider');
  expect(screen.queryByLabelText('Review stop request')).toBeNull();
  expect(screen.getByLabelText('Withdraw stop request')).toBeEnabled();
});

test('a new destination is named to the driver, and nothing is answered on the strength of old news', async () => {
  const changes = [
    change('first', { change_kind: 'OTHER', proposed_stops: [], new_dropoff_address: 'Melville Koppies' }),
  ];
  let tell = () => changes;
  await open(() => tell());
  await screen.findByText('Destination: Melville Koppies');
  tell = () => {
    throw new ApiError('CONNECTION_INTERRUPTED');
  };
  await act(async () => requestScreenRefresh());
  expect(screen.getByLabelText('Review route request')).toBeDisabled();
});

const sent = { requested_by_user_id: 'driver' };
test.each([
  ['ACCEPTED', sent, 'The stop is agreed. The new fare is R159.50.'],
  ['DECLINED', sent, 'Your rider declined the stop. Route and fare stay as they were.'],
  ['DECLINED', {}, 'Your rider withdrew the request for a stop. Route and fare stay as they were.'],
])(
  'a request that ended as %s tells so, until the next one comes',
  async (route_change_status, of, words) => {
    let changes = [change('first', of)];
    await open(() => changes);
    await screen.findByText('1. Stop of first');
    changes = [change('first', { ...of, route_change_status })];
    await act(async () => requestScreenRefresh());
    await screen.findByText(words);
    changes.push(change('second'));
    await act(async () => requestScreenRefresh());
    await screen.findByText('1. Stop of second');
    expect(screen.queryByText(words)).toBeNull();
  },
);
