import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';
import { reportDriverNetwork } from '../core/connection';
import { LayerHost } from '../ui/layers/LayerHost';
import { RiderOfflineScreen } from './offlineScreens';

const title = 'No internet connection';

async function offline(answer: () => Promise<object>, active = true) {
  reportDriverNetwork(false);
  const request = jest.fn(answer);
  const onRecovered = jest.fn();
  const api = { request } as unknown as ApiClient;
  await render(
    <LayerHost>
      <RiderOfflineScreen api={api} active={active} onRecovered={onRecovered} />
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

test('nothing shows while the app has no use for it', async () => {
  await offline(async () => ({}), false);
  expect(screen.queryByText(title)).toBeNull();
});
