/*
 * Checks what drivers earn and how it reaches them, from the ended trip to the payout. Real rides
 * are driven to their end in an area of their own, then the totals per day, the payout record and
 * the driver's inbox are compared with the amounts on the job itself. Expected sums are mostly
 * derived from the job, so a change of prices does not break them. Bonuses, vouchers and scheduled
 * rides follow as further things that a driver is credited with or holds.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { now } from '../../service/core/clock.ts';
import { referralsOf } from '../../service/money/driverReferrals.ts';
import {
  askedDays,
  creditExtra,
  earningsOf,
  endedTrips,
  tripEarnings,
} from '../../service/money/earnings.ts';
import { issueVoucher, offersFor } from '../../service/money/partnerOffers.ts';
import { payOut, payoutRecord } from '../../service/money/payouts.ts';
import { inboxOf } from '../../service/notices.ts';
import { scheduledRides } from '../../service/trip/driverSchedule.ts';
import { note } from '../../service/trip/machine.ts';
import { isActive, type Job, type User } from '../../service/world.ts';
import { driverAt, goOn, order, person, refusal, wait } from './rideCourse.ts';

/** A driver and what riders of the same area have them drive. */
function atWork() {
  const area = randomUUID();
  const driver = driverAt(area, 0.5);
  // Returns only once the ride is no longer active, so its final amounts can be read at once. Cash
  // is the default, and whatever is passed in replaces it.
  const drive = (more: object = {}): Job => {
    const job = order(person('RIDER', area), {}, { payment_method: 'CASH', ...more });
    while (isActive(job)) goOn(job);
    return job;
  };
  return { driver, drive, area };
}

/**
 * Both days are included; with one day given, it is the whole range.
 */
const on = (driver: User, from: string, to = from) => earningsOf(driver, { from, to }).totals;

test('each amount is the sum of what it consists of, on the South African day on which it came', () => {
  const { driver, drive } = atWork();
  const [first, last] = [drive(), drive()];
  // South Africa is two hours ahead of UTC, so 21:59:59Z is the last second of 28 February there,
  // and the ride noted one second later belongs to 1 March.
  note(first, { completed_at: '2027-02-28T21:59:59Z' });
  note(last, { completed_at: '2027-02-28T22:00:00Z' });
  const earned = (job: Job) => Number(job.final_driver_earnings_cents);
  expect(on(driver, '2027-02-28').total_credited_cents).toBe(earned(first));
  expect(on(driver, '2027-03-01').total_credited_cents).toBe(earned(last));

  const both = on(driver, '2027-02-28', '2027-03-01');
  // Over both days together, the fares less the service and booking fees must give the net amount
  // to the cent.
  expect(both.trip_fares_cents - both.service_fees_cents - both.booking_fees_cents).toBe(
    both.net_trip_earnings_cents,
  );
  // Newest first, so the order is the reverse of that in which the rides were driven.
  expect(endedTrips(driver).map((job) => tripEarnings(job).total_credited_cents)).toEqual([
    earned(last),
    earned(first),
  ]);
  const wrong = new URLSearchParams({ period: 'custom', from: '2027-03-02', to: '2027-03-01' });
  expect(refusal(() => askedDays(wrong))).toBe('INVALID_REQUEST');
});

