import { render, screen } from '@testing-library/react-native';
import { RouteSummary, routeMarkers } from '../booking/RoutePreview';
import { EstimateSummary, PlanTotal } from './ReviewSummaries';
import type { RiderEstimate } from './riderEstimate';

const point = (address: string) => ({ lat: -25.7, lng: 28.2, address });

test('stops that aren’t chosen yet leave no gap on the map', () => {
  const markers = routeMarkers({
    pickup: point('a'),
    stops: [null, point('b'), point('c')],
    destination: point('d'),
  });
  expect(markers.map(({ label }) => label)).toEqual(['Pickup', 'Stop 1', 'Stop 2', 'Destination']);
});

test('the route shows what was typed until a place is chosen', async () => {
  await render(
    <RouteSummary pickup={point('')} stops={[null]} drafts={{ pickup: '12 Church' }} onEdit={jest.fn()} />,
  );
  expect(screen.getByText('12 Church')).toBeVisible();
  expect(screen.getByText('Choose stop 1')).toBeVisible();
  expect(screen.getByRole('button', { name: 'Edit destination' })).toBeVisible();
});

test.each([
  [2500, 1201, '2.5 km · about 21 min journey'],
  [250, 0, '0.3 km · about 1 min journey'],
  [1050, 60, '1.1 km · about 1 min journey'],
])('%d metres in %d seconds: %s', async (distance_meters, duration_seconds, text) => {
  const quote = { distance_meters, duration_seconds } as RiderEstimate;
  await render(<EstimateSummary quote={quote} queue="STANDARD" scheduled expired={false} />);
  expect(screen.getByText(text)).toBeVisible();
});

test('the total names how it will be paid, and an old price says so', async () => {
  const quote = { standard_total_cents: 7000, priority_total_cents: 8500 } as RiderEstimate;
  await render(<PlanTotal quote={quote} queue="PRIORITY" expired paymentMethod="CARD" />);
  expect(screen.getByText('Card · Expired estimate')).toBeVisible();
  expect(screen.getByText('R85.00')).toBeVisible();
  await screen.rerender(<PlanTotal queue="STANDARD" expired={false} paymentMethod="CARD" rideShare />);
  expect(screen.getByText('Ride Share · Estimated total')).toBeVisible();
  expect(screen.getByText('—')).toBeVisible();
});
