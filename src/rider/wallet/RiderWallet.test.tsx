import { act, render, screen, userEvent } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { personalProfileSnapshot } from '../profiles/rideProfile';
import { RiderWallet } from './RiderWallet';
import { unavailableWallet } from './walletSnapshot';

const back = () => act(() => DeviceEventEmitter.emit('hardwareBackPress'));
const press = (name: string) => userEvent.press(screen.getByRole('button', { name }));

afterEach(() => jest.useRealTimers());

test('what isn’t there yet says so, and the back button leads home step by step', async () => {
  const onHome = jest.fn();
  const reader = jest.fn(async () => unavailableWallet());
  await render(<RiderWallet owner="u1" reader={reader} onHome={onHome} onActivity={jest.fn()} />, {
    wrapper: LayerHost,
  });
  for (const [name, text] of [
    ['Add funds', /^Wallet top-ups are not enabled yet/],
    ['Auto-refill, Unavailable', /No automatic card charge will be created/],
    ['Manage saved cards', 'Saved-card management is unavailable right now.'],
    ['Cash', /Cash does not add funds to your wallet/],
  ] as const) {
    await press(name);
    expect(screen.getByText(text)).toBeVisible();
    await back();
  }
  expect(onHome).not.toHaveBeenCalled();
  await back();
  expect(onHome).toHaveBeenCalledTimes(1);
});

test('the wallet is read again after a page on which something may have changed', async () => {
  const reader = jest.fn(async () => unavailableWallet());
  const port = { read: () => new Promise<never>(() => undefined) };
  await render(
    <RiderWallet
      owner="u1"
      reader={reader}
      cardManagementPort={port as never}
      onHome={jest.fn()}
      onActivity={jest.fn()}
    />,
    { wrapper: LayerHost },
  );
  await press('Manage saved cards');
  expect(reader).toHaveBeenCalledTimes(1);
  await back();
  expect(reader).toHaveBeenCalledTimes(2);
});

test('the profile that pays shows on the wallet, and is chosen from there', async () => {
  const snapshot = personalProfileSnapshot('u1');
  const [personal] = snapshot.profiles;
  const business = { ...personal, id: 'a', kind: 'BUSINESS', name: 'Karoo Solar' };
  const profiles = { ...snapshot, connected: true, selectedId: 'a', profiles: [personal, business] };
  await render(
    <RiderWallet
      owner="u1"
      reader={async () => unavailableWallet()}
      profilePort={{ read: async () => profiles } as never}
      onHome={jest.fn()}
      onActivity={jest.fn()}
    />,
    { wrapper: LayerHost },
  );
  expect(await screen.findByText(/^New ride profile: Karoo Solar\./)).toBeVisible();
  await press('Personal');
  expect(await screen.findByRole('button', { name: 'Use Personal profile' })).toBeEnabled();
  await back();
  await press('Add business profile');
  expect(screen.getByText('Business signup is coming later')).toBeVisible();
});

test('another month is read when it is chosen, and none that is still to come can be', async () => {
  jest.useFakeTimers({
    now: Date.parse('2027-01-15T10:00:00Z'),
    doNotFake: ['setImmediate', 'queueMicrotask'],
  });
  const reader = jest.fn(async () => unavailableWallet());
  await render(<RiderWallet owner="u1" reader={reader} onHome={jest.fn()} onActivity={jest.fn()} />, {
    wrapper: LayerHost,
  });
  await press('Choose wallet month, January 2027');
  expect(screen.getByRole('button', { name: 'Next year' })).toBeDisabled();
  expect(screen.getByRole('button', { name: 'February 2027' })).toBeDisabled();
  await press('Previous year');
  await press('November 2026');
  await press('Previous wallet month');
  expect(reader.mock.calls).toEqual([['2027-01'], ['2026-11'], ['2026-10']]);
});
