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
async function write() {
  AppState.currentState = 'active';
  const about = { id: 's1', topic: 'SAFETY_CONCERN', status: 'OPEN' };
  const cases: object[] = [];
  const messages: object[] = [{ id: 'm1', author_role: 'DRIVER', body: words }];
  const line = { arrive: () => {}, fail: () => {} };
  const { api } = fakeBackend({
    'GET /v1/driver/safety/panic': { incident: null },
    'GET /v1/me/trusted-contacts': { contacts: [] },
    'GET /v1/driver/support/cases': () => ({ cases }),
    'GET /v1/driver/support/cases/s1': { case: about, messages },
    'POST /v1/driver/support/cases': () =>
      new Promise((resolve, reject) => {
        line.fail = () => reject(new Error('no line'));
        line.arrive = () => {
          cases.push(about);
          resolve({ case: about });
        };
      }),
  });
  const page = (visible: boolean) => (
    <DriverEmergencyScreen api={api} visible={visible} onClose={jest.fn()} onAddContact={jest.fn()} />
  );
  await render(page(true), { wrapper: LayerHost });
  await press('Contact Vuro Safety Support');
  await fireEvent.changeText(field(), words);
  await press('Send message');
  return { line, messages, show: (visible: boolean) => screen.rerender(page(visible)) };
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
