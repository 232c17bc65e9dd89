import {
  quoteMatchesTier,
  type RideTier,
  rideTierLabel,
  tierPassengersAllowed,
  validateRideCatalogue,
} from './rideCatalogue';

const pricing = {
  base_fare_cents: 1200,
  minimum_fare_cents: 3000,
  per_km_cents: 850,
  per_minute_cents: 90,
  booking_fee_cents: 0,
};
const tier = (change: object = {}) => ({
  code: 'COMFORT',
  name: 'Premium',
  service_code: 'RIDE',
  max_passengers: 3,
  bookable: true,
  pricing,
  ...change,
});
const read = (...tiers: unknown[]) => validateRideCatalogue({ ok: true, tiers });
const comfort = read(tier())[0] as RideTier;

test('earlier trips keep their category’s name, and unknown ones are a ride', () => {
  const codes = ['PREMIUM', 'LUXURY', 'LITE', 'BAKKIE', 'economy', '', undefined, 'toString'];
  expect(codes.map(rideTierLabel)).toEqual([
    'Luxury',
    'Luxury',
    'Mini (retired)',
    'Bakkie Passenger',
    'Ride',
    'Ride',
    'Ride',
    'Ride',
  ]);
});

test('a catalogue keeps its order and what it knows beyond, under the app’s own names', () => {
  const van = tier({ code: 'XXL', max_passengers: 8, bookable: false, pricing: undefined, badge: 'new' });
  expect(read(van, tier())).toMatchObject([
    { code: 'XXL', name: 'XXL', badge: 'new' },
    { code: 'COMFORT', name: 'Comfort' },
  ]);
  expect(read()).toEqual([]);
});

test.each<[string, unknown[]]>([
  ['Ride categories need refreshing.', [tier({ code: 'LITE', bookable: false })]],
  ['Ride categories need refreshing.', [tier(), tier()]],
  ['Ride categories need refreshing.', [tier({ code: 'ECONOMY' })]],
  ['Ride categories need refreshing.', [tier({ max_passengers: 0 })]],
  ['Ride categories need refreshing.', [tier({ max_passengers: '3' })]],
  ['Ride categories need refreshing.', [tier({ service_code: 'SEND' })]],
  ['Ride categories need refreshing.', [null]],
  ['Ride prices need refreshing.', [tier({ pricing: undefined })]],
  ['Ride prices need refreshing.', [tier({ pricing: { ...pricing, per_km_cents: 2.5 } }), tier()]],
])('%s', (message, tiers) => {
  expect(() => read(...tiers)).toThrow(message);
});

test('no answer, and one that says it failed, is no catalogue', () => {
  const message = 'Ride categories are unavailable. Refresh before booking.';
  expect(() => validateRideCatalogue(null)).toThrow(message);
  expect(() => validateRideCatalogue({ ok: false, tiers: [] })).toThrow(message);
});

test('a category takes whole people, up to its limit, while it can be booked', () => {
  const allowed = [0, 1, 3, 4, 2.5].filter((passengers) => tierPassengersAllowed(comfort, passengers));
  expect(allowed).toEqual([1, 3]);
  expect(tierPassengersAllowed({ ...comfort, bookable: false }, 1)).toBe(false);
  expect(tierPassengersAllowed(undefined, 1)).toBe(false);
});

test('a quote counts only for the ride that it was made for', () => {
  const quote = { service_code: 'RIDE', vehicle_tier_code: 'COMFORT', passenger_count: 2 };
  expect(quoteMatchesTier(quote, comfort, 2)).toBe(true);
  expect(quoteMatchesTier(quote, comfort, 3)).toBe(false);
  expect(quoteMatchesTier(quote, { ...comfort, code: 'XL' }, 2)).toBe(false);
  expect(quoteMatchesTier({ ...quote, service_code: 'SEND' }, comfort, 2)).toBe(false);
});
