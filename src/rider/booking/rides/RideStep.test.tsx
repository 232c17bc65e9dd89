import { render, screen } from '@testing-library/react-native';
import { offer, pricedPlan, tiers } from '../planFixture';
import type { Planner } from '../useBooking';
import { SelectedRide } from './RideStep';

const planner = {
  plan: { ...pricedPlan, step: 'ride' },
  offer,
  tier: tiers.find(({ code }) => code === pricedPlan.tierCode),
  estimates: {},
  error: '',
  serverNow: Date.now,
} as Planner;

test('a category that a filter has ruled out isn’t shown as the chosen one', async () => {
  await render(<SelectedRide planner={planner} />);
  expect(screen.getByRole('radio', { name: 'Choose Comfort' })).toBeChecked();
  await screen.rerender(
    <SelectedRide planner={{ ...planner, plan: { ...planner.plan, luxuryOnly: true } }} />,
  );
  expect(screen.getByText('Choose an available ride to continue.')).toBeVisible();
});
