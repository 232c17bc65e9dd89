/*
 * Follows the money of card rides through consent, charge, settlement and refund, and checks the
 * ledger after every test. cardRide sets the scene with a rider, a saved card, one driver nearby
 * and an ordered ride; take lets the driver accept, which is when the card is charged, and ride
 * drives on to a given status. hurry and answerCheckout decide how the bank or the rider responds.
 * Many steps are run over twice, because a repeated request must not move money again. Saving a
 * card credits 500 cents, which is why that sum turns up in the wallets later.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import {
  agreeAgain,
  cardRideOf,
  payAdjustment,
  refundOf,
  rideTerms,
  settlementOf,
} from '../../service/money/cardRide.ts';
import { checkSetup, setupTerms, startSetup } from '../../service/money/cardSetup.ts';
import { cardsOf, removeCard } from '../../service/money/cards.ts';
import { answerCheckout } from '../../service/money/checkout.ts';
import { balanceOf, faultsInBooks, walletOf } from '../../service/money/ledger.ts';
import { openOrder, showOrder, startOrder } from '../../service/money/sandboxOrders.ts';
import { notificationsOf } from '../../service/notices.ts';
import { review } from '../../service/reviews.ts';
import { accept, offersOf, search } from '../../service/trip/dispatch.ts';
import { checkPin, pinOf, start } from '../../service/trip/driving.ts';
import { cancelByRider, endEarly, previewEnding, release } from '../../service/trip/ending.ts';
import '../../service/trip/fareReviews.ts';
import { driverShare } from '../../service/trip/fares.ts';
import { hurry } from '../../service/trip/hurry.ts';
import { paymentOf } from '../../service/trip/payment.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { previewChange, resolveChange, submitChange } from '../../service/trip/routeChanges.ts';
import type { Job, User } from '../../service/world.ts';
import { cancelling, driverAt, goOn, order, person, refusal, twice, wait, way } from './rideCourse.ts';

test.afterEach(() => expect(faultsInBooks()).toEqual([]));

/**
 * Each call makes a new request_key. To send the same request again, a test has to keep the first
 * result.
 */
const consent = () => ({ request_key: randomUUID(), accepted: true, terms_version: setupTerms });

test('a card is saved and its payment credited once, however often the phone asks', () => {
  const rider = person('RIDER', randomUUID());
  expect(balanceOf(walletOf(rider))).toBe(0);
  const asked = consent();
  // The first repeat has the same key and the second a new one, and both get the setup that is
  // already open, so no second payment is begun.
  const setup = startSetup(rider, asked);
  // The answer was lost, or the app was closed and knows nothing of the first request.
  expect([startSetup(rider, asked), startSetup(rider, consent())]).toEqual([setup, setup]);
  expect(checkSetup(rider, setup.id).state).toBe('CUSTOMER_ACTION_REQUIRED');

  answerCheckout(setup.checkout, 'accepted');
  // Comes too late: the first answer stands, and the setup is PAID.
  answerCheckout(setup.checkout, 'declined');
  for (const _ of twice) expect(checkSetup(rider, setup.id).state).toBe('PAID');
  expect([cardsOf(rider).length, balanceOf(walletOf(rider))]).toEqual([1, 500]);
  // Even when the setup is finished, its old key leads back to it and doesn't start another.
  expect(startSetup(rider, asked)).toBe(setup);

  const [card] = cardsOf(rider);
  const other = person('RIDER', randomUUID());
  expect(refusal(() => removeCard(other, card?.id ?? ''))).toBe('CARD_NOT_FOUND');
  expect(refusal(() => checkSetup(other, setup.id))).toBe('CARD_SETUP_NOT_FOUND');
  // Removing the card a second time is no error, and the 500 cents stay in the wallet without it.
  for (const _ of twice) removeCard(rider, card?.id ?? '');
  expect([cardsOf(rider).length, balanceOf(walletOf(rider))]).toEqual([0, 500]);
});

