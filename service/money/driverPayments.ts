/*
 * Gathers a driver's membership months, card setups and service fees into one list of payments in
 * a common shape, and filters such payments by type and day. paymentsOf reads what other modules
 * hold and stores nothing itself. fits takes one finished payment at a time and reads its
 * created_at, offset included, back as an instant.
 */
import { now, timestamp } from '../core/clock.ts';
import { endOf } from '../trip/rides.ts';
import type { User } from '../world.ts';
import { setupCents, setupsOf } from './cardSetup.ts';
import { checkoutOf } from './checkout.ts';
import { endedTrips, settlementOf } from './earnings.ts';
import { dayOf, methodOf, monthCents, planOf } from './membership.ts';

/** The app shows the day as it is written. */
const southAfrican = (instant: string) =>
  timestamp(Date.parse(instant) + 2 * 3_600_000).replace('Z', '+02:00');

/** All that a driver has paid the service, the latest first. */
export function paymentsOf(driver: User, origin: string) {
  const months = planOf(driver)
    .months.toReversed()
    .map(({ id, token, paid, from, to, method, ...month }) => ({
      id,
      type: 'MEMBERSHIP',
      description: 'Vuro Monthly Membership',
      amount_cents: monthCents,
      status: paid ? 'SUCCESS' : 'FAILED',
      created_at: month.created_at,
      reference: month.reference,
      payment_method: method,
      ...(paid
        ? { period_start: from, period_end: to, receipt_url: `${origin}/receipts/${token}` }
        : { failure_reason: 'CARD_DECLINED' }),
    }));
  const setups = setupsOf(driver)
    .filter(({ state }) => state !== 'CUSTOMER_ACTION_REQUIRED')
    .map(({ id, state, reference, checkout, created_at }) => ({
      id,
      type: 'CARD_SETUP',
      description: 'Card verification',
      amount_cents: setupCents,
      status: state,
      created_at,
      reference,
      payment_method: methodOf(checkoutOf(checkout).card),
    }));
  const fees = endedTrips(driver).flatMap((job) => {
    // A trip without a settlement counts as fee 0, and trips with no fee are left out instead of
    // listed at zero.
    const fee = settlementOf(job)?.commission_cents ?? 0;
    return fee > 0
      ? [
          {
            id: job.id,
            type: 'SERVICE_FEE',
            description: `Service fee, trip to ${job.dropoff_address}`,
            amount_cents: fee,
            status: 'COMPLETED',
            created_at: String(endOf(job)),
            reference: job.id.slice(0, 8).toUpperCase(),
            payment_method: 'TRIP_EARNINGS',
          },
        ]
      : [];
  });
  // Instants are compared as text, which needs one format throughout. The offset is written last:
  // 22:30Z becomes 00:30+02:00 of the next day.
  return [...months, ...setups, ...fees]
    .sort((one, other) => other.created_at.localeCompare(one.created_at))
    .map((payment) => ({ ...payment, created_at: southAfrican(payment.created_at) }));
}
type DriverPayment = ReturnType<typeof paymentsOf>[number];

/**
 * How many months back a range reaches; 0 starts at the first of the current month. A range that
 * isn't listed, such as ALL, sets no limit.
 */
const months: Record<string, number> = { THIS_MONTH: 0, LAST_3: 3, LAST_6: 6 };

/** Whether a payment belongs to what was asked for, by its South African day. */
export function fits({ type, created_at }: DriverPayment, query: URLSearchParams): boolean {
  const wanted = query.get('type') ?? 'ALL';
  if (wanted !== 'ALL' && wanted !== type) return false;
  const day = dayOf(Date.parse(created_at));
  const range = query.get('range') ?? 'ALL';
  // Both ends count. A missing start sorts before every day and a missing end after it, so either
  // side can stay open.
  if (range === 'CUSTOM') return day >= (query.get('from') ?? '') && day <= (query.get('to') ?? '9999');
  const back = months[range];
  if (back === undefined) return true;
  // The day is read as midnight UTC and changed with UTC setters, which keeps the server's time
  // zone out of it: on 15 May, LAST_3 begins on 15 February.
  const first = new Date(dayOf(now()));
  if (back === 0) first.setUTCDate(1);
  else first.setUTCMonth(first.getUTCMonth() - back);
  return day >= first.toISOString().slice(0, 10);
}
