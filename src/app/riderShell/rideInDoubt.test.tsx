import { render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ride } from '../../trip/sampleRide';
import { writePending } from './pendingBooking';
import { RiderScreen } from './RiderScreen';

const mockBar = jest.fn((_: object) => null);
jest.mock('../../ui/onDemand', () => ({
  onDemand: () => (props: object) => ('ride' in props ? mockBar(props) : null),
  Awaited: ({ children }: { children: object }) => children,
}));

const answers: Record<string, object> = {
  '/v1/rider/jobs?scope=active&limit=50': {
    jobs: [{ ...ride, job_status: 'DRIVER_ARRIVED', rider_user_id: 'u1' }],
    next_offset: null,
  },
  '/v1/rider/jobs?scope=recent&limit=25': { jobs: [], next_offset: null },
};
const api = {
  epoch: 1,
  session: { user: { id: 'u1' } },
  request: async (path: string) => answers[path] ?? { ok: true },
} as unknown as ApiClient;
const [nothing, none] = [jest.fn(), { open: false, profile: null }];
const menu = { ...none, onClose: nothing, onAccount: nothing, onLogOut: nothing };

test('a ride that runs stays in reach while its request is in doubt', async () => {
  AppState.currentState = 'active';
  await writePending('u1', { userId: 'u1', body: { quote_id: 'q1' } });
  await render(
    <RiderScreen {...{ api, menu }} tab="home" onTab={nothing} onSignOut={nothing} onAccount={nothing} />,
  );
  expect(await screen.findByText('Check your saved request')).toBeOnTheScreen();
  await waitFor(() => expect(mockBar).toHaveBeenCalledWith(expect.objectContaining({ ride: ride.id })));
});