test('cash that a driver holds already is not paid out, and nothing is paid twice', () => {
  const { driver, drive } = atWork();
  const job = drive();
  // What the service keeps of the cash ride is taken off.
  const fee = Number(job.final_total_cents) - Number(job.final_driver_earnings_cents);
  // The driver has the whole fare in hand already, so nothing is due to them; they owe the fee,
  // which stays open instead of turning the payout negative.
  expect(payOut(driver, 'PAID')).toMatchObject({ amount_cents: 0, settlement_ids: [] });
  // Who gets nothing reads why, and what is still open.
  expect(inboxOf(driver)[0]?.body).toContain(`R${(fee / 100).toFixed(2)} comes off your next payout.`);
  const tip = { kind: 'TIP', job_id: job.id, payment_method: 'CARD', description: '' } as const;
  // Money paid by card reaches the service, not the driver, so it can be paid out and can cover
  // the fee. With a fee of 1,500 cents, 8,500 of the 10,000 would be available.
  creditExtra(driver, { ...tip, amount_cents: 10_000 });
  expect(payoutRecord(driver)).toMatchObject({
    earned_beyond_cash_cents: 10_000,
    cash_fees_cents: fee,
    available_for_payout_cents: 10_000 - fee,
  });
  expect(payOut(driver, 'PROCESSING')).toMatchObject({ amount_cents: 10_000 - fee });
  // Completes the payout that was in process, hence the same amount. A further one finds nothing
  // left, and the fee is settled with it.
  expect(payOut(driver, 'PAID')).toMatchObject({ amount_cents: 10_000 - fee, payout_status: 'PAID' });
  expect(payOut(driver, 'PAID')).toMatchObject({ amount_cents: 0 });
  expect(payoutRecord(driver)).toMatchObject({
    available_for_payout_cents: 0,
    cash_fees_cents: 0,
    processing_cents: 0,
  });
});

test('an invited driver brings one bonus, once enough trips were driven', () => {
  const inviting = person('DRIVER', null);
  const { driver, drive } = atWork();
  // Set by hand before the first trip, in place of an invitation accepted at sign-up.
  if (driver.driver) driver.driver.referredBy = inviting.id;
  const progress = () =>
    referralsOf(inviting).referrals.map((each) => [each.status, each.qualifying_trip_count]);
  drive();
  drive();
  expect(progress()).toEqual([['IN_PROGRESS', 2]]);
  drive();
  drive();
  expect(progress()).toEqual([['CREDITED', 4]]);
  // The inviting driver has driven nothing, so the total consists of the bonus alone. Exactly
  // 50,000 cents, or R500, after four trips shows that it was credited once.
  const { totals } = earningsOf(inviting, askedDays(new URLSearchParams()));
  expect(totals).toMatchObject({ total_credited_cents: 50_000, verified_bonuses_cents: 50_000 });
});

test('each driver has one voucher of an offer, and none of one that has run out', () => {
  const [driver, other] = [person('DRIVER', null), person('DRIVER', null)];
  // Taken by position: the first offer can still be had, the second has run out.
  const [wash, breakfast] = offersFor(driver).offers.map(({ id }) => id);
  const first = issueVoucher(driver, wash ?? '');
  // Asking again gives back the voucher already issued, so a repeated tap does not use up another
  // one.
  expect(issueVoucher(driver, wash ?? '')).toEqual(first);
  expect(issueVoucher(other, wash ?? '')).not.toEqual(first);
  expect(refusal(() => issueVoucher(driver, breakfast ?? ''))).toBe('OFFER_UNAVAILABLE');
});

test('a scheduled ride stands with its driver, before it and after', () => {
  const { area } = atWork();
  const day = 86_400_000;
  // Noon UTC on the following day: the days since 1970 are rounded down, then one and a half are
  // added. At day 20,000.7 this gives 20,001.5, so the pickup is always 12 to 36 hours ahead.
  const at = new Date((Math.floor(now() / day) + 1.5) * day).toISOString();
  const job = order(person('RIDER', area), {}, { payment_method: 'CASH', scheduled_pickup_at: at });
  while (!job.scheduled_dispatch_started_at) wait(600);
  // Nobody reported a location during the long wait, so the area's driver may no longer be
  // reachable. A fresh one then takes the ride, and the checks below follow whoever has it.
  if (!job.driver_user_id) {
    driverAt(area, 0.5);
    wait(5);
    goOn(job);
  }
  // The id is all that is filled in, which is enough for the two lookups made with it.
  const theirs = { id: job.driver_user_id } as User;
  expect(scheduledRides(theirs).upcoming).toEqual([job]);
  expect(inboxOf(theirs)[0]).toMatchObject({ target_kind: 'SCHEDULED_RIDE', target_id: job.id });
  while (isActive(job)) goOn(job);
  expect(scheduledRides(theirs)).toEqual({ upcoming: [], past: [job] });
});
