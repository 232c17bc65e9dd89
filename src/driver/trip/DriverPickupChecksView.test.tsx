import { render, screen } from '@testing-library/react-native';
import { ride } from '../../trip/sampleRide';
import { DriverPickupChecksView } from './DriverPickupChecksView';

const nothing = () => undefined;
const handlers = {
  onBack: nothing,
  onSafety: nothing,
  onPinChange: nothing,
  onVerify: nothing,
  onStart: nothing,
  onVehicle: nothing,
  onName: nothing,
  onReady: nothing,
};
const ready = { verified: true, vehicleChecked: true, nameChecked: true, riderReady: true, disabled: false };

test.each<[Partial<typeof ready>, string]>([
  [{ verified: false }, 'Verify the rider’s Trip PIN'],
  [{ vehicleChecked: false }, 'Confirm the assigned vehicle plate'],
  [{ nameChecked: false }, 'Confirm the booking name'],
  [{ riderReady: false }, 'Confirm the rider is on board and ready'],
  [{ disabled: true }, 'Checking trip status before starting'],
])('no ride starts with %j', async (missing, hint) => {
  const checks = { ...ready, ...missing };
  await render(
    <DriverPickupChecksView {...handlers} {...checks} job={ride} pin="1234" busy={false} error="" />,
  );
  screen.getByText(hint);
  expect(screen.getByLabelText('Start Trip')).toBeDisabled();
});
