import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';
import { reportDriverNetwork } from '../core/connection';
import { Press } from '../ui/base/Press';
import { LayerHost } from '../ui/layers/LayerHost';
import { HelpContext } from '../ui/page/PageBoundary';
import { RiderOfflineScreen } from './offlineScreens';

const title = 'No internet connection';

async function offline(answer: () => Promise<object>, active = true) {
  reportDriverNetwork('offline');
  const request = jest.fn(answer);
  const onRecovered = jest.fn();
  const api = { request } as unknown as ApiClient;
  await render(
    <LayerHost>
      <RiderOfflineScreen api={api} active={active} ride={null} onRecovered={onRecovered} />
    </LayerHost>,
  );
  return { request, onRecovered };
}

test.each([
  ['an answer', false, 1, async () => ({})],
  ['a refusal', false, 0, () => Promise.reject(new ApiError('REQUEST_FAILED', 500))],
  ['no session', false, 0, () => Promise.reject(new ApiError('SIGN_IN_REQUIRED', 401))],
  ['no answer', true, 0, () => Promise.reject(new ApiError('CONNECTION_INTERRUPTED'))],
])('after %s the cover stays: %s', async (_, stays, recovered, answer) => {
  const { onRecovered } = await offline(answer);
  await fireEvent.press(screen.getByText('Try again'));
  expect(screen.queryByText(title) !== null).toBe(stays);
  expect(onRecovered).toHaveBeenCalledTimes(recovered);
  if (stays) expect(screen.getByText('Try again')).toBeEnabled();
});

test('while one check runs there is no second', async () => {
  const { request } = await offline(() => new Promise(() => {}));
  await fireEvent.press(screen.getByText('Try again'));
  await fireEvent.press(screen.getByText('Connecting…'));
  expect(request.mock.calls).toEqual([['/health']]);
});

test('on a ride, what lies beneath can still be pressed, and help stands beside the warning', async () => {
  reportDriverNetwork('offline');
  const [call, help] = [jest.fn(), jest.fn()];
  await render(
    <HelpContext value={<Press label="SOS" onPress={help} />}>
      <LayerHost>
        <Press label="Call driver" onPress={call} />
        <RiderOfflineScreen ride="j1" active api={{} as ApiClient} />
      </LayerHost>
    </HelpContext>,
  );
  screen.getByText(title);
  await fireEvent.press(screen.getByRole('button', { name: 'Call driver' }));
  await fireEvent.press(screen.getByRole('button', { name: 'SOS' }));
  expect([call, help].map((press) => press.mock.calls.length)).toEqual([1, 1]);
});

test('nothing shows while the app has no use for it', async () => {
  await offline(async () => ({}), false);
  expect(screen.queryByText(title)).toBeNull();
});
