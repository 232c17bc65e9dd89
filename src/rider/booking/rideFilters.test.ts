/*
 * Checks which categories a plan may choose from, what a filter changes and what it refuses. The
 * tables pair a starting plan with a filter, built by `special` or `service` or taken straight
 * from the module, so that one test body can run them. Filters return only a change, which the
 * tests merge over the plan as the store would. No store or backend is needed.
 */
import type { RideTierCode } from '../../trip/rideCatalogue';
import type { ServiceId } from '../home/homeServices';
import { ownRide, type Plan, type PlanChange } from './plan';
import { eligibleTiers, fallbackTier } from './rideChoice';
import {
  applySpecial,
  chooseRideService,
  clearSpecial,
  toggleLuxury,
  togglePetFriendly,
  toggleRideShare,
} from './rideFilters';
import { offer, pricedPlan, tiers } from './samplePlan';

/**
 * A shallow copy, so a row names just what differs from the priced plan and the shared sample
 * stays as it was.
 */
const plan = (change: PlanChange = {}): Plan => ({ ...pricedPlan, ...change });
const standard = ['ECONOMY', 'COMFORT', 'PREMIUM', 'XL', 'XXL', 'XL_LUXURY', 'XXL_LUXURY'];

// Seats and filters both narrow the list: four people lose Economy, Comfort and Premium, and nine
// fit nowhere. A bakkie with Assisted gives the standard list because `bakkieSelected` is false as
// soon as `assisted` is set, whatever `tierCode` says.
test.each<[string, PlanChange, readonly string[]]>([
  ['two people', {}, standard],
  ['four people', { passengers: 4 }, ['XL', 'XXL', 'XL_LUXURY', 'XXL_LUXURY']],
  ['Women++', { women: 'WOMEN_PLUS_PLUS' }, ['COMFORT']],
  ['a bakkie', { tierCode: 'BAKKIE' }, ['BAKKIE']],
  ['a bakkie that gave way to Assisted', { tierCode: 'BAKKIE', assisted: true }, standard],
  ['Luxury', { luxuryOnly: true }, ['PREMIUM', 'XL_LUXURY', 'XXL_LUXURY']],
  ['Luxury together', { luxuryOnly: true, groupRideOnly: true }, ['XL_LUXURY', 'XXL_LUXURY']],
  ['nine people', { passengers: 9 }, []],
])('%s can choose among their categories', (_, change, codes) => {
  expect(eligibleTiers(plan(change), tiers).map(({ code }) => code)).toEqual(codes);
});

test('a category that can’t be booked is listed, and another one stands in for it', () => {
  // With Economy and Comfort closed, seven categories are still listed, as `eligibleTiers` ignores
  // `bookable`. `fallbackTier` then passes over both and takes Premium. With everything open it
  // gives Comfort, the plan's own choice, though Economy is listed before it. Women+ allows
  // Economy alone, so nothing can stand in for it.
  const closed = tiers.map((tier) => ({ ...tier, bookable: !['ECONOMY', 'COMFORT'].includes(tier.code) }));
  expect(eligibleTiers(plan(), closed)).toHaveLength(7);
  expect(fallbackTier(plan(), closed)?.code).toBe('PREMIUM');
  expect(fallbackTier(plan(), tiers)?.code).toBe('COMFORT');
  expect(fallbackTier(plan({ women: 'WOMEN_PLUS' }), closed)).toBeUndefined();
});

type Filter = (plan: Plan) => PlanChange;
/**
 * Fits `applySpecial` to the one-argument shape the tables need; `change` overrides part of the
 * offer, such as `womenRides: false`.
 */
const special =
  (kind: Parameters<typeof applySpecial>[1], change: object = {}): Filter =>
  (now) =>
    applySpecial(now, kind, { ...offer, ...change });
const service =
  (id: ServiceId): Filter =>
  (now) =>
    chooseRideService(now, id, tiers);

