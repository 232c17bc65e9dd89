import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError } from '../../core/apiError';
import { useRecord } from './useRecord';

let move: (state: string) => void;
beforeEach(() => {
  const listeners: ((state: string) => void)[] = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener as (state: string) => void);
    return { remove: () => undefined } as never;
  });
  move = (state) => {
    AppState.currentState = state as never;
    for (const listener of listeners) listener(state);
  };
  AppState.currentState = 'active';
});

test('a record shows while its reader looks at it, and never under another one’s name', async () => {
  const answers: ((record: string) => void)[] = [];
  const load = () => new Promise<string>((resolve) => answers.push(resolve));
  const drawn: string[] = [];
  const draw = (key: string) => {
    const record = useRecord(key, load);
    drawn.push(`${key}: ${record.data}`);
    return record;
  };
  const { result, rerender } = await renderHook(draw, { initialProps: 'one' });
  const shown = () => [result.current.data, result.current.state];
  expect(shown()).toEqual([null, 'loading']);
  await act(async () => answers[0]?.('first'));
  expect(shown()).toEqual(['first', 'ready']);

  await rerender('two');
  expect(shown()).toEqual([null, 'loading']);
  expect(drawn).not.toContain('two: first');
  await act(async () => move('background'));
  await act(async () => answers[1]?.('second'));
  expect(shown()).toEqual([null, 'loading']);
  await act(async () => move('active'));
  await act(async () => answers[2]?.('second'));
  expect(shown()).toEqual(['second', 'ready']);
});

test.each([
  [new ApiError('NOT_FOUND', 404), 'unavailable'],
  [new Error('lost'), 'error'],
])('%s is told as "%s"', async (error, state) => {
  const { result } = await renderHook(() => useRecord('one', () => Promise.reject(error)));
  expect(result.current).toMatchObject({ data: null, state });
});
