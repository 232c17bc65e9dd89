/*
 * Lets the rider app's planning functions and the service's booking rules meet in one process, to
 * see that a booked ride is the one the planner showed. A plan takes a tap, is priced again, takes
 * another, and then becomes a ride or a share request, whose result is held against the plan.
 * Errors on the way are gathered as text, since a choice may be impossible so long as the rider is
 * told so. The second test skips the taps and adds wishes straight to the quote, to see which
 * drivers are asked.
 */
import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { now } from '../../service/core/clock.ts';
import { approve } from '../../service/reviews.ts';
import { cancelRequest, requestShare } from '../../service/rideShare/requests.ts';
import { book } from '../../service/trip/booking.ts';
import { offersOf } from '../../service/trip/dispatch.ts';
import { cancelByRider } from '../../service/trip/ending.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { tierCodes, tiers } from '../../service/trip/tiers.ts';
import { equip } from '../../service/trip/vehicles.ts';
import type { Job, User } from '../../service/world.ts';
import { emptyPlan, type Plan, type PlanChange } from '../../src/rider/booking/plan.ts';
import { addStop, setPlace } from '../../src/rider/booking/planRoute.ts';
import { fallbackTier } from '../../src/rider/booking/rideChoice.ts';
import {
  applySpecial,
  chooseRideService,
  clearSpecial,
  toggleLuxury,
  togglePetFriendly,
  toggleRideShare,
} from '../../src/rider/booking/rideFilters.ts';
import { type Offer, quoteQuestion } from '../../src/rider/booking/rideQuote.ts';
import { checkRequest, requestBody, sharePlan } from '../../src/rider/booking/rideRequest.ts';
import { validateRiderEstimate } from '../../src/rider/payments/riderEstimate.ts';
import { validateRideCatalogue } from '../../src/trip/rideCatalogue.ts';
import { cancelling, door, driverAt, person } from './rideCourse.ts';

// The app's own rules ask the service's, with nothing between them.

const home = { ...door, address: 'Church Square' };
const theatre = { lat: -25.7477, lng: 28.1948, address: 'State Theatre' };
const garden = { lat: -25.75, lng: 28.19, address: 'Jubilee Square' };

/**
 * The tiers are the service's own table, passed through the app's validator, so the planner
 * chooses among the same codes that the service will price.
 */
const offer: Offer = {
  tiers: validateRideCatalogue({ ok: true, tiers: tierCodes.map((code) => ({ code, ...tiers[code] })) }),
  tiersCurrent: true,
  womenRides: true,
  policy: null,
};

/**
 * Changes the given user in place and returns that same object, so it can be wrapped around person
 * or driverAt.
 */
const woman = (user: User) => Object.assign(user, { gender: 'FEMALE' });

/** Asks for a price as the planner does: for the chosen category, or for the first that fits. */
function price(plan: Plan, rider: User): Plan {
  // When no tier fits, the plan keeps its own code and the question is still asked, so that the
  // answer or the objection comes from the rules themselves.
  const code = fallbackTier(plan, offer.tiers)?.code ?? plan.tierCode;
  const { tier, body } = quoteQuestion(plan, code, offer, now());
  const quote = validateRiderEstimate(makeQuote(rider, body), tier, plan.passengers);
  // Code and quote are replaced together. If one were left behind, the job would differ from the
  // plan in category or price.
  return { ...plan, tierCode: code, quote };
}

function order(plan: Plan, rider: User): Job {
  const { quote, pickupAt } = checkRequest(plan, offer, now());
  return book(rider, requestBody(plan, quote, pickupAt, String));
}

/**
 * The result of sharePlan is dropped. It is called first so that an objection to sharing is raised
 * before a request reaches the service.
 */
function share(plan: Plan, rider: User) {
  sharePlan(plan);
  return requestShare(rider, checkRequest(plan, offer, now()).quote.id);
}

/**
 * Builds a tap for a head count. It has to clear the quote itself, or the test would report that
 * an old price was kept.
 */
const passengers =
  (count: number) =>
  (plan: Plan): PlanChange => ({ passengers: count, quote: null, revision: plan.revision + 1 });

