import { render, screen, userEvent } from '@testing-library/react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderHome, type RiderHomeProps } from './RiderHome';

const nothing = () => undefined;
const home = (more: Partial<RiderHomeProps> = {}) => (
  <LayerHost>
    <RiderHome
      owner="u1"
      active
      map={() => null}
      locating={false}
      pickupTime=""
      places={[]}
      recent={[]}
      recentLoading={false}
      recentError=""
      tiers={[]}
      schedule={undefined}
      courierTest={false}
      loadingServices={false}
      security={null}
      securityError=""
      dataError=""
      disabled={false}
      onDestination={nothing}
      onLater={nothing}
      onService={nothing}
      onPlace={nothing}
      onAddPlace={nothing}
      onRecent={nothing}
      onLocate={nothing}
      onPickup={nothing}
      onRefresh={nothing}
      onSecurity={nothing}
      onImmersiveChange={nothing}
      {...more}
    />
  </LayerHost>
);
const press = async (name: string) => userEvent.press(await screen.findByLabelText(name));

test('a service that isn’t open says why instead of opening, once it is known what is', async () => {
  const onService = jest.fn();
  const { rerender } = await render(home({ onService, loadingServices: true }));
  await press('Home panel. Tap to open Explore');
  await press('Schedule ride');
  expect(screen.queryByText(/^Availability could not be confirmed/)).toBeNull();
  await rerender(home({ onService }));
  await press('Schedule ride');
  screen.getByText('Availability could not be confirmed. Refresh Home and try again.');
  expect(onService).not.toHaveBeenCalled();
});

test('the map has the screen to itself once the sheet is down, and gives it back', async () => {
  const onImmersiveChange = jest.fn();
  const { unmount } = await render(home({ onImmersiveChange }));
  await press('Show full map');
  expect(onImmersiveChange).toHaveBeenLastCalledWith(true);
  await unmount();
  expect(onImmersiveChange).toHaveBeenLastCalledWith(false);
});

test('the account’s reminder stays away once dismissed, for this rider only', async () => {
  const { unmount } = await render(home());
  await press('Dismiss account notice for this session');
  await unmount();
  const next = await render(home());
  expect(screen.queryByText('Checking your account')).toBeNull();
  await next.unmount();
  await render(home({ owner: 'u2' }));
  screen.getByText('Checking your account');
});