test('a declined card costs nothing, and another one can be tried', () => {
  const rider = person('RIDER', randomUUID());
  const first = startSetup(rider, consent());
  answerCheckout(first.checkout, 'declined');
  expect(checkSetup(rider, first.id).state).toBe('PAYMENT_FAILED');
  expect([cardsOf(rider).length, balanceOf(walletOf(rider))]).toEqual([0, 0]);
  // A failed setup is closed, so a new consent begins a new one.
  expect(startSetup(rider, consent()).id).not.toBe(first.id);
});

test('nothing is begun without consent to exactly these terms', () => {
  const rider = person('RIDER', randomUUID());
  // Each wrong value is laid over a complete consent, so one field at a time is the reason for the
  // refusal.
  for (const wrong of [{ accepted: false }, { terms_version: 'VURO_CARD_SETUP_R6_1' }, { request_key: '1' }])
    expect(refusal(() => startSetup(rider, { ...consent(), ...wrong }))).toBe(
      'PAYSTACK_LIVE_CONSENT_REQUIRED',
    );
});

/**
 * Leaves 500 in the rider's wallet and -500 on the card's account, the figures from which the
 * balances below start.
 */
function riderWithCard(area: string) {
  const rider = person('RIDER', area);
  const { id, checkout } = startSetup(rider, consent());
  answerCheckout(checkout, 'accepted');
  checkSetup(rider, id);
  return { rider, card: cardsOf(rider)[0]?.id ?? '' };
}

/**
 * Every call is a new consent with a key of its own. A retry of the same consent needs the object
 * itself, as with again and agreed below.
 */
const charge = (card: string, terms = rideTerms) => ({
  payment_card_id: card,
  payment_request_key: randomUUID(),
  payment_accepted: true,
  payment_terms_version: terms,
});
/**
 * Paying more than was agreed at first has terms of its own, and a consent to one kind doesn't
 * cover the other.
 */
const difference = (card: string) => charge(card, 'VURO_TRIP_FARE_ADJUSTMENT_1');

/** A ride by card that a driver nearby may take. */
function cardRide(way = {}) {
  const area = randomUUID();
  const driver = driverAt(area, 1);
  const { rider, card } = riderWithCard(area);
  const job = order(rider, way, { payment_method: 'CARD', ...charge(card) });
  return { rider, card, driver, job, paid: () => balanceOf(`ride ${job.id}`) };
}
const take = (driver: User) => accept(driver, offersOf(driver)[0]?.id ?? '');
function ride(job: Job, until: Job['job_status']) {
  // Looks before each step, so a ride that already stands at the wanted status isn't moved.
  while (job.job_status !== until) goOn(job);
}

test('a card is charged once, by the agreed amount, and only when a driver accepts', () => {
  const { rider, driver, job, paid } = cardRide();
  expect(paid()).toBe(0);
  const offer = offersOf(driver)[0]?.id ?? '';
  for (const _ of twice) accept(driver, offer);
  expect(paid()).toBe(job.quoted_total_cents);
  // The next driver finds the ride paid.
  const next = driverAt(rider.area, 2);
  // The driver gives the ride back but the charge stays with it. The next driver's acceptance
  // charges nothing more, as the balances after the ride show.
  release(driver, job, { reason_code: 'VEHICLE_ISSUE' });
  take(next);
  ride(job, 'COMPLETED');
  expect([paid(), balanceOf(walletOf(rider))]).toEqual([job.final_total_cents, 500]);
  expect(settlementOf(job).status).toBe('BALANCED');
  expect(paymentOf(job)).toMatchObject({ status: 'PAID', payment_confirmed: true });
});

