/*
 * Follows the money of family rides and holds what the app reports against the service's ledger. A
 * wallet ride is put straight into a payment status by putWalletRide, while a cash ride is booked
 * with bookForFamily and then driven, cancelled or ended step by step. The app's own readers fetch
 * the results, either through appOf, which gives one prepared answer, or through familyApp, which
 * takes requests by their path. In wallet rides the owner pays and the rider travels, so the
 * balances checked are the owner's.
 */
import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { familyBill } from '../../service/family/bills.ts';
import { bookForFamily } from '../../service/family/bookings.ts';
import { makeFamily } from '../../service/family/locals.ts';
import { putWalletRide, walletPayment, walletStatuses } from '../../service/family/walletRides.ts';
import { balanceOf, faultsInBooks, walletOf } from '../../service/money/ledger.ts';
import { approve, reject } from '../../service/reviews.ts';
import { cancelByRider, endEarly, previewEnding } from '../../service/trip/ending.ts';
import '../../service/trip/fareReviews.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { isActive, type User } from '../../service/world.ts';
import { reviewCancellation, reviewEnding } from '../../src/rider/family/ending/endingReview.ts';
import { readReservations } from '../../src/rider/family/payments/reservations.ts';
import { readFamilyBill } from '../../src/rider/family/reports/familyBill.ts';
import { readFamilyWalletPayment } from '../../src/rider/family/reports/walletRecord.ts';
import { familyApp } from './familyApp.ts';
import { cancelling, driverAt, goOn, person, wait, way } from './rideCourse.ts';

/**
 * Answers every request with answer(), whatever path the reader asks for, and calls it anew each
 * time so that later changes show.
 */
const appOf = (user: User, answer: () => object) => ({
  epoch: 1,
  session: { user: { id: user.id }, access_token: 'a', refresh_token: 'r', expires_at: 0 },
  request: async () => ({ ok: true, ...answer() }),
});

function people() {
  // All these people share one area, so the driver that a test puts into 'family' is near them.
  // The rider has a place in the family from the start, without an invitation.
  const [owner, rider] = [person('RIDER', 'family'), person('RIDER', 'family')];
  return { owner, rider, family: makeFamily(owner, 'Mokoena', [rider], 0) };
}

test('a ride walks through all that can become of its payment, and no cent is lost on the way', async () => {
  const { owner, rider, family } = people();
  const { id } = putWalletRide(rider, 'RESERVED');
  // Read while the ride is still RESERVED. The check that it is above 0 keeps the walk below from
  // passing on a ride without any money in it.
  const reserved = (await read(rider)).payment?.reserved_cents ?? 0;
  // Goes through the statuses forwards and then backwards, with the last one set twice in a row.
  // The ride stays the same throughout, so each step has to replace what the one before it booked.
  for (const status of [...walletStatuses, ...walletStatuses.toReversed()]) {
    expect(putWalletRide(rider, status).id).toBe(id);
    for (const [user, role] of [
      [rider, 'TRAVELLER'],
      [owner, 'PAYER'],
    ] as const) {
      const { payment } = await read(user);
      expect(payment).toMatchObject({ role, status, family_id: family.id });
      // Money that is set aside isn't part of the balance: the wallet holds just what came back,
      // and a returned_cents of null counts as nothing.
      expect(balanceOf(walletOf(owner))).toBe(payment?.returned_cents ?? 0);
    }
  }
  expect(reserved).toBeGreaterThan(0);
  expect(faultsInBooks()).toEqual([]);
  await expect(read(person('RIDER', null))).rejects.toThrow();

  // Can stand below its uses because function declarations are hoisted. It reads id, so it can be
  // called only once the ride exists.
  function read(user: User) {
    const app = appOf(user, () => walletPayment(user, id));
    return readFamilyWalletPayment(app, user.id, id);
  }
});

test('travellers see how each of their own rides was paid', async () => {
  const { owner, rider, family } = people();
  driverAt('family', 1);
  const book = () =>
    bookForFamily(rider, {
      ...{ quote_id: makeQuote(rider, way).id, family_id: family.id, queue_mode: 'STANDARD' },
      ...{ family_consent_version: 'VURO_FAMILY_HISTORY_1', family_sharing_confirmed: true },
      payment_method: 'CASH',
    }).job;
  // job is the ride that the service answers about, asked the one that the app wants. They differ
  // only where a test mixes them up on purpose.
  const read = (job: string, user = rider, asked = job) =>
    readFamilyBill(
      appOf(user, () => familyBill(user, family.id, job)),
      user.id,
      family.id,
      asked,
    );
  const driven = book();
  // goOn changes the job in place, so final_total_cents is read below as it stands after the ride.
  while (isActive(driven)) goOn(driven);
  expect(await read(driven.id)).toMatchObject({
    status: 'CASH_DIRECT',
    amount_cents: driven.final_total_cents,
  });
  // Cash passed between the traveller and the driver, and the owner of the family can't read that
  // bill.
  await expect(read(driven.id, owner)).rejects.toThrow();

  const free = book();
  cancelByRider(rider, free, cancelling(free));
  expect(await read(free.id)).toMatchObject({ status: 'NO_CHARGE', reason: 'FREE_CANCELLATION' });
  // The answer is about the free ride while the app asked for the driven one. The reader itself
  // notices and throws, so nobody sees the bill of another ride.
  await expect(read(free.id, rider, driven.id)).rejects.toThrow('FAMILY_BILLING_RESPONSE_INVALID');
  const late = book();
  goOn(late);
  // One step on and 200 seconds later, cancelling costs 2500 cents, while the ride before was
  // cancelled at once and cost nothing.
  wait(200);
  cancelByRider(rider, late, cancelling(late));
  expect(await read(late.id)).toMatchObject({ status: 'CANCELLATION_RECORDED', amount_cents: 2500 });

  // Its driver had left before the price was known: no cash went to them.
  const early = book();
  while (early.job_status !== 'IN_PROGRESS') goOn(early);
  endEarly(early, previewEnding(early, { reason_code: 'SAFETY_CONCERN' }).id);
  approve(rider, 'fare');
  // The amount is null and not 0, since a zero would say that the ride was free.
  expect(await read(early.id)).toMatchObject({ reason: 'SETTLEMENT_RECORD_MISSING', amount_cents: null });
});

