import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { deliveryOf } from '../../service/courier/cash.ts';
import { endBySupport } from '../../service/courier/closing.ts';
import { earnings } from '../../service/courier/deliveries.ts';
import { payAdjustment, rideTerms, settlementOf } from '../../service/money/cardRide.ts';
import { saveCard } from '../../service/money/cards.ts';
import { creditExtra, creditsOf } from '../../service/money/earnings.ts';
import { balanceOf, faultsInBooks, walletOf } from '../../service/money/ledger.ts';
import { payOut, payoutRecord, payoutsOf } from '../../service/money/payouts.ts';
import { onFile } from '../../service/onboarding/onFile.ts';
import { approve, reject } from '../../service/reviews.ts';
import { goOffline } from '../../service/trip/duty.ts';
import { cancelByRider, endEarly, previewEnding } from '../../service/trip/ending.ts';
import '../../service/trip/fareReviews.ts';
import { hurry } from '../../service/trip/hurry.ts';
import type { Job, User } from '../../service/world.ts';
import { ask, book, carried } from './parcelCourse.ts';
import { cancelling, driverAt, goOn, order, person, refusal, wait } from './rideCourse.ts';
import { faultsOfMoney } from './rideMoney.ts';

const consent = (card: string, terms = rideTerms) => ({
  payment_card_id: card,
  payment_request_key: randomUUID(),
  payment_accepted: true,
  payment_terms_version: terms,
});

type Ride = { rider: User; driver: User; job: Job; card: string };
function ride(payment_method: 'CASH' | 'CARD', until: Job['job_status']): Ride {
  const area = randomUUID();
  const driver = driverAt(area, 1);
  const rider = person('RIDER', area);
  const card = saveCard(rider.id, { brand: 'VISA', last4: '4081' }).id;
  const job = order(rider, { dropoff_lat: -25.85 }, { payment_method, ...consent(card) });
  while (job.job_status !== until) goOn(job);
  return { rider, driver, job, card };
}
const end = (job: Job, reason_code: string) => endEarly(job, previewEnding(job, { reason_code }).id);

function rideWithWait(method: 'CASH' | 'CARD'): Ride {
  const made = ride(method, 'DRIVER_ARRIVED');
  hurry(made.rider, 'wait');
  while (made.job.job_status !== 'COMPLETED') goOn(made.job);
  return made;
}

const roads: Record<string, (method: 'CASH' | 'CARD') => Ride> = {
  'driven to its end': (method) => ride(method, 'COMPLETED'),
  'with a wait at the door': rideWithWait,
  'ended early'(method) {
    const made = ride(method, 'IN_PROGRESS');
    end(made.job, 'RIDER_REQUEST');
    return made;
  },
  'ended early, and looked into'(method) {
    const made = ride(method, 'IN_PROGRESS');
    end(made.job, 'SAFETY_CONCERN');
    expect(faultsOfMoney(made.job)).toEqual([]);
    approve(made.rider, 'fare');
    return made;
  },
  'ended early after a toll, and waived'(method) {
    const made = ride(method, 'IN_PROGRESS');
    hurry(made.rider, 'toll');
    end(made.job, 'SAFETY_CONCERN');
    reject(made.rider, 'fare');
    return made;
  },
  'called off too late'(method) {
    const made = ride(method, 'DRIVER_ARRIVED');
    cancelByRider(made.rider, made.job, cancelling(made.job));
    return made;
  },
  'called off in time'(method) {
    const made = ride(method, 'DRIVER_ASSIGNED');
    cancelByRider(made.rider, made.job, cancelling(made.job));
    return made;
  },
};

test('whichever way a ride ends, all pages name the same money, and the books agree', () => {
  for (const [name, take] of Object.entries(roads))
    for (const method of ['CASH', 'CARD'] as const)
      expect([name, method, ...faultsOfMoney(take(method).job)]).toEqual([name, method]);
  expect(faultsInBooks()).toEqual([]);
});