test('a declined card lets the driver go, and the ride waits for another consent', () => {
  const { rider, card, driver, job, paid } = cardRide();
  // Decides the bank's answer before the driver accepts, since accepting is what asks the bank.
  hurry(rider, 'decline');
  expect(refusal(() => take(driver))).toBe('RIDER_CARD_DECLINED');
  expect(job).toMatchObject({ job_status: 'SEARCHING', driver_user_id: null, dispatch_paused: false });
  // The ride goes on searching but is offered to nobody until the rider consents again. The 300
  // seconds below don't end it either.
  expect([paid(), cardRideOf(job).status, offersOf(driver).length]).toEqual([0, 'RELEASED', 0]);
  wait(300);
  expect(job.job_status).toBe('SEARCHING');

  // refusal gives 'done' when nothing was turned down, so this asks only that the call fails,
  // whatever the code.
  expect(refusal(() => agreeAgain(job, { ...charge(card), payment_accepted: false }))).not.toBe('done');
  const again = charge(card);
  // The first call takes the new consent. The same one again returns false, as nothing is left to
  // do, and a different one is refused on the next line.
  expect([agreeAgain(job, again), agreeAgain(job, again)]).toEqual([true, false]);
  expect(refusal(() => agreeAgain(job, charge(card)))).toBe('PAYSTACK_TRIP_LIVE_NOT_RETRYABLE');
  // The driver has no offer any more, so the ride has to be searched for again before take can
  // find one.
  search(job);
  take(driver);
  expect(paid()).toBe(job.quoted_total_cents);
});

test('a ride waits for its bank before it starts, and for its rider no longer than ten minutes', () => {
  // A delayed charge goes through by itself within 25 seconds, while one that needs an action
  // waits until the rider pays.
  for (const [answer, end] of [
    ['delay', () => wait(25)],
    ['action', (rider: User) => hurry(rider, 'pay')],
  ] as const) {
    const { rider, driver, job, paid } = cardRide();
    hurry(rider, answer);
    take(driver);
    ride(job, 'WAITING_FOR_VERIFICATION');
    // The PIN is checked first, so the missing payment is all that still holds back the start.
    checkPin(job, pinOf(job)?.code);
    expect([paid(), refusal(() => start(job))]).toEqual([0, 'CARD_PAYMENT_PENDING']);
    end(rider);
    expect([paid(), refusal(() => start(job))]).toEqual([job.quoted_total_cents, 'done']);
  }
  const { rider, driver, job, paid } = cardRide();
  hurry(rider, 'action');
  take(driver);
  // Five seconds more than ten minutes. The ride then goes back to searching without its driver,
  // and nothing has been charged.
  wait(605);
  expect(job).toMatchObject({ job_status: 'SEARCHING', driver_user_id: null });
  expect([paid(), cardRideOf(job).status]).toEqual([0, 'RELEASED']);
  // The driver, who is on the way to the pickup, hears that it is off.
  expect(notificationsOf(driver)[0]?.title).toBe('Your rider’s card payment failed');
});

test('a higher final fare needs a consent of its own, and is paid once', () => {
  const { rider, card, driver, job, paid } = cardRide();
  take(driver);
  ride(job, 'DRIVER_ARRIVED');
  // Asked for while the driver stands at the pickup, so that the final fare comes out above the
  // quoted one. The check of due > 0 makes sure that it did.
  hurry(rider, 'wait');
  ride(job, 'COMPLETED');
  const due = (job.final_total_cents ?? 0) - job.quoted_total_cents;
  expect(settlementOf(job)).toMatchObject({ status: 'ADJUSTMENT_REQUIRED', adjustment_due_cents: due });
  // The quoted amount is paid by now, but the payment doesn't count as confirmed while a
  // difference is open.
  expect([due > 0, paymentOf(job).payment_confirmed]).toEqual([true, false]);

  expect(refusal(() => payAdjustment(job, charge(card)))).toBe('PAYSTACK_LIVE_CONSENT_REQUIRED');
  hurry(rider, 'decline');
  // A declined attempt doesn't use up the adjustment, and the next consent can still pay it.
  expect(refusal(() => payAdjustment(job, difference(card)))).toBe('CARD_DECLINED');
  const agreed = difference(card);
  for (const _ of twice) payAdjustment(job, agreed);
  // A new key can't pay twice: once the difference is settled, nothing is due, whatever the
  // consent.
  expect(refusal(() => payAdjustment(job, difference(card)))).toBe('PAYSTACK_TRIP_LIVE_NOTHING_DUE');
  expect([paid(), settlementOf(job).adjustment_paid_cents]).toEqual([job.final_total_cents, due]);
});

