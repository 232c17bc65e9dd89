import { writeLocalValue } from '../../core/localStore';
import type { Job } from '../../core/records/trip';
import type { RideTierCode } from '../../trip/rideCatalogue';
import type { JobDetail } from '../../trip/tripRecords';
import { activityRebookTrip } from '../activity/activityRebookTrip';
import { emptyPlan, type Plan, type PlanChange, planFromTrip } from './plan';
import {
  addStop,
  afterPlace,
  destinationOf,
  locatePickup,
  missingPlace,
  removeStop,
  setPlace,
  stepBack,
  swapRoute,
  toScheduled,
  wholeRoute,
} from './planRoute';
import { createPlanStore } from './planStore';
import { estimatesBody } from './rideEstimates';
import { offersCard, quoteBookable, quoteQuestion, quoteUsable } from './rideQuote';
import { checkAgain, checkFamilyAgain, checkRequest, requestBody, sharePlan } from './rideRequest';
import { now, offer, pricedPlan, quoteOf, rosebank, sandton, soweto } from './samplePlan';
import { draftOf, planFromDraft, readRiderTripDraft, writeRiderTripDraft } from './tripDraft';

const plan = (change: PlanChange = {}): Plan => ({ ...pricedPlan, ...change });
const card = { method: 'CARD', cardId: 'c1', accepted: true } as const;
const family = {
  id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11',
  consent: true,
  ready: true,
  payment: 'CASH',
  fundingReady: true,
} as const;
const inAnHour = { scheduled: true, date: '2027-03-01', time: '11:00' };

describe('places', () => {
  test('another route has another price, is paid as before and is looked at again', () => {
    const before = plan({ payment: card, cardOffered: true });
    for (const change of [setPlace(before, 'pickup', soweto), addStop(before), swapRoute(before)]) {
      expect({ ...before, ...change }).toMatchObject({
        quote: null,
        cardOffered: false,
        payment: { method: 'CARD', cardId: 'c1' },
        step: 'locations',
        revision: 1,
      });
    }
  });

  test('a card is agreed to for the price on show', () => {
    const store = createPlanStore(plan({ payment: card, cardOffered: true }));
    store.update({ step: 'review', sheet: null });
    expect(store.get().payment.accepted).toBe(true);
    store.update({ quote: quoteOf({ standard_total_cents: 9650, transport_fare_cents: 8000 }) });
    expect(store.get().payment).toMatchObject({ method: 'CARD', accepted: false });
  });

  test('the phone’s position replaces no pickup that was chosen, and throws nobody out of the plan', () => {
    const late = (change: PlanChange) => {
      const before = plan(change);
      const { pickup, step, autoQuote } = { ...before, ...locatePickup(before, soweto) };
      return [pickup === soweto, step, autoQuote];
    };
    expect(late({ pickup: null, step: 'send' })).toEqual([true, 'send', false]);
    expect(late({ pickup: null, step: 'locations' })).toEqual([true, 'locations', false]);
    expect(late({ pickupLocated: true })).toEqual([true, 'ride', true]);
    expect(late({})).toEqual([false, 'review', false]);
    const here = { ...soweto, lat: soweto.lat + 0.0004 };
    expect(late({ pickupLocated: true, pickup: here })).toEqual([false, 'review', false]);
  });

  test('there are at most three stops, and each has to be chosen', () => {
    let now = plan({ drafts: { 'stop-1': 'Ros' } });
    for (let count = 0; count < 4; count++) now = { ...now, ...addStop(now) };
    expect(now).toMatchObject({ stops: [null, null, null], field: 'stop-2' });
    now = { ...now, ...setPlace(now, 'stop-0', soweto) };
    expect(missingPlace(now)?.field).toBe('stop-1');
    now = { ...now, ...removeStop({ ...now, field: null }, 1) };
    expect(now).toMatchObject({ stops: [soweto, null], drafts: {}, field: null });
  });

  test.each<[string, PlanChange, Plan['field'], PlanChange]>([
    ['a pickup leads to the destination', {}, 'pickup', { field: 'destination' }],
    ['a destination to its price', {}, 'destination', { step: 'ride', field: null, autoQuote: true }],
    ['a stop without a destination to that', { destination: null }, 'stop-0', { field: 'destination' }],
  ])('%s', (_, before, field, after) => {
    expect(afterPlace(plan(before), field ?? 'pickup')).toMatchObject(after);
  });

  test('a picked time is the ride’s once the rider goes on with it, at a new price', () => {
    const before = plan({ ...inAnHour, picked: { date: '2027-03-02', time: '09:30' } });
    expect({ ...before, ...toScheduled(before) }).toMatchObject({
      scheduled: true,
      date: '2027-03-02',
      time: '09:30',
      quote: null,
      autoQuote: true,
    });
  });

  test('whoever has picked a time, and no destination yet, is asked for it without a reproach', () => {
    const after = toScheduled(plan({ destination: null, step: 'locations', autoQuote: false }));
    expect(after).toMatchObject({ open: true, step: 'locations', field: 'destination', scheduled: true });
    expect(after.autoQuote).toBeUndefined();
  });

  test('the phone’s own position is never kept as "Current location", which is elsewhere tomorrow', () => {
    const here = { ...soweto, address: 'Current location' };
    const route = wholeRoute(plan({ pickup: here, stops: [here] }));
    expect(route).toMatchObject({
      pickup: { address: 'Map pin -26.23620, 27.90830' },
      destination: rosebank,
    });
    const trip = { dropoff_lat: soweto.lat, dropoff_lng: soweto.lng, dropoff_address: here.address } as Job;
    expect(destinationOf(trip, 'Destination')).toEqual({ ...soweto, address: 'Destination' });
  });

  test('an earlier destination without an address is one only by another name', () => {
    const trip = { dropoff_lat: soweto.lat, dropoff_lng: soweto.lng, dropoff_address: ' ' } as Job;
    expect(destinationOf(trip)).toBeNull();
    expect(destinationOf(trip, 'Destination')).toEqual({ ...soweto, address: 'Destination' });
  });

  test('Back goes from the review to the rides, to the places and home', () => {
    const back = (change: PlanChange) => stepBack(plan(change));
    expect(back({})).toEqual({ step: 'ride' });
    expect(back({ step: 'ride' })).toEqual({ step: 'locations', field: 'destination' });
    expect(back({ step: 'send' })).toEqual({ step: 'locations', field: 'destination' });
    expect(back({ step: 'locations', field: 'destination' })).toEqual({ open: false });
  });
});

