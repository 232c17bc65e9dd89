import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import type { CourierPin, PinKind } from './courierPins';
import { useShownPin } from './useShownPin';

const listeners: ((state: AppStateStatus) => void)[] = [];
beforeEach(() => {
  AppState.currentState = 'active';
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener as (state: AppStateStatus) => void);
    return { remove: () => undefined };
  });
});
const turn = (state: AppStateStatus) =>
  act(async () => {
    AppState.currentState = state;
    for (const hear of listeners) hear(state);
  });
const parcel = { id: 'a parcel', driver_user_id: 'its driver' };
const pin = (): CourierPin => ({ value: '730118', expiresAt: Date.now() + 60_000 });

test('a PIN goes with the app, with its purpose and with its time', async () => {
  jest.useFakeTimers();
  const hook = await renderHook((kind: PinKind) => useShownPin(parcel, kind), { initialProps: 'delivery' });
  const ends = [
    () => turn('background'),
    () => turn('inactive'),
    () => hook.rerender('return'),
    () => act(async () => jest.advanceTimersByTime(60_000)),
  ];
  for (const end of ends) {
    await turn('active');
    await hook.rerender('delivery');
    await act(() => hook.result.current.show(async () => pin()));
    expect(hook.result.current.value).toBe('730118');
    expect(hook.result.current.expired).toBe(false);
    await end();
    expect(hook.result.current.value).toBe('');
  }
  // The person at the door knows the old PIN and has to be told the new one. The parcel's other page says so, too.
  expect(hook.result.current.expired).toBe(true);
  const other = await renderHook(() => useShownPin(parcel, 'delivery', false));
  expect(other.result.current.expired).toBe(true);
  jest.useRealTimers();
});

test.each<[string, (rerender: (kind: PinKind) => Promise<unknown>) => Promise<unknown>]>([
  ['while the app is away', () => turn('background')],
  [
    'after the app was away',
    async () => {
      await turn('background');
      await turn('active');
    },
  ],
  ['once the parcel has changed hands', (rerender) => rerender('return')],
])('a PIN that comes %s is not shown', async (_, meanwhile) => {
  const hook = await renderHook((kind: PinKind) => useShownPin(parcel, kind), { initialProps: 'delivery' });
  let answer = (_pin: CourierPin) => {};
  let shown: Promise<void> | undefined;
  await act(async () => {
    shown = hook.result.current.show(() => new Promise((resolve) => (answer = resolve)));
  });
  await meanwhile(hook.rerender);
  await act(async () => {
    answer(pin());
    await shown;
  });
  expect(hook.result.current.value).toBe('');
  await turn('active');
  expect(hook.result.current.value).toBe('');
});