test('what a ride costs less goes to the wallet, and what a cancelled one cost back to the card', () => {
  // A dropoff of its own, so that an early end leaves part of the quoted price over. The check
  // that rest is above 0 depends on it.
  const short = cardRide({ dropoff_lat: -25.85 });
  take(short.driver);
  ride(short.job, 'IN_PROGRESS');
  const { id } = previewEnding(short.job, { reason_code: 'RIDER_REQUEST' });
  for (const _ of twice) endEarly(short.job, id);
  const rest = short.job.quoted_total_cents - (short.job.final_total_cents ?? 0);
  expect(rest).toBeGreaterThan(0);
  // The unused part joins the 500 cents in the wallet, and the ride's account keeps just the final
  // fare.
  expect([short.paid(), balanceOf(walletOf(short.rider))]).toEqual([short.job.final_total_cents, 500 + rest]);

  const cancelled = cardRide();
  take(cancelled.driver);
  wait(150);
  for (const _ of twice) cancelByRider(cancelled.rider, cancelled.job, cancelling(cancelled.job));
  const fee = cancelled.job.cancellation_fee_cents;
  const back = cancelled.job.quoted_total_cents - (fee ?? 0);
  expect([fee, cancelled.paid()]).toEqual([2500, 2500]);
  expect(refundOf(cancelled.job)).toMatchObject({ state: 'PROCESSED', refund_amount_cents: back });
  // The refund went to the card itself, so all it has paid is 500 for the setup and the fee of
  // 2500. The wallet isn't touched by a cancelled ride.
  expect(balanceOf(`card ${cancelled.card}`)).toBe(-500 - 2500);
});

test('a ride under review is settled once somebody has decided about it', () => {
  for (const approved of [true, false]) {
    const { rider, driver, job, paid } = cardRide();
    take(driver);
    ride(job, 'IN_PROGRESS');
    endEarly(job, previewEnding(job, { reason_code: 'SAFETY_CONCERN' }).id);
    // Until the review the ride holds the full quoted amount, and no part of it is returned.
    expect([paid(), settlementOf(job).status]).toEqual([job.quoted_total_cents, 'REVIEW_REQUIRED']);
    review(rider, 'fare', approved, null);
    expect(refusal(() => review(rider, 'fare', approved, null))).toBe('NOTHING_TO_REVIEW');
    expect(job.final_total_cents === 0).toBe(!approved);
    expect(paid()).toBe(job.final_total_cents);
    // What the ride didn't cost goes to the wallet. After a rejection paid() is 0, so the rider
    // gets the whole quoted total on top of their 500.
    expect(balanceOf(walletOf(rider))).toBe(500 + job.quoted_total_cents - paid());
  }
});