describe('a price', () => {
  const ask = (change: PlanChange, code: RideTierCode = 'COMFORT', terms = {}) =>
    quoteQuestion(plan(change), code, { ...offer, ...terms }, now);

  test('is asked for with everything that was chosen, and nothing that no longer counts', () => {
    const { body } = ask({
      pickup: { ...sandton, accuracy_meters: 8 } as never,
      stops: [soweto],
      musicRequest: 'jazz',
      luggageAssistance: true,
      assistanceNotes: ' a pram ',
      petFriendly: true,
    });
    expect(body).toEqual({
      service_code: 'RIDE',
      vehicle_tier_code: 'COMFORT',
      pickup_lat: sandton.lat,
      pickup_lng: sandton.lng,
      pickup_address: sandton.address,
      dropoff_lat: rosebank.lat,
      dropoff_lng: rosebank.lng,
      dropoff_address: rosebank.address,
      passenger_count: 2,
      bags_count: 0,
      stops: [soweto],
      conversation_preference: 'NO_PREFERENCE',
      audio_preference: null,
      music_request: null,
      luggage_assistance: true,
      assistance_notes: 'a pram',
      women_only: false,
      assisted: false,
      pet_friendly: true,
      ride_share: false,
    });
  });

  test.each<[PlanChange, object]>([
    [{ women: 'WOMEN_PLUS_PLUS' }, { women_only: true, assisted: false }],
    [{ assisted: true }, { women_only: false, assisted: true }],
    [{ petFriendly: true }, { pet_friendly: true, ride_share: false }],
    [{ rideShare: true }, { pet_friendly: false, ride_share: true }],
  ])('names the ride that it is for: %j', (choice, named) => {
    expect(ask(choice).body).toMatchObject(named);
    const route = { pickup: sandton, destination: rosebank, stops: [soweto] };
    expect(estimatesBody(route, plan(choice), ['COMFORT'])).toMatchObject({ ...named, stops: [soweto] });
  });

  test.each<[string, PlanChange, RideTierCode?, object?]>([
    ['Choose your pickup, destination and each stop.', { stops: [null] }],
    ['Choose an available ride with enough seats for everyone.', { passengers: 4 }],
    ['Choose an available ride with enough seats for everyone.', {}, 'COMFORT', { tiersCurrent: false }],
    ['Women rides are unavailable until', { women: 'WOMEN_PLUS' }, 'ECONOMY', { womenRides: false }],
    ['Women+ uses Economy. Clear', { women: 'WOMEN_PLUS' }],
    [
      'Women++ allows up to 3 passengers.',
      { women: 'WOMEN_PLUS_PLUS', passengers: 4 },
      'COMFORT',
      { tiers: offer.tiers.map((tier) => ({ ...tier, max_passengers: 6 })) },
    ],
    ['Scheduled Ride Share is not available yet.', { rideShare: true, ...inAnHour }],
    ['Ride Share does not support extra stops yet.', { rideShare: true, stops: [soweto] }],
    ['Ride Share cannot be combined with Women,', { rideShare: true, petFriendly: true }],
    ['Family Ride Share payment is not defined yet.', { rideShare: true, family }],
    ['Refresh the scheduling rules before continuing.', inAnHour, 'COMFORT', { policy: null }],
    ['Choose a pickup at least 30 minutes ahead.', { ...inAnHour, time: '10:10' }],
  ])('%s', (text, change, code = 'COMFORT', terms = {}) => {
    expect(() => ask(change, code, terms)).toThrow(text);
  });

  test.each<[string, PlanChange, [usable: boolean, bookable: boolean], number?]>([
    ['as asked', {}, [true, true]],
    ['for another category', { tierCode: 'XL' }, [false, false]],
    ['for other people', { passengers: 3 }, [false, false]],
    ['for a ride that is shared now', { rideShare: true }, [false, false]],
    ['for a ride with help now', { assisted: true }, [false, false]],
    ['for a ride with a pet now', { petFriendly: true }, [false, false]],
    ['that expired by the server’s clock', {}, [false, false], now + 300_000],
    ['without a driver', { quote: quoteOf({ standard_available: false }) }, [true, false]],
    [
      'without a driver, for later',
      { quote: quoteOf({ standard_available: false }), ...inAnHour },
      [true, true],
    ],
    ['for a time that passed', { ...inAnHour, time: '10:00' }, [false, false]],
  ])('%s', (_, change, expected, at = now) => {
    expect([quoteUsable(plan(change), offer, at), quoteBookable(plan(change), offer, at)]).toEqual(expected);
  });

  test('a card may pay only under the terms that the rider is shown', () => {
    const answer = {
      payment_methods_available_for_booking: ['CASH', 'CARD'],
      card_status: 'PAYSTACK_LIVE_SAVED_CARD_AVAILABLE',
      card_payment: {
        provider: 'PAYSTACK',
        environment: 'live',
        charge_timing: 'ON_DRIVER_ACCEPT',
        live_enabled: true,
        terms_version: 'VURO_TRIP_CHARGE_ON_ACCEPT_1',
      },
    };
    expect(offersCard(answer, plan())).toBe(true);
    expect(offersCard(answer, plan({ rideShare: true }))).toBe(false);
    const other = { ...answer, card_payment: { ...answer.card_payment, terms_version: '2' } };
    expect(offersCard(other, plan())).toBe(false);
  });
});

