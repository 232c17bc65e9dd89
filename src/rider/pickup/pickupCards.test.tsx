import { render, screen } from '@testing-library/react-native';
import type { Stop } from '../../core/records/trip';
import { AssignedDriverCard } from '../../trip/AssignedDriverCard';
import { PickupPinCard } from './PickupPinCard';
import { PickupRoute } from './PickupRoute';

test('a verified PIN is gone from the card, with its end and the way to a new one', async () => {
  const pin = { pin: '0427', expires: '21:45:10', notice: '', onGenerate: () => undefined };
  await render(<PickupPinCard {...pin} verified={false} />);
  expect(screen.getByLabelText('Pickup PIN 0 4 2 7')).toBeVisible();
  await screen.rerender(<PickupPinCard {...pin} verified />);
  expect(screen.queryByLabelText(/0 4 2 7/)).toBeNull();
  expect(screen.queryByText(/Expires/)).toBeNull();
  expect(screen.queryByRole('button')).toBeNull();
});

test('removed stops leave no gap in the numbers', async () => {
  const stop = (id: string, stop_status: string): Stop => ({
    id,
    address: `Stop ${id}`,
    stop_status,
    position: 1,
    lat: 0,
    lng: 0,
  });
  await render(
    <PickupRoute job={{}} stops={[stop('a', 'COMPLETED'), stop('b', 'REMOVED'), stop('c', 'PENDING')]} />,
  );
  expect(screen.getAllByText(/\w/).map((text) => text.props.children[0])).toEqual([
    'Pickup address unavailable',
    '1. Stop a',
    '2. Stop c',
    'Destination address unavailable',
  ]);
});

test.each([
  [{ score: 5, completedTrips: 0 }, /^5.0/],
  [{ score: 5.5, completedTrips: 10 }, 'Your assigned driver'],
  [{ score: 4.5, completedTrips: 1.5 }, 'Your assigned driver'],
])('a driver rated %p reads %p', async (rating, text) => {
  await render(<AssignedDriverCard name="Thabo" vehicle={null} tier="ECONOMY" rating={rating} />);
  expect(screen.getByText(text)).toBeVisible();
});