const luxury = ['PREMIUM', 'XL_LUXURY', 'XXL_LUXURY'];
/**
 * The two larger luxury codes stand in both lists, so a plan that asks for luxury and for riding
 * together can be satisfied by one car.
 */
const large = ['XL', 'XXL', 'XL_LUXURY', 'XXL_LUXURY'];

/** What a rider taps, and what it promises of the ride. */
const taps: Record<string, [(plan: Plan) => PlanChange, (job: Job) => boolean]> = {
  'Women+': [
    (plan) => applySpecial(plan, 'WOMEN_PLUS', offer),
    (job) => job.women_only && job.vehicle_tier_code === 'ECONOMY',
  ],
  'Women++': [
    (plan) => applySpecial(plan, 'WOMEN_PLUS_PLUS', offer),
    (job) => job.women_only && job.vehicle_tier_code === 'COMFORT',
  ],
  Assisted: [(plan) => applySpecial(plan, 'ASSISTED', offer), (job) => job.assisted],
  Bakkie: [(plan) => applySpecial(plan, 'BAKKIE', offer), (job) => job.vehicle_tier_code === 'BAKKIE'],
  'nothing special': [(plan) => clearSpecial(plan, offer.tiers), (job) => job.vehicle_tier_code !== 'BAKKIE'],
  'the Luxury filter': [toggleLuxury, () => true],
  'the Pet filter': [togglePetFriendly, () => true],
  'the Share filter': [toggleRideShare, () => true],
  'Ride together at home': [
    (plan) => chooseRideService(plan, 'together', offer.tiers),
    (job) => large.includes(job.vehicle_tier_code),
  ],
  'Assisted at home': [(plan) => chooseRideService(plan, 'assisted', offer.tiers), (job) => job.assisted],
  'Comfort at home': [
    (plan) => chooseRideService(plan, 'comfort', offer.tiers),
    // Seven people see at once that only larger cars take them.
    (job) => job.vehicle_tier_code === 'COMFORT' || job.passenger_count > 3,
  ],
  'Luxury at home': [
    (plan) => chooseRideService(plan, 'luxury', offer.tiers),
    (job) => luxury.includes(job.vehicle_tier_code),
  ],
  'two people': [passengers(2), (job) => job.passenger_count === 2],
  'three people': [passengers(3), (job) => job.passenger_count === 3],
  'seven people': [passengers(7), (job) => job.passenger_count === 7],
  'a stop': [
    (plan) => {
      // The new stop must be merged in before its place is set, because the key counts from the
      // longer list: the first stop is stop-0, and the same tap again fills stop-1.
      const longer = { ...plan, ...addStop(plan) };
      return { ...longer, ...setPlace(longer, `stop-${longer.stops.length - 1}`, garden) };
    },
    (job) => job.stops.length > 0,
  ],
};

/** What the planner shows as chosen that the ride isn't. */
function broken(plan: Plan, job: Job): string[] {
  // Luxury and together are tested one way round: with the filter on, the car must be of that
  // kind, but a rider without the filter may still get such a car. The other entries must match
  // exactly.
  const { luxuryOnly, groupRideOnly, quote } = plan;
  const is = {
    women: job.women_only === (plan.women !== null),
    assisted: job.assisted === plan.assisted,
    pets: job.pet_friendly === plan.petFriendly,
    people: job.passenger_count === plan.passengers,
    category: job.vehicle_tier_code === plan.tierCode,
    luxury: !luxuryOnly || luxury.includes(job.vehicle_tier_code),
    together: !groupRideOnly || large.includes(job.vehicle_tier_code),
    stops: job.stops.length === plan.stops.length,
    price: job.quoted_total_cents === quote?.standard_total_cents,
  };
  return Object.entries(is).flatMap(([name, right]) => (right ? [] : [name]));
}

