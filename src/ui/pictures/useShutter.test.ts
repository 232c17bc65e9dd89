import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { useShutter } from './useShutter';

test('after the app was left, the camera is a new one that has to say that it is ready', async () => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  const listen = jest.spyOn(AppState, 'addEventListener');
  const onFail = jest.fn();
  const { result } = await renderHook(() =>
    useShutter({ take: async () => null, onTaken: () => undefined, onFail }),
  );
  const move = (state: AppStateStatus) =>
    act(async () => {
      for (const [, listener] of listen.mock.calls) listener(state);
    });
  await act(async () => result.current.onReady());
  await move('background');
  expect(result.current).toMatchObject({ live: false, ready: false });
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  await move('active');
  expect(result.current).toMatchObject({ live: true, ready: false });
  expect(onFail).not.toHaveBeenCalled();
});
