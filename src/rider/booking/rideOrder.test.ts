/*
 * Follows a priced plan through `askQuote` and `orderRide` against a real plan store and a
 * scripted backend. Answers are handed out in the order of the requests, so a test lists them as
 * the code will ask: first the account check, then a second check if the order is refused. An
 * answer given as a function runs while the request is under way, which lets a test change the
 * plan or the session at that moment.
 */
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import type { PlanChange } from './plan';
import { setPlace } from './planRoute';
import { createPlanStore } from './planStore';
import { askQuote, orderRide } from './rideOrder';
import { cleared, held, now, offer, pricedPlan, quoteOf, soweto } from './samplePlan';

/** A planner at its review, with a backend that gives these answers in turn. */
function setUp(...answers: (object | (() => object))[]) {
  const store = createPlanStore(pricedPlan);
  // `shift` uses up one answer per request; a request beyond the list gets undefined.
  const request = jest.fn(async () => {
    const answer = answers.shift();
    return typeof answer === 'function' ? answer() : answer;
  });
  const api = { epoch: 1, session: { user: { id: 'u1' } }, request } as unknown as ApiClient;
  const takers = { onBook: jest.fn(), onRideShare: jest.fn(), onCheck: jest.fn() };
  // The planning holds the same `store` and `api` objects that are returned, so changes made by a
  // test reach the code at work.
  const planning = { api, store, offer, serverNow: () => now };
  return { store, api, request, takers, planning, order: () => orderRide(planning, takers) };
}

test('the price of another category replaces the old one', async () => {
  const xl = quoteOf({ id: 'q2', vehicle_tier_code: 'XL' });
  const { store, planning } = setUp({ quote: xl });
  // Not awaited yet: `askQuote` updates the store before it first waits, so the next line can see
  // the new category with the old price already gone.
  const asked = askQuote(planning, 'XL');
  expect(store.get()).toMatchObject({ tierCode: 'XL', quote: null, step: 'ride' });
  await asked;
  expect(store.get().quote).toMatchObject({ id: 'q2' });
});

test.each<PlanChange>([{ assisted: true }, { petFriendly: true }, { rideShare: true }])(
  'the price of a ride without %j is refused',
  async (choice) => {
    // The quote is for a plain ride, while the plan asks for one thing more.
    const { store, planning } = setUp({ quote: quoteOf() });
    store.update(choice);
    await expect(askQuote(planning)).rejects.toThrow('This estimate could not be confirmed.');
    expect(store.get().quote).toBeNull();
  },
);

test.each<[string, (its: ReturnType<typeof setUp>) => void]>([
  ['for what was planned before', ({ store }) => store.update((plan) => setPlace(plan, 'pickup', soweto))],
  ['for whoever was signed in before', ({ api }) => Object.assign(api, { epoch: 2 })],
])('a price %s is dropped without a word', async (_, change) => {
  // The change comes after the question was sent and before its answer is read, just where
  // `askQuote` compares the revision and the session.
  const its = setUp(() => {
    change(its);
    return { quote: quoteOf() };
  });
  await askQuote(its.planning);
  expect(its.store.get().quote).toBeNull();
});

test('a ride is ordered once the account check allows it', async () => {
  const { store, takers, order } = setUp(cleared);
  // The planner must be closed already while the order is being sent; a failed expectation here
  // rejects, and so fails `order`.
  takers.onBook.mockImplementation(async () => expect(store.get().open).toBe(false));
  expect(await order()).toBe(true);
  expect(takers.onBook).toHaveBeenCalledTimes(1);
  expect(store.get()).toMatchObject({ open: false, quote: null });
});

test('a ride for later is ordered for its time, and checked for that', async () => {
  const { store, request, takers, order } = setUp(cleared);
  store.update({ scheduled: true, date: '2027-03-01', time: '21:00' });
  await order();
  // The planned 21:00 is two hours ahead of UTC, which makes it 19:00Z. The same instant has to
  // appear in the order and, encoded, in the address of the account check.
  const at = '2027-03-01T19:00:00.000Z';
  expect(takers.onBook).toHaveBeenCalledWith(expect.objectContaining({ scheduled_pickup_at: at }));
  expect(request).toHaveBeenCalledWith(expect.stringContaining(encodeURIComponent(at)));
});

test('a rider whose identity must be confirmed first orders nothing', async () => {
  const { store, takers, order } = setUp(held);
  expect(await order()).toBe(false);
  expect(takers.onBook).not.toHaveBeenCalled();
  // The pickup time is null because this ride leaves now. The price is kept, so the rider can go
  // on after the check.
  expect(takers.onCheck).toHaveBeenCalledWith(expect.objectContaining(held), null);
  expect(store.get().quote).not.toBeNull();
});

test.each<[string, (its: ReturnType<typeof setUp>) => void]>([
  ['the plan changed', ({ store }) => store.update((plan) => setPlace(plan, 'pickup', soweto))],
  ['someone else signed in', ({ api }) => Object.assign(api, { epoch: 2 })],
])('nothing is ordered if %s during the account check', async (_, change) => {
  const its = setUp(() => {
    change(its);
    return cleared;
  });
  // False rather than an error: the rider changed something, and nothing went wrong.
  expect(await its.order()).toBe(false);
  expect(its.takers.onBook).not.toHaveBeenCalled();
});

test('an order that fails brings the review back with its price', async () => {
  const { store, takers, order } = setUp(cleared);
  takers.onBook.mockRejectedValue(lostAnswer());
  await expect(order()).rejects.toThrow('CONNECTION_INTERRUPTED');
  // The quote is dropped only after a successful send, so a failure just has to open the planner
  // again.
  expect(store.get()).toMatchObject({ open: true, step: 'review', quote: { id: 'q1' } });
});

test('an order that the backend refuses for want of an identity leads to the check', async () => {
  const refusal = new ApiError('RIDER_SECURITY_VERIFICATION_REQUIRED', 403);
  // The first check allows the ride, the order is refused, and the second check confirms that an
  // identity is wanted. That ends in `onCheck` and false, not in an error.
  const first = setUp(cleared, held);
  first.takers.onBook.mockRejectedValue(refusal);
  expect(await first.order()).toBe(false);
  expect(first.takers.onCheck).toHaveBeenCalledTimes(1);

  // Here the second check asks for no identity, so there is nothing to lead the rider to and the
  // very same refusal is passed on.
  const second = setUp(cleared, cleared);
  second.takers.onBook.mockRejectedValue(refusal);
  await expect(second.order()).rejects.toBe(refusal);
});