describe('a request', () => {
  test.each<[string, PlanChange]>([
    ['Choose the passenger count, including you,', { passengersConfirmed: false }],
    ['Choose a valid passenger count for this vehicle,', { passengers: 4 }],
    ['Family wallet bookings are not available yet.', { family: { ...family, payment: 'FAMILY_WALLET' } }],
    ['Review your Family profile choice and sharing consent', { family: { ...family, consent: false } }],
    ['Check a current estimate before', { quote: null }],
    ['Check a current estimate before', { assisted: true }],
    ['Check a current estimate before', { quote: quoteOf({ standard_available: false }) }],
  ])('%s…', (text, change) => {
    expect(() => checkRequest(plan(change), offer, now)).toThrow(text);
  });

  const body = (change: PlanChange, pickupAt: string | null = null) =>
    requestBody(plan(change), quoteOf(), pickupAt, () => 'new-key');

  test('holds what its payment needs and no key more', () => {
    const cash = { quote_id: 'q1', payment_method: 'CASH', queue_mode: 'STANDARD' };
    expect(body({})).toEqual(cash);
    expect(body({}, '2027-03-01T09:00:00.000Z')).toEqual({
      ...cash,
      scheduled_pickup_at: '2027-03-01T09:00:00.000Z',
    });
    expect(body({ payment: card, cardOffered: true })).toEqual({
      ...cash,
      payment_method: 'CARD',
      payment_card_id: 'c1',
      payment_request_key: 'new-key',
      payment_accepted: true,
      payment_terms_version: 'VURO_TRIP_CHARGE_ON_ACCEPT_1',
    });
    expect(body({ payment: card, cardOffered: true, family })).toEqual({
      ...cash,
      family_id: family.id,
      family_consent_version: 'VURO_FAMILY_HISTORY_1',
      family_sharing_confirmed: true,
    });
  });

  test('never charges a card that isn’t accepted or no longer offered', () => {
    const refusal = 'Choose a current saved card and accept the one-time card charge before requesting.';
    expect(() => body({ payment: card })).toThrow(refusal);
    expect(() => body({ payment: { ...card, accepted: false }, cardOffered: true })).toThrow(refusal);
  });

  test('stands only if price and family are still those of the press', () => {
    const pressed = plan({ family });
    expect(() => checkFamilyAgain(pressed, pressed)).not.toThrow();
    expect(() => checkFamilyAgain(pressed, plan())).toThrow('Review the current Family sharing choice');
    expect(checkAgain(pressed, offer, now)).toBeNull();
    expect(() => checkAgain(pressed, offer, now + 300_000)).toThrow('Your estimate expired during');
  });

  test('to share a ride has no room for anything else', () => {
    expect(sharePlan(plan())).toMatchObject({
      pickup: sandton,
      stops: [],
      tierCode: 'COMFORT',
      rideShare: true,
    });
    for (const change of [{ stops: [soweto] }, { petFriendly: true }, { queue: 'PRIORITY' } as const]) {
      expect(() => sharePlan(plan(change))).toThrow('Refresh the Ride Share options before requesting.');
    }
  });
});

