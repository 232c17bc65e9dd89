import type { RideTier } from '../../trip/rideCatalogue';
import { riderFareLines, riderPickupEstimate, validateRiderEstimate } from './riderEstimate';

const comfort: RideTier = {
  code: 'COMFORT',
  name: 'Comfort',
  service_code: 'RIDE',
  max_passengers: 3,
  bookable: true,
};
const plain = {
  id: 'q1',
  expires_at: '2020-01-01T00:00:00Z',
  service_code: 'RIDE',
  vehicle_tier_code: 'COMFORT',
  passenger_count: 2,
  standard_total_cents: 7000,
  priority_total_cents: 8500,
  standard_available: true,
  priority_available: true,
  standard_estimated_wait_seconds: 61,
  distance_meters: 8200,
  duration_seconds: 900,
  transport_fare_cents: 5000,
  booking_fee_cents: 500,
  fuel_adjustment_cents: 0,
  estimated_tolls_cents: 600,
  vat_cents: 900,
  priority_surcharge_cents: 1500,
};
const shared = {
  ...plain,
  standard_total_cents: 5000,
  priority_total_cents: 5000,
  priority_available: false,
  ride_share: true,
  ride_share_discount_percent: 30,
  ride_share_discount_cents: 2000,
  ride_share_original_standard_total_cents: 7000,
  ride_share_match_window_minutes: 30,
};
const withPet = { ...plain, pet_friendly: true, pet_cleaning_surcharge_cents: 2000 };
const check = (quote: unknown, passengers = 2) => validateRiderEstimate(quote, comfort, passengers);

const general = 'This estimate could not be confirmed. Try refreshing your estimate.';
const share = 'The Ride Share discount could not be confirmed. Refresh the estimate.';
const petState = 'The Pet Friendly pricing state could not be confirmed. Refresh the estimate.';
test.each<[string, string, unknown]>([
  ['none', general, undefined],
  ['another category', general, { ...plain, vehicle_tier_code: 'XL' }],
  ['no id', general, { ...plain, id: '' }],
  ['an expiry that is no time', general, { ...plain, expires_at: 'soon' }],
  ['a total in text', general, { ...plain, standard_total_cents: '7000' }],
  ['a negative distance', general, { ...plain, distance_meters: -1 }],
  ['another discount', share, { ...shared, ride_share_discount_percent: 20 }],
  ['priority in a shared ride', share, { ...shared, priority_available: true }],
  ['a discount that doesn’t add up', share, { ...shared, ride_share_discount_cents: 1999 }],
  ['a shorter wait for a match', share, { ...shared, ride_share_match_window_minutes: 20 }],
  [
    'another surcharge',
    'The Pet Friendly cleaning surcharge could not be confirmed. Refresh the estimate.',
    { ...withPet, pet_cleaning_surcharge_cents: 1500 },
  ],
  ['a surcharge without a pet', petState, { ...withPet, pet_friendly: false }],
  ['a surcharge left open', petState, { ...plain, pet_cleaning_surcharge_cents: null }],
])('a quote with %s is refused', (_, message, quote) => {
  expect(() => check(quote)).toThrow(message);
});

test('a quote that keeps its terms stands, whenever it expires', () => {
  for (const quote of [plain, shared, withPet, { ...plain, pet_cleaning_surcharge_cents: 0 }]) {
    expect(check(quote)).toMatchObject(quote);
  }
  expect(() => check(plain, 3)).toThrow(general);
});

test('the fare is itemised down to its total', () => {
  const lines = (quote: object, queue: 'STANDARD' | 'PRIORITY' = 'STANDARD') =>
    riderFareLines(check(quote), queue)?.map(
      (line) => `${line.label} ${line.subtract ? '-' : ''}${line.cents}`,
    );
  expect(lines(withPet)).toEqual([
    'Transport fare 3000',
    'Booking fee 500',
    'Pet Friendly cleaning surcharge 2000',
    'Estimated tolls 600',
    'VAT 900',
  ]);
  expect(lines(shared)?.at(-1)).toBe('Ride Share discount (30%) -2000');
  expect(lines(plain, 'PRIORITY')?.at(-1)).toBe('Priority matching 1500');
  const free = { ...plain, priority_total_cents: 7000, priority_surcharge_cents: 0 };
  expect(lines(free, 'PRIORITY')?.at(-1)).toBe('Priority matching 0');
});

test.each<[string, object]>([
  ['a cent too much', { vat_cents: 901 }],
  ['a missing part', { booking_fee_cents: null }],
  ['a part in text', { booking_fee_cents: '500' }],
  ['a priority price of its own', { priority_total_cents: 8501 }],
])('a fare with %s isn’t itemised', (_, change) => {
  expect(riderFareLines(check({ ...plain, ...change }), 'PRIORITY')).toBeNull();
});

test('an older fare on other terms isn’t itemised as if it were on these', () => {
  expect(riderFareLines({ ...check(shared), ride_share_discount_percent: 20 }, 'STANDARD')).toBeNull();
  expect(riderFareLines({ ...check(withPet), pet_cleaning_surcharge_cents: 1500 }, 'STANDARD')).toBeNull();
});

const unavailable = 'No eligible drivers are available for this choice right now.';
test.each<[string, object, boolean?]>([
  ['About 2 min drive to pickup after matching.', {}],
  ['About 1 min drive to pickup after matching.', { standard_estimated_wait_seconds: 0 }],
  ['Driver travel estimate is unavailable right now.', { standard_estimated_wait_seconds: -5 }],
  ['Driver travel estimate is unavailable right now.', { standard_estimated_wait_seconds: undefined }],
  [unavailable, { standard_available: false }],
  [
    'Driver matching starts closer to pickup. A driver is not reserved yet.',
    { standard_available: false },
    true,
  ],
  [
    'Ride Share can look for a compatible Rider for up to 30 minutes. A discounted solo ride is never created automatically.',
    shared,
    true,
  ],
])('%s', (text, change, scheduled = false) => {
  expect(riderPickupEstimate(check({ ...plain, ...change }), 'STANDARD', scheduled)).toBe(text);
});