// The columns are the name, the filter, what the plan had before and what it must have afterwards.
test.each<[string, Filter, PlanChange, PlanChange]>([
  [
    'Women+ takes an Economy',
    special('WOMEN_PLUS'),
    { assisted: true, groupRideOnly: true },
    { women: 'WOMEN_PLUS', tierCode: 'ECONOMY', assisted: false, groupRideOnly: false },
  ],
  ['Assisted ends Women', special('ASSISTED'), { women: 'WOMEN_PLUS' }, { assisted: true, women: null }],
  ['a bakkie', special('BAKKIE'), {}, { tierCode: 'BAKKIE' }],
  ['no bakkie any more', (now) => clearSpecial(now, tiers), { tierCode: 'BAKKIE' }, { tierCode: 'ECONOMY' }],
  [
    'a shared ride has no priority',
    toggleRideShare,
    { queue: 'PRIORITY' },
    { rideShare: true, queue: 'STANDARD' },
  ],
  ['a solo ride needs nothing', toggleRideShare, { rideShare: true, scheduled: true }, { rideShare: false }],
  [
    'the home’s Luxury',
    service('luxury'),
    { groupRideOnly: true },
    { tierCode: 'PREMIUM', groupRideOnly: false },
  ],
  ['the home’s Together', service('together'), { luxuryOnly: true }, { tierCode: 'XL', luxuryOnly: false }],
  [
    'the home’s Assisted',
    service('assisted'),
    { tierCode: 'BAKKIE' },
    { tierCode: 'ECONOMY', assisted: true },
  ],
])('%s, and the old price is gone', (_, filter, before, after) => {
  // Revision 1 matters as much as the missing quote: `askQuote` and `orderRide` compare revisions
  // to notice that the plan has changed while they waited. Two passengers in each row show that a
  // filter leaves the count alone.
  const changed = { ...plan(before), ...filter(plan(before)) };
  expect(changed).toMatchObject({ ...after, quote: null, revision: 1, passengers: 2 });
});

/**
 * A stop with no place yet already counts, since `notShared` looks at the length of the list.
 */
const stops = [null];
// A row sets up one obstacle, so the text shows which rule refused. The seat limits are tried one
// above: three people for Women+, which takes two, and four for Women++, which takes three.
test.each<[string, Filter, PlanChange]>([
  ['Women+ and Women++ use Economy or Comfort', special('WOMEN_PLUS'), { luxuryOnly: true }],
  ['Ride Share cannot be combined with Women', special('WOMEN_PLUS'), { rideShare: true }],
  ['Women rides are unavailable until', special('WOMEN_PLUS', { womenRides: false }), {}],
  ['Women+ allows up to 2 passengers. Change', special('WOMEN_PLUS'), { passengers: 3 }],
  ['Women++ allows up to 3 passengers. Change', special('WOMEN_PLUS_PLUS'), { passengers: 4 }],
  ['Assisted cannot be combined with Ride Share', special('ASSISTED'), { rideShare: true }],
  ['Choose a standard passenger category', special('ASSISTED'), { tierCode: 'BAKKIE' }],
  ['Bakkie Passenger is not combined with Ride Share', special('BAKKIE'), { rideShare: true }],
  ['Clear Women or Assisted before', special('BAKKIE'), { assisted: true }],
  ['Clear Luxury or Ride together before', special('BAKKIE'), { groupRideOnly: true }],
  ['Choose an available ride with enough seats', special('BAKKIE'), { passengers: 4 }],
  ['Luxury cannot be combined with Women+', toggleLuxury, { women: 'WOMEN_PLUS' }],
  ['Clear Bakkie Passenger before', toggleLuxury, { tierCode: 'BAKKIE' as RideTierCode }],
  ['Ride Share cannot be combined with Pet Friendly', togglePetFriendly, { rideShare: true }],
  ['Assisted, Family or extra-stop option', toggleRideShare, { stops }],
  ['Assisted, Family or extra-stop option', toggleRideShare, { scheduled: true }],
  ['Assisted or extra-stop filter', service('share'), { stops }],
  ['Clear the Family choice before', service('share'), { family: { ...ownRide, id: 'theirs' } }],
  ['Assisted cannot be combined with Ride Share', service('assisted'), { rideShare: true }],
  ['Women+ uses Economy. Clear the Women filter', service('comfort'), { women: 'WOMEN_PLUS' }],
])('%s…', (text, filter, before) => {
  // The call is wrapped so that `expect` catches the error; a string given to `toThrow` needs to
  // match only part of the message.
  expect(() => filter(plan(before))).toThrow(text);
});
