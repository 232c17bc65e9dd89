import { fireEvent, render, screen } from '@testing-library/react-native';
import type { RiderEstimate } from '../../payments/riderEstimate';
import { RideChoiceCard, type RideChoiceCardProps } from './RideChoiceCard';

const choose = jest.fn();
const base: RideChoiceCardProps = {
  tier: { code: 'COMFORT', name: 'Comfort', service_code: 'RIDE', max_passengers: 3, bookable: true },
  passengers: 2,
  selected: true,
  quote: {
    standard_total_cents: 7000,
    priority_total_cents: 8500,
    standard_available: true,
    priority_available: true,
    standard_estimated_wait_seconds: 600,
    priority_estimated_wait_seconds: 30,
  } as RiderEstimate,
  estimate: { standard_total_cents: 6900, standard_estimated_wait_seconds: 61 },
  queue: 'PRIORITY',
  scheduled: false,
  busy: false,
  disabled: false,
  onPress: choose,
};

test.each<[string, Partial<RideChoiceCardProps>, string[]]>([
  ['the quote of the chosen queue', {}, ['R85.00', '3 · Pickup ~1 min']],
  ['its estimate while another is chosen', { selected: false }, ['R69.00', '3 · Pickup ~2 min']],
  ['a dash before any price', { quote: null, estimate: null }, ['—', '3 · Pickup ETA pending']],
  [
    'that nobody drives now',
    { quote: null, estimate: { standard_total_cents: 6900, standard_available: false } },
    ['R69.00', '3 · No drivers now'],
  ],
  ['a ride for later', { scheduled: true }, ['R85.00', '3 · Scheduled']],
])('a category shows %s', async (_, props, texts) => {
  await render(<RideChoiceCard {...base} {...props} />);
  for (const text of texts) expect(screen.getByText(text)).toBeVisible();
});

test.each<[string, Partial<RideChoiceCardProps>, number]>([
  ['fits', {}, 1],
  ['is too small', { passengers: 4 }, 0],
  ['can’t be booked now', { tier: { ...base.tier, bookable: false } }, 0],
])('a category that %s', async (_, props, presses) => {
  choose.mockClear();
  await render(<RideChoiceCard {...base} {...props} />);
  await fireEvent.press(screen.getByRole('radio', { name: 'Choose Comfort' }));
  expect(choose).toHaveBeenCalledTimes(presses);
});