// Sixteen taps in ordered pairs, the same one twice included, make 256 ways. One rider and one
// driver serve them all, so a ride or share request has to be cancelled before the next way
// begins.
test('whatever riders choose in whatever order is what they get, or they are told', () => {
  const driver = driverAt('choices', 0);
  equip(driver);
  const rider = woman(person('RIDER', 'choices'));
  const start = { ...emptyPlan, pickup: home, destination: theatre, passengersConfirmed: true };
  const told = new Set<string>();
  const wrong: string[] = [];
  let rides = 0;

  // Turns a throw into null and keeps its text, so that one impossible choice doesn't end the
  // whole run.
  const attempt = <T>(act: () => T): T | null => {
    try {
      return act();
    } catch (error) {
      told.add(String(error));
      return null;
    }
  };
  const names = Object.keys(taps);
  const ways = names.flatMap((one) => names.map((two) => [one, two]));
  for (const way of ways) {
    // Not wrapped in attempt: the untouched plan must always get a price, and a failure here
    // should stop the test.
    let plan = price(start, rider);
    // Just the promise of the last tap that worked is kept, since a later tap may rightly undo an
    // earlier one, as "nothing special" does after "Bakkie".
    let promise = (_: Job) => true;
    for (const name of way) {
      const [tap, promised] = taps[name] as (typeof taps)[string];
      const change = attempt(() => tap(plan));
      if (!change) continue;
      const before = plan;
      plan = { ...plan, ...change };
      promise = promised;
      // An old price must not carry the new choice.
      if (plan !== before && plan.quote && Object.keys(change).length) wrong.push(`${way}: kept its price`);
      // If no price can be had, the plan stays changed but unpriced, and the order or the share
      // request below has to deal with that.
      plan = attempt(() => price(plan, rider)) ?? plan;
    }
    if (plan.rideShare) {
      const request = attempt(() => share(plan, rider));
      if (request) cancelRequest(request);
      // A request that failed gives undefined here, so it counts as wrong if the plan shows a
      // price, and passes if the plan has none either.
      if (request?.rider_total_cents !== plan.quote?.standard_total_cents)
        wrong.push(`${way}: another price`);
      continue;
    }
    const job = attempt(() => order(plan, rider));
    if (!job) continue;
    rides += 1;
    const faults = broken(plan, job);
    if (!promise(job)) faults.push('the last choice');
    // No time passes between booking and this look, so the offer must be made by the booking
    // itself to the driver who stands at the door.
    if (offersOf(driver)[0]?.job !== job.id) faults.push('no driver');
    if (faults.length) wrong.push(`${way.join(', ')}: ${faults}`);
    cancelByRider(rider, job, cancelling(job));
  }
  // The app tells them; the service never has to refuse what the app let them choose.
  expect([...told].filter((text) => !text.endsWith('.'))).toEqual([]);
  // The number of rides is checked as well, because a run in which nearly everything was turned
  // down would otherwise find no faults and pass.
  expect(wrong).toEqual([]);
  expect(rides).toBeGreaterThan(150);
});

test('only drivers who can take a ride are asked for it', () => {
  const wants = { XL: { vehicle_tier_code: 'XL' }, women: { women_only: true }, help: { assisted: true } };
  const cases: [keyof typeof wants, string, (driver: User) => void, boolean][] = [
    ['XL', 'a small car', () => {}, false],
    ['XL', 'a car for eight', equip, true],
    ['women', 'a woman', () => {}, true],
    ['women', 'a man', (driver) => Object.assign(driver, { gender: 'MALE' }), false],
    ['help', 'somebody untrained', () => {}, false],
    ['help', 'somebody trained', (driver) => approve(driver, 'care'), true],
  ];
  for (const [want, who, prepare, asked] of cases) {
    // The area is different for each case, which keeps the drivers of the earlier cases out of
    // this one.
    const area = `${want}, ${who}`;
    const driver = woman(driverAt(area, 0));
    // Comes after woman, so that the case with a man can overwrite the gender.
    prepare(driver);
    const rider = woman(person('RIDER', area));
    const plan = { ...emptyPlan, pickup: home, destination: theatre };
    const { body } = quoteQuestion(plan, 'ECONOMY', offer, now());
    // The wishes are spread last and win over the body: for XL, the ECONOMY that was asked for
    // above is replaced.
    const quote = makeQuote(rider, { ...body, ...wants[want] });
    expect(quote.standard_available, area).toBe(asked);
    // Booking goes through even if the quote said that nobody is available. The ride then exists
    // without an offer, and the last line expects 0 instead of 1.
    book(rider, { quote_id: quote.id, payment_method: 'CASH' });
    expect(offersOf(driver), area).toHaveLength(Number(asked));
  }
});
