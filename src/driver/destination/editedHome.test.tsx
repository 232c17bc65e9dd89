import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverDestinationFlow } from './DriverDestinationFlow';

const before = { lat: -25.78, lng: 28.27, address: '4 Protea Road' };
const mockAfter = { lat: -26.1, lng: 28.05, address: '77 New Street' };
jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../maps/location', () => ({
  findNamedPlaces: async () => [{ point: mockAfter, name: 'New Street', subtitle: '' }],
}));

test.failing('a driver who has moved, and was on the way to the old home, heads for the new one', async () => {
  AppState.currentState = 'active';
  let home = before;
  let destination: object | undefined;
  const request = async (path: string, method = 'GET', body?: { point: typeof home }) => {
    if (path.endsWith('place/home') && body) home = body.point;
    if (path.endsWith('active')) destination = body?.point;
    const active = { label: 'Home', point: before, arrive_by: null, mode: 'CHOSEN' };
    return method === 'GET' ? { is_online: true, active, home, work: null, favourites: [] } : {};
  };
  await render(
    <LayerHost>
      <DriverDestinationFlow
        api={{ request, session: { user: { id: 'd' } } } as never}
        onClose={jest.fn()}
        onUpdated={jest.fn()}
        onNavigate={jest.fn()}
      />
    </LayerHost>,
  );
  const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
  await press('Edit Home');
  await press('Clear selection');
  await fireEvent.changeText(await screen.findByLabelText('Search for an address'), 'new street');
  await fireEvent.press(await screen.findByText('New Street'));
  await press('Save Changes');
  await screen.findByText('77 New Street');
  await press('Set Destination');
  await waitFor(() => expect(destination).toEqual(mockAfter));
});
