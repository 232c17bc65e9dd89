import { act, render, screen, userEvent } from '@testing-library/react-native';
import { fakeStore } from '../../core/fakeStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import { fakeAccess } from './fakeAccess';
import { RiderSharedAccess } from './RiderSharedAccess';
import { sharedList } from './sampleAccess';
import { sharedAccessStore } from './sharedRequest';

beforeEach(() => {
  jest.useFakeTimers({
    now: Date.parse(sharedList.serverTime),
    doNotFake: ['setImmediate', 'queueMicrotask'],
  });
});
afterEach(() => jest.useRealTimers());
const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
const press = async (name: string) => user.press(await screen.findByRole('button', { name }));

test('whoever reviews a request has time to read it', async () => {
  const { port } = fakeAccess();
  await render(
    <RiderSharedAccess
      owner="u1"
      visible
      onClose={jest.fn()}
      port={port}
      store={sharedAccessStore('u1', fakeStore())}
    />,
    { wrapper: LayerHost },
  );
  await press('Request access');
  await user.type(await screen.findByLabelText('Business email address'), 'office@example.com');
  await act(() => jest.advanceTimersByTimeAsync(25_000));
  await press('Review request');
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(await screen.findByRole('button', { name: 'Submit request' })).toBeEnabled();
});
