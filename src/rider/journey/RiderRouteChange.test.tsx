import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { useAction } from '../../core/useAction';
import { ago, ride } from '../../trip/sampleRide';
import { useRouteRequest } from '../../trip/useRouteRequest';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { RiderRouteChange } from './RiderRouteChange';
import type { PlaceDraft, RouteMode } from './usePlaceDrafts';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({}));

const zoo = { lat: -26.16, lng: 28.03, address: 'Zoo Lake' };
const stored = {
  id: 'c1',
  job_id: ride.id,
  route_change_status: 'PENDING',
  change_kind: 'ADD_STOP',
  proposed_stops: [zoo],
  quoted_total_before_cents: ride.quoted_total_cents,
  quoted_total_after_cents: 20_000,
  transport_fare_delta_cents: 1550,
  expires_at: ago(-60),
  requested_by_user_id: 'rider',
};
const job = { ...ride, job_status: 'IN_PROGRESS' as const };

function Page({ api, mode }: { api: ApiClient; mode: RouteMode }) {
  const action = useAction();
  const [draft, setDraft] = useState<PlaceDraft>({ point: zoo, text: zoo.address });
  const onChanged = async () => undefined;
  const request = useRouteRequest({ api, job, role: 'rider', stops: [], action, onChanged });
  return (
    <>
      <RiderRouteChange
        request={request}
        stops={[]}
        mode={mode}
        draft={draft}
        onDraft={(changes) => setDraft({ ...draft, ...changes })}
        onDone={() => undefined}
      />
      <ErrorNotice message={action.error} />
    </>
  );
}

/** A rider who has chosen a stop, and a backend whose answers are given. */
async function open(answers: { tell: () => object[]; post?: () => object }, mode: RouteMode = 'stops') {
  AppState.currentState = 'active';
  const sent: string[] = [];
  const bodies: unknown[] = [];
  const api = {
    session: { user: { id: 'rider' } },
    async request(path: string, method = 'GET', body?: object) {
      if (method === 'GET') return { ok: true, job_id: ride.id, route_changes: answers.tell() };
      sent.push(path.split('/').at(-1) ?? '');
      bodies.push(body);
      return answers.post?.() ?? {};
    },
  };
  await render(<Page api={api as never} mode={mode} />);
  return { sent, bodies };
}
const press = async (name: string) => fireEvent.press(await screen.findByRole('button', { name }));
const lost = () => {
  throw lostAnswer();
};

test('a preview of which nothing was heard is looked for, not made a second time', async () => {
  const answers = {
    tell: (): object[] => [],
    post(): object {
      answers.tell = lost;
      return lost();
    },
  };
  const { sent } = await open(answers);
  await press('Review route and fare');
  await screen.findByText(/The preview result is not confirmed/);
  expect(screen.getByRole('button', { name: 'Review route and fare' })).toBeDisabled();

  // Once the app finds the lost request by itself, nothing says any more that it isn't confirmed.
  answers.tell = () => [stored];
  await act(async () => requestScreenRefresh());
  await screen.findByText('R200.00');
  expect(screen.queryByText(/not confirmed|uncertain/)).toBeNull();
  answers.post = () => ({});
  await press('Agree to fare and send request');
  expect(sent).toEqual(['route-change-preview', 'submit']);
});

test('the driver gets the very place and the very answer that the rider chose', async () => {
  let changes: object[] = [];
  const { bodies } = await open({ tell: () => changes }, 'destination');
  await press('Review route and fare');
  const asked = { ...stored, requested_by_user_id: 'driver', requester_confirmed_at: ago(1) };
  for (const answer of ['Accept route and new fare', 'Reject route request']) {
    changes = [asked];
    await press('Refresh route requests');
    await press(answer);
  }
  expect(bodies).toEqual([
    { dropoff_lat: zoo.lat, dropoff_lng: zoo.lng, dropoff_address: zoo.address },
    { accept: true },
    { accept: false },
  ]);
});

test('a preview that was refused can be made again', async () => {
  const refuse = () => {
    throw new ApiError('DRIVER_LOCATION_STALE', 409);
  };
  await open({ tell: () => [], post: refuse });
  await press('Review route and fare');
  await screen.findByRole('alert');
  expect(screen.queryByText(/not confirmed/)).toBeNull();
  expect(screen.getByRole('button', { name: 'Review route and fare' })).toBeEnabled();
});

test.each([
  ['another fare than the ride has', { quoted_total_before_cents: 1 }],
  ['a stop without an address', { proposed_stops: [zoo, { lat: 1, lng: 1 }] }],
  ['no stop', { proposed_stops: [] }],
])('nobody agrees to a change that tells %s, but it can be withdrawn', async (_, odd) => {
  await open({ tell: () => [{ ...stored, ...odd }] });
  await press('Refresh route requests');
  expect(await screen.findByRole('button', { name: 'Agree to fare and send request' })).toBeDisabled();
  expect(screen.getByRole('button', { name: 'Withdraw route request' })).toBeEnabled();
});

const asked = { ...stored, requested_by_user_id: 'driver', requester_confirmed_at: ago(1) };

test.each([
  ['Reject route request', /^Request withdrawn or rejected/],
  ['Accept route and new fare', /^Confirmation recorded/],
])(
  'what came of “%s” is read before another place is looked for, and makes way for the next request',
  async (answer, words) => {
    let changes: object[] = [asked];
    await open({ tell: () => changes });
    await screen.findByText('R200.00');
    changes = [];
    await press(answer);
    await screen.findByText(words);
    expect(screen.queryByLabelText('Additional stop')).toBeNull();
    changes = [{ ...asked, id: 'c2', quoted_total_after_cents: 30_000 }];
    await act(async () => requestScreenRefresh());
    await screen.findByText('R300.00');
    expect(screen.queryByText(words)).toBeNull();
  },
);

test('a request that was sent, with the answer lost, is not to be reviewed before it is sent', async () => {
  let changes: object[] = [stored];
  await open({
    tell: () => changes,
    post: () => {
      changes = [{ ...stored, requester_confirmed_at: ago(0) }];
      return lost();
    },
  });
  await screen.findByText(/^Review this saved preview/);
  await press('Agree to fare and send request');
  await screen.findByText('Waiting for your driver');
  expect(screen.queryByText(/^Review this saved preview/)).toBeNull();
  expect(screen.queryByText(/connection/)).toBeNull();
});

test('a request that the driver accepted as it was being withdrawn doesn’t read as withdrawn', async () => {
  let changes: object[] = [{ ...stored, requester_confirmed_at: ago(1) }];
  await open({
    tell: () => changes,
    post: () => {
      changes = [{ ...stored, requester_confirmed_at: ago(1), route_change_status: 'ACCEPTED' }];
      return lost();
    },
  });
  await press('Withdraw route request');
  await screen.findByText('The stop is agreed. The new fare is R200.00.');
  expect(screen.queryByText(/^Request withdrawn/)).toBeNull();
});