test('a parcel’s money is the same on all pages, also where some of it comes late', () => {
  for (const payer of ['SENDER', 'RECIPIENT'] as const) {
    const { driver, booker, job, to, status } = carried(payer);
    onFile(driver).payout = { account_number: '62000012345' } as ReturnType<typeof onFile>['payout'];
    to('failed-delivery', { reason: 'RECIPIENT_UNAVAILABLE' });
    to('verify-return-pin', { pin: ask(booker, 'GET jobs/:id/return', job.id).return_pin });
    const due = { expected_unpaid_cents: status().remaining_cash_due_cents };
    const version = (kind: string) => ({ confirmation_version: `VURO_COURIER_${kind}_V1` });
    to('close-return-unpaid', { ...due, no_additional_cash_received: true, ...version('UNPAID_RETURN') });
    expect(faultsOfMoney(job)).toEqual([]);

    const tip = { kind: 'TIP', job_id: job.id, payment_method: 'CARD', description: '' } as const;
    creditExtra(driver, { ...tip, amount_cents: 10_000 });
    payOut(driver, 'PAID');
    goOffline(driver);
    to('collect-return-debt', { ...due, cash_received: true, ...version('LATE_CASH') });
    expect(faultsOfMoney(job)).toEqual([]);
    // What the service keeps of the late cash is held back from the next payout.
    creditExtra(driver, { ...tip, amount_cents: 10_000 });
    const earned = creditsOf(driver).reduce((sum, each) => sum + each.amount_cents - each.cash_cents, 0);
    const [before] = payoutsOf(driver);
    expect(payoutRecord(driver).available_for_payout_cents).toBe(earned - Number(before?.amount_cents));
  }
});

test('a parcel whose car breaks down costs nobody anything, once the money is back', () => {
  const { booker, job, to } = carried('SENDER');
  const amount = { expected_amount_cents: job.quoted_total_cents };
  const version = (kind: string) => ({ confirmation_version: `VURO_COURIER_BREAKDOWN${kind}_V1` });
  to('report-breakdown', { breakdown_reported: true, ...version('') });
  const { return_pin: pin } = ask(booker, 'GET jobs/:id/breakdown/return-pin', job.id);
  to('verify-breakdown-return', { pin });
  to('declare-breakdown-refund', { ...amount, cash_refunded: true, ...version('_REFUND') });
  ask(booker, 'POST jobs/:id/confirm-breakdown-refund', job.id, {
    ...{ request_id: randomUUID(), ...amount, cash_received: true },
    ...version('_REFUND_RECEIVED'),
  });
  to('close-breakdown');
  expect([job.job_status, job.final_total_cents, ...faultsOfMoney(job)]).toEqual(['COMPLETED', 0]);
});

test('cash for a parcel that support ends goes back to its sender, and a delivered one stays paid', () => {
  const { driver, booker, job, status } = carried('SENDER');
  const paid = job.quoted_total_cents;
  endBySupport(job);
  expect([job.job_status, status().cash_received_cents, ...faultsOfMoney(job)]).toEqual(['CANCELLED', paid]);
  expect(balanceOf(walletOf(booker))).toBe(paid);
  const tip = { kind: 'TIP', job_id: job.id, payment_method: 'CARD', description: '' } as const;
  creditExtra(driver, { ...tip, amount_cents: paid + 100 });
  expect(payoutRecord(driver).available_for_payout_cents).toBe(100);
  expect(faultsInBooks()).toEqual([]);

  const there = carried('SENDER');
  const { delivery_pin: pin } = ask(there.booker, 'POST jobs/:id/delivery-pin', there.job.id);
  there.to('verify-delivery-pin', { pin });
  endBySupport(there.job);
  expect([there.job.job_status, ...faultsOfMoney(there.job)]).toEqual(['COMPLETED']);
  expect(balanceOf(walletOf(there.booker))).toBe(0);
});

test('cash that support gave back for a broken-down parcel can’t be given back again', () => {
  const { driver, booker, job, to } = carried('SENDER');
  const amount = { expected_amount_cents: job.quoted_total_cents };
  const version = (kind: string) => ({ confirmation_version: `VURO_COURIER_BREAKDOWN${kind}_V1` });
  to('report-breakdown', { breakdown_reported: true, ...version('') });
  to('verify-breakdown-return', {
    pin: ask(booker, 'GET jobs/:id/breakdown/return-pin', job.id).return_pin,
  });
  to('declare-breakdown-refund', { ...amount, cash_refunded: true, ...version('_REFUND') });
  endBySupport(job);
  const owes = () => creditsOf(driver).reduce((sum, { cash_cents }) => sum + cash_cents, 0);
  const confirm = () =>
    ask(booker, 'POST jobs/:id/confirm-breakdown-refund', job.id, {
      ...{ request_id: randomUUID(), ...amount, cash_received: true },
      ...version('_REFUND_RECEIVED'),
    });
  expect(refusal(confirm)).toBe('JOB_NOT_IN_PROGRESS');
  expect([owes(), balanceOf(walletOf(booker))]).toEqual([job.quoted_total_cents, job.quoted_total_cents]);
});