test('a route that changes on a ride by card costs what both agreed to, and nothing twice', () => {
  const zoo = { lat: -25.7388, lng: 28.1889, address: 'The zoo' };
  const near = { dropoff_lat: -25.747, dropoff_lng: 28.19, dropoff_address: 'Around the corner' };
  // Two changes that make the ride dearer and two that make it cheaper, each once before the
  // pickup and once on the way.
  const cases: [Job['job_status'], object, Record<string, unknown>][] = [
    ['DRIVER_ASSIGNED', {}, { add_stop: zoo }],
    ['IN_PROGRESS', {}, { add_stop: zoo }],
    ['DRIVER_ASSIGNED', { dropoff_lat: -25.85 }, near],
    ['IN_PROGRESS', { dropoff_lat: -25.85 }, near],
  ];
  for (const [status, way, wanted] of cases) {
    const { rider, card, driver, job, paid } = cardRide(way);
    take(driver);
    ride(job, status);
    // Kept from before the change, since everything below is measured against this first charge.
    const first = paid();
    const change = previewChange(rider, job, wanted).route_change;
    submitChange(rider, job, change.id);
    for (const _ of twice) resolveChange(driver, job, change.id, { accept: true });
    // Nothing is charged on the way, and the next driver finds the ride as it was agreed.
    if (status === 'DRIVER_ASSIGNED') {
      const next = driverAt(rider.area, 2);
      release(driver, job, { reason_code: 'VEHICLE_ISSUE' });
      take(next);
    }
    expect(paid()).toBe(first);
    ride(job, 'COMPLETED');

    const agreed = change.quoted_total_after_cents;
    // Above zero it is still to be paid, below zero it goes to the wallet. With 7000 charged and
    // 9000 agreed, 2000 are due and nothing is credited; the other way round, 2000 are credited
    // and nothing is due.
    const more = agreed - first;
    expect(job).toMatchObject({
      final_total_cents: agreed,
      final_driver_earnings_cents: driverShare(agreed, job.booking_fee_cents),
    });
    expect(settlementOf(job)).toMatchObject({
      adjustment_due_cents: Math.max(0, more),
      wallet_credit_cents: Math.max(0, -more),
    });
    if (more > 0) payAdjustment(job, difference(card));
    // A cheaper route gives nothing back to the card, as the difference lies in the wallet, so the
    // card has paid the larger of the two amounts and the 500 for its setup.
    expect([paid(), balanceOf(`card ${card}`)]).toEqual([agreed, -500 - Math.max(first, agreed)]);
    expect(paymentOf(job)).toMatchObject({ status: 'PAID', amount_cents: agreed });
  }
});

test('nobody rides on a card without consent, on a removed card, or on somebody else’s', () => {
  const { rider, card } = riderWithCard(randomUUID());
  const other = riderWithCard(randomUUID());
  const book = (consent: object) => refusal(() => order(rider, {}, { payment_method: 'CARD', ...consent }));
  expect(book({})).toBe('PAYSTACK_LIVE_CONSENT_REQUIRED');
  expect(book(charge(card, 'VURO_TRIP_CHARGE_ON_ACCEPT_0'))).toBe('PAYSTACK_LIVE_CONSENT_REQUIRED');
  expect(book(charge(other.card))).toBe('PAYSTACK_LIVE_CARD_NOT_AVAILABLE');
  removeCard(rider, card);
  // The consent is complete, but the card is gone. The rider gets the same code as for somebody
  // else's card.
  expect(book(charge(card))).toBe('PAYSTACK_LIVE_CARD_NOT_AVAILABLE');
});

test('a test payment is one order for a price, and says when it was paid late', () => {
  const rider = person('RIDER', randomUUID());
  const quote_id = makeQuote(rider, way).id;
  // Every call has a new request_id, and still the second one gets the first order: the quote and
  // not the request decides which order it is.
  const start = () => startOrder(rider, { quote_id, queue_mode: 'STANDARD', request_id: randomUUID() });
  const order = start();
  expect(start()).toBe(order);
  // The id alone doesn't open an order. It takes the token that was given out with it.
  expect(refusal(() => openOrder(order.id, 'guess'))).toBe('CHECKOUT_NOT_FOUND');
  openOrder(order.id, order.token);
  expect(showOrder(order)).toMatchObject({ status: 'OPENED', expired: false, confirmed_at: null });
  // After half an hour the order has expired, but a payment that arrives then is recorded as
  // PAID_LATE and not dropped.
  wait(1800);
  answerCheckout(order.checkout, 'accepted');
  expect(showOrder(order)).toMatchObject({ status: 'PAID_LATE', expired: true });
});
