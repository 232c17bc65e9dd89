import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import type { Job } from '../../core/records/trip';
import { useRidePin } from './useRidePin';

const here: Job = { id: 'j1', stops: [], job_status: 'DRIVER_ARRIVED', driver_user_id: 'd1' };
const answer = () => ({
  start_pin: '0427',
  pin_digits: 4,
  pin_expires_at: new Date(Date.now() + 60_000).toISOString(),
});

const listeners: ((state: AppStateStatus) => void)[] = [];
beforeEach(() => {
  AppState.currentState = 'active';
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener as (state: AppStateStatus) => void);
    return { remove: () => undefined };
  });
});

/** The app goes to the background and comes back. */
const leave = () =>
  act(async () => {
    for (const state of ['background', 'active'] as const) for (const hear of listeners) hear(state);
  });

async function atTheDoor(reply: () => object | Promise<object> = answer) {
  const { api, answers, calls } = fakeBackend({ 'POST /v1/jobs/j1/start-pin': reply });
  const props = {
    api,
    job: here,
    active: true,
    stale: false,
    confirmed: true,
    refresh: async () => ({ job: props.job, stops: [] }),
    onShown: () => undefined,
  };
  const pin = await renderHook((given: typeof props) => useRidePin(given), { initialProps: props });
  const change = async (changes: Partial<typeof props>) => {
    Object.assign(props, changes);
    await pin.rerender({ ...props });
  };
  const generate = () => act(async () => pin.result.current.generate().catch((error) => error.message));
  return { api, answers, calls, change, generate, now: () => pin.result.current };
}

test('a PIN shows until the app is left, the driver changes or it was used', async () => {
  const verified = { ...here, start_pin_verified_at: '2026-07-01T10:00:00Z' };
  const { change, generate, now } = await atTheDoor();
  for (const end of [
    leave,
    () => change({ job: { ...here, driver_user_id: 'd2' } }),
    () => change({ job: verified }),
    () => change({ active: false }),
  ]) {
    await change({ job: here, active: true });
    await generate();
    expect(now().value).toBe('0427');
    await end();
    expect(now().value).toBe('');
    await change({ job: here, active: true });
    expect(now().value).toBe('');
  }
});

test('a line that breaks takes no PIN away, and one that breaks just before it shows only delays it', async () => {
  const { change, generate, now } = await atTheDoor();
  const trip = { job: here, stops: [] };
  const refresh = jest.fn(async () => trip).mockResolvedValueOnce(undefined as never);
  await change({ refresh });
  await generate();
  expect(refresh).toHaveBeenCalledTimes(2);
  await change({ stale: true });
  expect(now().value).toBe('0427');
});

test.each<[string, (door: Awaited<ReturnType<typeof atTheDoor>>) => unknown]>([
  ['the app was left', leave],
  ['another driver took over', ({ change }) => change({ job: { ...here, driver_user_id: 'd2' } })],
  ['somebody else signed in', ({ api }) => api.clear()],
])('a PIN that comes after %s is never shown', async (_, meanwhile) => {
  let send: (reply: object) => void = () => undefined;
  const door = await atTheDoor(() => new Promise((resolve) => (send = resolve)));
  await act(
    async () =>
      void door
        .now()
        .generate()
        .catch(() => undefined),
  );
  await meanwhile(door);
  await act(async () => send(answer()));
  expect(door.now().value).toBe('');
  await door.change({ job: here });
  expect(door.now().value).toBe('');
});

test('after an answer that was lost, the next PIN has to wait for the pickup to be checked', async () => {
  const { answers, calls, generate, now } = await atTheDoor(() => ({ ...answer(), pin_digits: 5 }));
  await generate();
  expect(now()).toMatchObject({ value: '', uncertain: true, notice: expect.stringMatching(/not confirmed/) });
  answers['POST /v1/jobs/j1/start-pin'] = answer;
  expect(await generate()).toMatch(/^Confirm the driver/);
  expect(calls).toHaveLength(1);
  await act(() => now().reconcile());
  expect(now()).toMatchObject({ value: '', uncertain: false });
  await generate();
  expect(now().value).toBe('0427');
});

test('nobody gets a PIN before the details are checked', async () => {
  const { change, calls, generate } = await atTheDoor();
  for (const missing of [{ confirmed: false }, { confirmed: true, stale: true }]) {
    await change(missing);
    expect(await generate()).toMatch(/^Confirm the driver/);
  }
  expect(calls).toEqual([]);
});
