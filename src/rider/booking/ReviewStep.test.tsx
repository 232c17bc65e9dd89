import { render, screen, userEvent } from '@testing-library/react-native';
import { now, offer, pricedPlan, tiers } from './planFixture';
import { createPlanStore } from './planStore';
import { ReviewStep } from './ReviewStep';
import type { Planner } from './useBooking';

jest.mock('../payments/RiderRidePayment', () => ({ RiderRidePayment: () => null }));
jest.mock('./RoutePreview', () => ({ RoutePreview: () => null, RouteSummary: () => null }));

test('the number of people is confirmed as it stands, and another one has another price', async () => {
  const store = createPlanStore({ ...pricedPlan, passengersConfirmed: false });
  const planner = {
    plan: store.get(),
    tier: tiers.find(({ code }) => code === 'COMFORT'),
    offer,
    estimates: {},
    service: { catalogue: {} },
    serverNow: () => now,
    change: store.update,
    quote: jest.fn(),
  } as unknown as Planner;
  await render(<ReviewStep planner={planner} />);
  const user = userEvent.setup();

  await user.press(screen.getByRole('radio', { name: '2 passengers' }));
  expect(store.get()).toMatchObject({ passengersConfirmed: true, quote: { id: 'q1' } });
  expect(planner.quote).not.toHaveBeenCalled();

  await user.press(screen.getByRole('radio', { name: '3 passengers' }));
  expect(store.get()).toMatchObject({ passengers: 3, quote: null });
  expect(planner.quote).toHaveBeenCalledWith('COMFORT', 'review');
});