test('what a traveller reads before they end a ride is what its record shows afterwards', async () => {
  for (const seconds of [0, 200]) {
    // New people in each turn, so that the owner's balance at the end comes from one ride alone.
    const { owner, rider, family } = people();
    const { api } = familyApp('RIDER', rider);
    const job = putWalletRide(rider, 'RESERVED', { coming: true });
    const reserved = await readReservations(familyApp('RIDER', owner).api, owner.id, family.id);
    expect(reserved.owner_details).toMatchObject({
      reserved_count: 1,
      reserved_cents: job.quoted_total_cents,
    });
    wait(seconds);
    // Has to be read before the cancel, as everything below is compared with what the rider was
    // told here.
    const { cancellation: told } = await reviewCancellation({ api, owner: rider.id, jobId: job.id });
    const expected_fee_cents = told?.cancellation_fee_cents;
    const reason = { reason_code: 'CHANGE_OF_PLANS', reason: '', expected_fee_cents };
    await api.request(`/v1/jobs/${job.id}/cancel`, 'POST', reason);
    const { payment } = await readFamilyWalletPayment(api, rider.id, job.id);
    // With 0 seconds the whole reservation is released. After 200 a fee is kept, and the payment
    // counts as settled. In both cases the fee, the money returned and the driver's part are those
    // announced before.
    expect(payment).toMatchObject({
      status: seconds ? 'CANCELLATION_SETTLED' : 'RELEASED',
      final_cents: told?.cancellation_fee_cents,
      returned_cents: told?.returned_cents,
      driver_credit_cents: told?.driver_compensation_cents,
    });
    expect(balanceOf(walletOf(owner))).toBe(told?.returned_cents);
  }
});

test('a ride that ends early keeps its money set aside until somebody has looked at the fare', async () => {
  const { owner, rider } = people();
  const { api } = familyApp('RIDER', rider);
  const job = putWalletRide(rider, 'RESERVED');
  const reason = { reason_code: 'RIDER_REQUEST', reason: 'Home already' };
  const { ending } = await reviewEnding({ api, owner: rider.id, jobId: job.id }, reason);
  expect(ending).toMatchObject({ reserved_cents: job.quoted_total_cents });
  // The ride is ended by the id of the preview that the traveller has just read, which ties the
  // ending to the figures shown in it.
  await api.request(`/v1/jobs/${job.id}/end-early`, 'POST', { preview_id: ending?.preview_id });
  const { payment } = await readFamilyWalletPayment(api, rider.id, job.id);
  // returned_cents stays null until the decision, and the owner's balance of 0 shows that nothing
  // has been paid back ahead of it.
  expect(payment).toMatchObject({ status: 'EARLY_REVIEW', returned_cents: null });
  expect(balanceOf(walletOf(owner))).toBe(0);

  // Rejecting the fare waives it: the final amount becomes 0 and the full quoted total goes back
  // to the owner.
  reject(rider, 'fare');
  const decided = await readFamilyWalletPayment(api, rider.id, job.id);
  expect(decided.payment).toMatchObject({ status: 'EARLY_WAIVED', final_cents: 0 });
  expect(balanceOf(walletOf(owner))).toBe(job.quoted_total_cents);
});

test('the wallet credits a driver with what the ride says that they earned', async () => {
  const { rider } = people();
  const { api } = familyApp('RIDER', rider);
  const job = putWalletRide(rider, 'RESERVED');
  const reason = { reason_code: 'RIDER_REQUEST', reason: '' };
  const { ending } = await reviewEnding({ api, owner: rider.id, jobId: job.id }, reason);
  await api.request(`/v1/jobs/${job.id}/end-early`, 'POST', { preview_id: ending?.preview_id });
  approve(rider, 'fare');
  const { payment } = await readFamilyWalletPayment(api, rider.id, job.id);
  // Compares two records of the same earnings, the wallet's payment and the job itself. The fare
  // that was approved is the one recorded in the preview, so the review doesn't change it.
  expect(payment).toMatchObject({
    status: 'EARLY_SETTLED',
    final_cents: ending?.recorded_cents,
    driver_credit_cents: job.final_driver_earnings_cents,
  });
});