test('cash that came back before support ended the delivery isn’t paid twice, nor taken from its driver', () => {
  const { driver, booker, job, to } = carried('SENDER');
  const amount = { expected_amount_cents: job.quoted_total_cents };
  const version = (kind: string) => ({ confirmation_version: `VURO_COURIER_BREAKDOWN${kind}_V1` });
  to('report-breakdown', { breakdown_reported: true, ...version('') });
  to('verify-breakdown-return', {
    pin: ask(booker, 'GET jobs/:id/breakdown/return-pin', job.id).return_pin,
  });
  to('declare-breakdown-refund', { ...amount, cash_refunded: true, ...version('_REFUND') });
  // Support has asked the sender.
  ask(booker, 'POST parcels/:id/end', job.id, { refunded: true });
  const owes = creditsOf(driver).reduce((sum, { cash_cents }) => sum + cash_cents, 0);
  expect([job.job_status, balanceOf(walletOf(booker)), owes]).toEqual(['COMPLETED', 0, 0]);
});

test('a parcel that was handed over stays owed when support ends what only the cash held up', () => {
  const there = carried('RECIPIENT');
  const { delivery_pin } = ask(there.booker, 'POST jobs/:id/delivery-pin', there.job.id);
  there.to('verify-delivery-pin', { pin: delivery_pin });
  const back = carried('SENDER');
  back.to('failed-delivery', { reason: 'RECIPIENT_UNAVAILABLE' });
  back.to('verify-return-pin', { pin: ask(back.booker, 'GET jobs/:id/return', back.job.id).return_pin });
  for (const { job } of [there, back]) {
    endBySupport(job);
    expect([job.job_status, ...faultsOfMoney(job)]).toEqual(['COMPLETED']);
  }
  expect([there.status().delivered_unpaid, back.status().returned_unpaid]).toEqual([true, true]);
  expect(balanceOf(walletOf(back.booker))).toBe(0);
});

test('what was paid in part for a parcel stays paid, and once support has settled the rest nobody owes anything', () => {
  for (const part of [2, 20]) {
    const { driver, booker, job, to, status } = carried('RECIPIENT');
    const { delivery_pin: pin } = ask(booker, 'POST jobs/:id/delivery-pin', job.id);
    to('verify-delivery-pin', { pin });
    ask(booker, 'POST parcels/:id/end', job.id, { paid_rand: String(part) });
    const rest = job.quoted_total_cents - part * 100;
    expect(status()).toMatchObject({ delivered_unpaid: true, unpaid_cents: rest });
    expect(faultsOfMoney(job)).toEqual([]);
    expect(refusal(() => order(booker))).toBe('BOOKER_UNPAID_COURIER_BALANCE');

    ask(booker, 'POST parcels/:id/settle', job.id);
    expect(status()).toMatchObject({ delivered_unpaid: false, support_settled_cents: rest });
    expect(order(booker).job_status).toBe('SEARCHING');
    // The driver holds the part in cash, and gets the rest of what they earned.
    const { all } = earnings(deliveryOf(job));
    const [credit] = creditsOf(driver);
    expect(credit).toMatchObject({ amount_cents: all, cash_cents: part * 100 });
    expect(faultsOfMoney(job)).toEqual([]);
  }
});

test('a parcel that is called off too late brings its driver a part of the fee, and no more', () => {
  const area = randomUUID();
  driverAt(area, 1);
  const booker = person('RIDER', area);
  const { job } = book(booker, 'RECIPIENT');
  goOn(job);
  wait(200);
  cancelByRider(booker, job, cancelling(job));
  expect([job.cancellation_fee_cents, ...faultsOfMoney(job)]).toEqual([2500]);
});

test('a bank that thinks about the rest of a fare decides after the ride, too', () => {
  for (const [answer, then, status] of [
    ['delay', () => wait(25), 'ADJUSTMENT_PAID'],
    ['action', (rider: User) => hurry(rider, 'pay'), 'ADJUSTMENT_PAID'],
    ['action', () => wait(605), 'ADJUSTMENT_REQUIRED'],
  ] as const) {
    const { rider, job, card } = rideWithWait('CARD');
    hurry(rider, answer);
    payAdjustment(job, consent(card, 'VURO_TRIP_FARE_ADJUSTMENT_1'));
    expect(settlementOf(job).status).toBe('ADJUSTMENT_PENDING');
    then(rider);
    expect([settlementOf(job).status, ...faultsOfMoney(job)]).toEqual([status]);
  }
});

test('a fee that no card has paid stands in the wallet once, and nowhere else', () => {
  const owed = ride('CASH', 'DRIVER_ARRIVED');
  for (const _ of [1, 2]) cancelByRider(owed.rider, owed.job, cancelling(owed.job));
  const paid = ride('CARD', 'DRIVER_ARRIVED');
  cancelByRider(paid.rider, paid.job, cancelling(paid.job));
  expect([owed, paid].map(({ rider }) => balanceOf(walletOf(rider)))).toEqual([-2500, 0]);
});
