import { act, render } from '@testing-library/react-native';
import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import { fakeBackend } from '../core/fakeBackend';
import { tripUnderWay } from './riderShell/riderRides';
import { atStart, type Change, changed, routeOf } from './rootState';
import { SetupWatch } from './SetupWatch';
import type { Root } from './useRoot';
import { createRoleCheck } from './verifyRole';

const active = 'GET /v1/rider/jobs';
const setup = 'POST /v1/rider/onboarding/status';
const unfinished = {
  ...{ ok: true, contract: 'VURO_PROFILE_SETUP_1', ready: true, completed: false },
  photo: { status: 'MISSING' },
  device: {
    ...{ current_device_bound: false, registered: false },
    ...{ recovery_required: false, recovery_status: null },
  },
};
const trips = (...jobs: object[]) => ({ jobs, next_offset: null });

type Props = { api: ApiClient; onRoute: (route: string) => void };
/** As much of the app as decides which page shows. */
function Host({ api, onRoute }: Props) {
  const [state, setState] = useState(() => ({ ...atStart('rider'), session: api.session, ready: true }));
  const [verifyRole] = useState(() =>
    createRoleCheck('rider', api, (change: Change) => setState((now) => changed(now, change))),
  );
  useEffect(() => void verifyRole(), [verifyRole]);
  useEffect(() => onRoute(routeOf('rider', state)));
  return state.profileSetup && <SetupWatch root={{ api, state, verifyRole } as unknown as Root} />;
}

test('a ride that begins takes its rider from the profile set-up, and its end brings them back', async () => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  const { api, calls, answers } = fakeBackend({
    'GET /v1/me': { ok: true, user: { id: 'u1' }, roles: ['RIDER'] },
    [active]: trips({ id: 'j1', job_status: 'SEARCHING', booking_mode: 'SCHEDULED' }),
    [setup]: unfinished,
  });
  const onRoute = jest.fn();
  const route = () => onRoute.mock.lastCall?.[0];
  /** Gives how often the whole account was checked meanwhile. */
  const minute = async () => {
    const before = calls.length;
    for (let second = 0; second < 60; second++) await act(() => jest.advanceTimersByTimeAsync(1000));
    return calls.slice(before).filter((call) => call === setup).length;
  };
  await render(<Host api={api} onRoute={onRoute} />);
  await minute();
  expect(route()).toBe('riderSetup');
  expect(await minute()).toBe(0);

  answers[active] = trips({ id: 'j1', job_status: 'DRIVER_ASSIGNED' });
  await minute();
  expect(route()).toBe('shell');
  expect(await minute()).toBe(0);

  // A line that fails at the end keeps nobody from being asked again.
  answers[active] = 503;
  await act(async () => tripUnderWay.set(false));
  await minute();
  expect(route()).toBe('shell');
  answers[active] = trips();
  await minute();
  expect(route()).toBe('riderSetup');
  jest.useRealTimers();
});
