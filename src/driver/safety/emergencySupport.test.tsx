import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { outcomes } from '../../core/outcomes';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverEmergencyScreen } from './DriverEmergencyScreen';

const words = 'He follows me';
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const field = () => screen.getByLabelText('Your support message');

/** A driver has written to the safety team, on a line that lets nothing through until the test says what came of it. */
async function write(driver = expect.getState().currentTestName) {
  AppState.currentState = 'active';
  const about = { id: 's1', topic: 'SAFETY_CONCERN', status: 'OPEN' };
  const cases: object[] = [];
  const messages: object[] = [{ id: 'm1', author_role: 'DRIVER', body: words }];
  const line = { arrive: () => {}, fail: () => {} };
  const sent: unknown[] = [];
  const answers = {
    'GET /v1/driver/safety/panic': { incident: null },
    'GET /v1/me/trusted-contacts': { contacts: [] },
    'GET /v1/driver/support/cases': () => ({ cases }),
    'GET /v1/driver/support/cases/s1': { case: about, messages },
    'POST /v1/driver/support/cases': (body: unknown) =>
      new Promise<object>((resolve, reject) => {
        sent.push(body);
        line.fail = () => reject(new Error('no line'));
        line.arrive = () => {
          cases.push(about);
          resolve({ case: about });
        };
      }),
  };
  const { api } = fakeBackend(answers, driver);
  const page = (visible: boolean, signedOut = false, by = api) => (
    <DriverEmergencyScreen
      {...{ api: by, visible, signedOut }}
      onClose={jest.fn()}
      onAddContact={jest.fn()}
    />
  );
  await render(page(true), { wrapper: LayerHost });
  await press('Contact Vuro Safety Support');
  await fireEvent.changeText(field(), words);
  await press('Send message');
  return {
    ...{ line, messages, sent },
    show: (visible: boolean) => screen.rerender(page(visible)),
    async signOut() {
      await api.clear();
      await screen.rerender(page(true, true));
    },
    async signIn() {
      api.session = fakeBackend({}, driver).api.session;
      await screen.rerender(page(true));
    },
    comeBack: (who = driver) =>
      render(page(false, false, fakeBackend(answers, who).api), { wrapper: LayerHost }),
  };
}

test('a message that did not arrive is still there for a driver who closed the page meanwhile', async () => {
  const { line, show } = await write();
  await show(false);
  await act(async () => line.fail());
  expect(outcomes.get()).toMatchObject([{ page: 'Contact Vuro Safety Support', failed: true }]);
  await show(true);
  expect(outcomes.get()).toEqual([]);
  await press('Contact Vuro Safety Support');
  expect(field().props.value).toBe(words);
});

test('who closes the page just as the message fails reads so after the ride, unless it arrives meanwhile', async () => {
  jest.useFakeTimers();
  const { line, show } = await write();
  await act(async () => line.fail());
  expect(outcomes.get()).toEqual([]);
  await show(false);
  expect(outcomes.get()).toMatchObject([
    {
      page: 'Contact Vuro Safety Support',
      failed: true,
      text: expect.stringMatching('goes on trying by itself'),
    },
  ]);
  await act(() => jest.advanceTimersByTimeAsync(5000));
  await act(async () => line.arrive());
  expect(outcomes.get()).toEqual([]);
  jest.useRealTimers();
});

test('a message that arrives while the driver looks at the other ways to help can be seen', async () => {
  const { line } = await write();
  await press('Back');
  await press('Contact Vuro Safety Support');
  await act(async () => line.arrive());
  expect(screen.getByText(new RegExp(`${words}|^Safety concern`))).toBeVisible();
});

test('what the safety team answers comes to a driver who waits for it without a hand free', async () => {
  const { line, messages } = await write();
  await act(async () => line.arrive());
  messages.push({ id: 'm2', author_role: 'SAFETY_AGENT', body: 'We see you' });
  await act(async () => requestScreenRefresh());
  expect(screen.getByText('We see you')).toBeVisible();
});

test('what a driver wrote goes on once they are signed in again, though the page stayed open', async () => {
  jest.useFakeTimers();
  const { sent, signOut, signIn } = await write();
  await signOut();
  await signIn();
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(sent).toEqual([sent[0], sent[0]]);
  expect(screen.getByDisplayValue(words)).toBeVisible();
  jest.useRealTimers();
});

test.each<[string, { ends: 'app' | 'session'; later?: number; who?: string; tries: number; told: string[] }]>(
  [
    ['goes on once they open the app again', { ends: 'app', tries: 2, told: [] }],
    ['goes on once they have signed in again', { ends: 'session', tries: 2, told: [] }],
    ['is never sent by whoever signs in next', { ends: 'session', who: 'u2', tries: 1, told: [] }],
    [
      'is no longer sent much later, and they read so',
      { ends: 'app', later: 900_000, tries: 1, told: [expect.stringMatching('could not be confirmed')] },
    ],
  ],
)('what a driver wrote and hadn’t arrived %s', async (_, { ends, later = 0, who, tries, told }) => {
  jest.useFakeTimers();
  const { line, sent, signOut, comeBack } = await write();
  if (ends === 'session') {
    await signOut();
    expect(screen.queryByDisplayValue(words)).toBeNull();
    screen.getByText(/^You are signed out, so the app can’t send messages/);
  }
  await screen.unmount();
  jest.setSystemTime(Date.now() + later);
  await comeBack(who);
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(sent).toEqual(Array(tries).fill(sent[0]));
  if (tries > 1) await act(async () => line.arrive());
  expect(outcomes.get().map(({ text }) => text)).toEqual(told);
  // What has arrived, or was told, is over.
  await screen.unmount();
  outcomes.set([]);
  await comeBack(who);
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(sent).toHaveLength(tries);
  expect(outcomes.get()).toEqual([]);
  jest.useRealTimers();
});
