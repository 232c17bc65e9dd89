import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverRideShareOffer } from './DriverRideShareOffer';

jest.mock('../../maps/location', () => ({ currentFix: async () => ({ lat: -25.7, lng: 28.2 }) }));

test.failing('a shared ride that is being declined isn’t said to be accepted', async () => {
  AppState.currentState = 'active';
  const { api } = fakeBackend({
    'POST /v1/driver/ride-share/offers/o1/decline': () => new Promise<object>(() => undefined),
  });
  const expires_at = new Date(Date.now() + 60_000).toISOString();
  const offer = { id: 'o1', expires_at, requested_tiers: [] };
  const on = { onClose: jest.fn(), onDeclined: jest.fn(), onAccepted: jest.fn() };
  await render(
    <LayerHost>
      <DriverRideShareOffer api={api} offer={offer} disabled={false} error="" {...on} />
    </LayerHost>,
  );
  await fireEvent.press(await screen.findByRole('button', { name: 'Decline' }));
  await act(async () => undefined);
  expect(screen.queryByText('Accepting…')).toBeNull();
});
