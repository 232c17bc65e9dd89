import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { type RouteChanges, readRouteChanges } from '../../trip/routeChange';
import { ago, ride } from '../../trip/sampleRide';
import { RiderRouteChange } from './RiderRouteChange';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({}));

const zoo = { lat: -26.16, lng: 28.03, address: 'Zoo Lake' };
const preview = {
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
const asked = { ...preview, requested_by_user_id: 'driver', requester_confirmed_at: ago(1) };

function Page({ api }: { api: ApiClient }) {
  const [feed, setFeed] = useState<RouteChanges>({ ok: true, job_id: ride.id, route_changes: [] });
  return (
    <RiderRouteChange
      api={api}
      job={{ ...ride, job_status: 'IN_PROGRESS' }}
      stops={[]}
      mode="stops"
      draft={{ point: zoo, text: zoo.address }}
      onDraft={() => undefined}
      feed={feed}
      fresh
      action={useAction()}
      onRefresh={async () => {
        const now = await readRouteChanges(api, ride.id).catch(() => undefined);
        if (now) setFeed(now);
        return now;
      }}
    />
  );
}

/** A rider on the way, and a service whose requests `on` holds. */
async function open(on: { requests: object[]; post: () => object }) {
  AppState.currentState = 'active';
  const request = async (_: string, method = 'GET') =>
    method === 'GET' ? { ok: true, job_id: ride.id, route_changes: on.requests } : on.post();
  await render(<Page api={{ session: { user: { id: 'rider' } }, request } as never} />);
}
const press = async (name: string) => fireEvent.press(await screen.findByRole('button', { name }));

test.failing.each([
  ['Reject route request', /^Request withdrawn or rejected/],
  ['Accept route and new fare', /^Confirmation recorded/],
])('what came of “%s” doesn’t stand beneath the driver’s next request', async (answer, words) => {
  const on = { requests: [asked], post: () => ({}) };
  await open(on);
  await press('Refresh route requests');
  on.requests = [];
  await press(answer);
  await screen.findByText(words);
  on.requests = [{ ...asked, id: 'c2', quoted_total_after_cents: 30_000 }];
  await press('Refresh route requests');
  await screen.findByText('R300.00');
  expect(screen.queryByText(words)).toBeNull();
});

test.failing('a request that was sent, with the answer lost, is not to be reviewed before it is sent', async () => {
  const on = { requests: [] as object[], post: (): object => ({}) };
  on.post = () => {
    on.requests = [preview];
    return {};
  };
  await open(on);
  await press('Review route and fare');
  await screen.findByText(/^Review this saved preview/);
  on.post = () => {
    on.requests = [{ ...preview, requester_confirmed_at: ago(0) }];
    throw new ApiError('CONNECTION_INTERRUPTED', 0, true);
  };
  await press('Agree to fare and send request');
  await screen.findByText('Waiting for your driver');
  expect(screen.queryByText(/^Review this saved preview/)).toBeNull();
});