describe('an earlier ride', () => {
  const trip = (job: object): JobDetail => ({
    job: {
      id: 'j1',
      job_status: 'COMPLETED',
      pickup_lat: sandton.lat,
      pickup_lng: sandton.lng,
      pickup_address: ' ',
      dropoff_lat: rosebank.lat,
      dropoff_lng: rosebank.lng,
      dropoff_address: rosebank.address,
      vehicle_tier_code: 'COMFORT',
      passenger_count: 3,
      stops: [],
      ...job,
    },
    stops: [
      { id: 's1', position: 1, stop_status: 'COMPLETED', ...soweto },
      { id: 's2', position: 2, stop_status: 'PENDING', ...soweto },
    ],
  });

  test('is planned as it was, and a retry is priced at once', () => {
    const wishes = { women_only: true, pet_friendly: true, assisted: true, payment_method: 'CARD' };
    expect(planFromTrip(trip(wishes), { retry: true })).toMatchObject({
      pickup: { ...sandton, address: 'Pickup' },
      destination: rosebank,
      stops: [soweto],
      passengers: 3,
      passengersConfirmed: true,
      tierCode: 'COMFORT',
      women: 'WOMEN_PLUS_PLUS',
      petFriendly: true,
      assisted: true,
      payment: { method: 'CARD', accepted: false },
      open: true,
      step: 'ride',
      autoQuote: true,
    });
    const past = trip({ ...wishes, rider_user_id: 'u1', pickup_address: sandton.address });
    expect(planFromTrip(activityRebookTrip(past, 'u1'))).toMatchObject({
      women: 'WOMEN_PLUS_PLUS',
      petFriendly: true,
      assisted: true,
    });
  });

  test('in a retired category starts in Economy, and one without places asks for them', () => {
    const old = planFromTrip(trip({ vehicle_tier_code: 'LITE', pickup_lat: null }));
    expect(old).toMatchObject({ tierCode: 'ECONOMY', pickup: null, step: 'locations', field: 'destination' });
  });
});

describe('a draft', () => {
  const draft = draftOf(
    plan({
      ...inAnHour,
      women: 'WOMEN_PLUS_PLUS',
      petFriendly: true,
      assisted: true,
      stops: [soweto],
      payment: card,
    }),
    'u1',
  );

  test('brings the trip back as it was chosen, without its price', async () => {
    await writeRiderTripDraft('u1', draft);
    const saved = await readRiderTripDraft('u1');
    const restored = { ...emptyPlan, ...(saved && planFromDraft(emptyPlan, saved)) };
    expect(restored).toMatchObject({
      ...inAnHour,
      pickup: sandton,
      destination: rosebank,
      stops: [soweto],
      tierCode: 'COMFORT',
      passengersConfirmed: true,
      petFriendly: true,
      women: 'WOMEN_PLUS_PLUS',
      assisted: true,
      payment: { method: 'CARD', accepted: false },
      quote: null,
      open: false,
    });
    await writeRiderTripDraft('u1', null);
    expect(await readRiderTripDraft('u1')).toBeNull();
  });

  test.each<[string, object]>([
    ['of another rider', { userId: 'u2' }],
    ['with four stops', { stops: [soweto, soweto, soweto, soweto] }],
    ['for nine people', { passengers: 9 }],
    ['in a retired category', { tierCode: 'LITE' }],
    ['with too long a wish', { musicRequest: 'x'.repeat(121) }],
    ['paid by no family', { familyPaymentChoice: 'FAMILY_WALLET' }],
  ])('%s needs checking, and stays', async (_, change) => {
    const saved = JSON.stringify({ ...draft, ...change });
    await writeLocalValue('vuro.rider.trip-draft.u1.v1', saved);
    await expect(readRiderTripDraft('u1')).rejects.toThrow('Your saved trip details need checking.');
  });

  test('is nobody else’s', async () => {
    await expect(writeRiderTripDraft('u2', draft)).rejects.toThrow('Trip details belong to another account.');
  });
});
