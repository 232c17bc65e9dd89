import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { RiderTab } from './shellState';
import { useRiderShell } from './useRiderShell';

const answers: Record<string, object> = {
  '/v1/rider/jobs': { jobs: [], next_offset: null },
  '/v1/rider/booking-availability': { ok: true, can_plan: true },
  '/v1/courier/booker-balance': { ok: true, booking_blocked: false },
  '/v1/jobs': { ok: true, job: { id: 'j1' } },
};

test('a trip that is looked up leads back to its list, and the plan behind it stays', async () => {
  AppState.currentState = 'active';
  const api = {
    epoch: 1,
    session: { user: { id: 'u1' } },
    request: async (path: string) => answers[path.split('?')[0] ?? ''],
  } as unknown as ApiClient;
  let tab: RiderTab = 'home';
  const onTab = (next: RiderTab) => {
    tab = next;
  };
  const { result, rerender } = await renderHook(() => useRiderShell({ api, tab, onTab, restricted: false }));
  const planner = () => [result.current.plannerShown, result.current.plannerAlive];
  await waitFor(() => expect(planner()).toEqual([true, true]));

  await act(() => result.current.requests.submit({ quote_id: 'q1' }));
  expect(result.current.shell.trip?.id).toBe('j1');
  expect(planner()).toEqual([false, false]);
  await act(async () => result.current.closeTrip());
  expect(planner()).toEqual([true, true]);

  tab = 'history';
  await rerender(undefined);
  await act(async () => result.current.openTrip('j0'));
  expect(tab).toBe('home');
  expect(planner()).toEqual([false, true]);
  await act(async () => result.current.closeTrip());
  expect(tab).toBe('history');
});
