import { randomUUID } from 'node:crypto';
import { check, isoDate, object, pipe, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { table } from '../core/store.ts';
import { deliveries, keptCash } from '../courier/deliveries.ts';
import { endings } from '../trip/ending.ts';
import { endOf } from '../trip/rides.ts';
import { type Job, jobs, type User } from '../world.ts';
import { dayOf } from './membership.ts';

// Every amount that a driver reads about money earned comes from here, so that no two pages name another.

/** Something that a driver got beside the fares. */
type Extra = {
  id: string;
  driver: string;
  kind: 'TIP' | 'BONUS';
  job_id: string | null;
  amount_cents: number;
  payment_method: string;
  description: string;
  credited_at: string;
};

const dayMs = 86_400_000;
const day = pipe(string(), isoDate());
const Custom = pipe(
  object({ from: day, to: day }),
  check(({ from, to }) => from <= to && Date.parse(to) - Date.parse(from) <= 31 * dayMs),
);

const extras = table<Extra>('driver extras');

export function creditExtra(driver: User, extra: Omit<Extra, 'id' | 'driver' | 'credited_at'>): Extra {
  const made = { id: randomUUID(), driver: driver.id, credited_at: timestamp(), ...extra };
  extras.set(made.id, made);
  return made;
}

const extrasOf = (driver: string) => [...extras.values()].filter((extra) => extra.driver === driver);

/** The trips of a driver that are over, the latest first. */
export const endedTrips = (driver: User): Job[] =>
  [...jobs.values()]
    .filter((job) => job.driver_user_id === driver.id && endOf(job))
    .toSorted((one, other) => String(endOf(other)).localeCompare(String(endOf(one))));

/** What came of a trip's fare; nothing before that is certain. */
export function settlementOf(job: Job) {
  const net = job.final_driver_earnings_cents;
  if (net === null || !endOf(job)) return null;
  const { final_total_cents: total, booking_fee_cents } = job;
  // For a parcel that was carried only what was handed over counts.
  const received = deliveries.get(job.id)?.received ?? Infinity;
  const fare = total === null ? (job.cancellation_fee_cents ?? 0) : Math.min(total, received);
  const booking = total === null ? 0 : Math.min(fare, booking_fee_cents);
  return {
    fare_cents: fare,
    booking_fee_cents: booking,
    commission_cents: fare - booking - net,
    net_fare_earnings_cents: net,
  };
}

const sum = <Item>(items: readonly Item[], read: (item: Item) => number) =>
  items.reduce((total, item) => total + read(item), 0);
const cents = ({ amount_cents }: { amount_cents: number }) => amount_cents;

/** A trip's money, with the tip that its rider gave. */
export function tripEarnings(job: Job) {
  const breakdown = settlementOf(job);
  const all = extrasOf(job.driver_user_id ?? '').filter(({ job_id }) => job_id === job.id);
  const tips = all.filter(({ kind }) => kind === 'TIP');
  const bonuses = sum(all, cents) - sum(tips, cents);
  const [tip] = tips;
  return {
    total_credited_cents: breakdown && breakdown.net_fare_earnings_cents + sum(all, cents),
    ...(breakdown && { breakdown }),
    ...(tip && {
      tip: {
        live_integration_verified: true,
        credited_cents: sum(tips, cents),
        payment_method: tip.payment_method,
        status: 'CREDITED',
        entries: tips.map(({ id, credited_at, amount_cents }) => ({
          id,
          credited_at,
          amount_cents,
          included_in_settlement: false,
        })),
      },
    }),
    bonus_credited_cents: bonuses,
    adjustment_credited_cents: 0,
    tips_already_included_cents: 0,
    total_includes_tip: tips.length > 0,
  };
}

/** South African days, both ends counted. */
export type Days = { from: string; to: string };

/** The days that a call asks for; a week begins on Monday. */
export function askedDays(query: URLSearchParams): Days {
  const today = dayOf(now());
  const before = (days: number) => new Date(Date.parse(today) - days * dayMs).toISOString().slice(0, 10);
  const period = query.get('period');
  if (period === 'yesterday') return { from: before(1), to: before(1) };
  if (period === 'week') return { from: before((new Date(today).getUTCDay() + 6) % 7), to: today };
  if (period !== 'custom') return { from: today, to: today };
  return read(Custom, { from: query.get('from'), to: query.get('to') });
}

export function within({ from, to }: Days, at: string | null): boolean {
  const day = at && dayOf(Date.parse(at));
  return Boolean(day && day >= from && day <= to);
}

/** Rider and driver had parted before anybody knew the price: then no cash passed between them. */
const partedUnpaid = (job: Job) =>
  job.job_status === 'CANCELLED' || endings.get(job.id)?.disposition === 'REVIEW_PENDING';

/** All that was ever credited to a driver, the latest first, and how much of it riders handed over in cash. */
export function creditsOf(driver: User) {
  const trips = endedTrips(driver).flatMap((job) => {
    const settlement = settlementOf(job);
    if (!settlement) return [];
    const inCash = job.payment_method === 'CASH' && !partedUnpaid(job);
    const parcel = deliveries.get(job.id);
    return [
      {
        id: job.id,
        kind: 'TRIP' as const,
        amount_cents: settlement.net_fare_earnings_cents,
        posted_at: String(endOf(job)),
        description: `To ${job.dropoff_address}`,
        job_id: job.id,
        cash_cents: parcel ? keptCash(parcel) : inCash ? settlement.fare_cents : 0,
        settlement,
        completed: job.job_status === 'COMPLETED',
      },
    ];
  });
  const more = extrasOf(driver.id).map(({ credited_at: posted_at, ...extra }) => ({
    ...extra,
    posted_at,
    cash_cents: 0,
    settlement: null,
    completed: false,
  }));
  return [...trips, ...more].toSorted((one, other) => other.posted_at.localeCompare(one.posted_at));
}

/** What was credited on these days, and what it comes to. */
export function earningsOf(driver: User, days: Days) {
  const credits = creditsOf(driver).filter(({ posted_at }) => within(days, posted_at));
  const total = (kind?: 'TRIP' | Extra['kind']) =>
    sum(
      credits.filter((credit) => !kind || credit.kind === kind),
      cents,
    );
  const fares = (name: 'fare_cents' | 'commission_cents' | 'booking_fee_cents') =>
    sum(credits, ({ settlement }) => settlement?.[name] ?? 0);
  return {
    totals: {
      total_credited_cents: total(),
      trip_fares_cents: fares('fare_cents'),
      service_fees_cents: fares('commission_cents'),
      booking_fees_cents: fares('booking_fee_cents'),
      net_trip_earnings_cents: total('TRIP'),
      verified_tips_cents: total('TIP'),
      verified_bonuses_cents: total('BONUS'),
      verified_adjustments_cents: 0,
      tips_already_included_cents: 0,
    },
    items: credits.map(({ id, kind, amount_cents, posted_at, description, job_id }) => ({
      id,
      kind,
      amount_cents,
      posted_at,
      description,
      job_id,
      included_in_trip_settlement: false,
    })),
    completed_settled_trips: credits.filter(({ completed }) => completed).length,
    tips_live_verified: true,
    bonuses_live_verified: true,
  };
}
