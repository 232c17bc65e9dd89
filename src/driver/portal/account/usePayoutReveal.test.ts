import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { usePayoutReveal } from './usePayoutReveal';

const call = 'POST /v1/driver/portal/payout/reveal';
let listeners: Set<(state: AppStateStatus) => void>;

beforeEach(() => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  listeners = new Set();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) } as never;
  });
});
const leaveApp = () => {
  for (const state of ['active', 'inactive'] as const) for (const hear of listeners) hear(state);
};

async function ask(answer: object | number | (() => Promise<object>)) {
  const { api, calls } = fakeBackend({ [call]: answer });
  const { result } = await renderHook(() => usePayoutReveal(api));
  await act(async () => result.current.onOpen());
  await act(async () => result.current.onPassword('secret'));
  await act(async () => result.current.reveal());
  return { result, calls };
}
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test('the whole number shows for half a minute', async () => {
  const { result } = await ask({ account_number: '1234567890' });
  expect(result.current).toMatchObject({ number: '1234567890', password: '', open: false });
  await pass(29_000);
  expect(result.current.number).toBe('1234567890');
  await pass(1000);
  expect(result.current.number).toBeNull();
});

test('leaving the app hides the number and forgets the password', async () => {
  const { result } = await ask({ account_number: '1234567890' });
  await act(async () => leaveApp());
  expect(result.current.number).toBeNull();
  await act(async () => result.current.onPassword('secret'));
  await act(async () => leaveApp());
  expect(result.current).toMatchObject({ password: '', open: false });
});

test.each([
  ['the app was left', () => leaveApp()],
  ['it was hidden', (hide: () => void) => hide()],
])('a number that arrives after %s never shows', async (_, leave) => {
  let arrive = (_: object) => {};
  const { result } = await ask(() => new Promise((done) => (arrive = done)));
  await act(async () => leave(result.current.hide));
  await act(async () => arrive({ account_number: '1234567890' }));
  await pass(0);
  expect(result.current).toMatchObject({ number: null, checking: false, open: false });
});

test.each([403, { account_number: '1234' }, { account_number: '12345 67890' }])(
  'after the answer %j the password is typed anew',
  async (answer) => {
    const { result, calls } = await ask(answer);
    expect(result.current).toMatchObject({ number: null, password: '', open: true });
    expect(result.current.error).not.toBe('');
    await act(async () => result.current.reveal());
    expect(calls).toHaveLength(1);
  },
);
