import { render, screen } from '@testing-library/react-native';
import { ride } from '../../trip/sampleRide';
import { DriverPickupDetailsView } from './DriverPickupDetailsView';

test.failing('a driver on the way knows that the rider asked for help with luggage, also without a note', async () => {
  const on = jest.fn();
  const job = { ...ride, luggage_assistance: true, assistance_notes: null };
  await render(<DriverPickupDetailsView job={job} onBack={on} onSafety={on} onCall={on} />);
  expect(screen.getByText(/luggage|bags|loading/i)).toBeVisible();
});
