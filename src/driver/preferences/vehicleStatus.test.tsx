import { render, screen } from '@testing-library/react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverRidePreferences } from './DriverRidePreferences';

test.failing('a vehicle that is under review isn’t called approved', async () => {
  const record = {
    vehicle_id: 'a',
    vehicles: [
      { id: 'a', make: 'Toyota', model: 'Corolla', plate: 'A', status: 'Under review', selectable: false },
    ],
    tiers: [{ code: 'ECONOMY', name: 'Economy' }],
    disabled_tiers: [],
    pet_friendly_enabled: true,
    auto_accept_enabled: false,
  };
  await render(
    <LayerHost>
      <DriverRidePreferences
        api={{ request: async () => record } as never}
        onClose={jest.fn()}
        onNavigate={jest.fn()}
      />
    </LayerHost>,
  );
  await screen.findByText('Toyota Corolla');
  expect(screen.queryByText('Approved')).toBeNull();
});
