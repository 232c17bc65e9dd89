import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { isActive, type Job, jobs, type User } from '../world.ts';
import type { CourierFare } from './fare.ts';
import type { Parcel } from './parcel.ts';

/** What only deliveries have, by the job. Amounts are whole cents. */
export type Delivery = {
  parcel: Parcel;
  fare: CourierFare;
  /** The recipient holds the parcel. */
  deliveredAt: string | null;
  /** Why nobody took it; from then on it goes back to its sender. */
  failure: string | null;
  /** The sender holds it again. */
  returnedAt: string | null;
  /** What was paid for it so far. */
  received: number;
  /** How much of that came to VURO, and not in cash to the driver. */
  toVuro?: number;
  /** The job was closed while money was owed, until that came. */
  unpaid: boolean;
  breakdown: Breakdown | null;
};
type Breakdown = { returnedAt: string | null; refundGiven: boolean; refundConfirmed: boolean };

export const deliveries = table<Delivery>('deliveries');

/** Whether the parcel is on its way back to where it came from. */
export function goesBack(job: Job): boolean {
  const delivery = deliveries.get(job.id);
  return Boolean(delivery?.failure || delivery?.breakdown);
}

/** What is to be paid as things stand: a return costs more once the sender has the parcel back. */
export const priceOf = ({ fare, returnedAt, breakdown }: Delivery) =>
  breakdown ? 0 : returnedAt ? fare.return_terms.total_with_return_cents : fare.total_cents;

export const owed = (delivery: Delivery) => Math.max(0, priceOf(delivery) - delivery.received);

/** Cash that its driver holds, unless the booker has said that it came back. */
export const keptCash = ({ received, toVuro = 0, breakdown }: Delivery) =>
  breakdown?.refundConfirmed ? 0 : received - toVuro;

/** What the driver earns with the delivery, and how much of it came with what was paid so far. */
export function earnings({ fare, returnedAt, breakdown, received }: Delivery) {
  const { driver_gross_earnings_cents: there, return_terms, booking_fee_cents, total_cents } = fare;
  if (breakdown) return { all: 0, paid: 0 };
  const all = returnedAt ? return_terms.total_driver_earnings_cents : there;
  const beyond = received - total_cents;
  // If only a part was paid, the driver's share comes before the commission.
  const paid =
    beyond < 0 ? Math.min(there, Math.max(0, received - booking_fee_cents)) : Math.min(all, there + beyond);
  return { all, paid };
}

/** Whether it is where it belongs in the end, so that its price is due. */
export const isThere = ({ deliveredAt, failure, returnedAt, breakdown }: Delivery) =>
  !breakdown && Boolean(failure ? returnedAt : deliveredAt);

/** Whether the parcel is in the right hands and its money is settled, one way or another. */
export function canEnd(delivery: Delivery): boolean {
  const { received, unpaid, breakdown } = delivery;
  if (breakdown) return Boolean(breakdown.returnedAt && (!received || breakdown.refundConfirmed));
  return isThere(delivery) && (unpaid || owed(delivery) === 0);
}

/** Once the driver holds the parcel or money for it, a delivery can't just be called off. */
export function keepParcel(job: Job) {
  const delivery = deliveries.get(job.id);
  if (delivery && (delivery.received || job.start_pin_verified_at))
    throw new Refusal(409, 'COURIER_SUPPORT_REQUIRED');
}

/** The parcel that this booker sends now. */
export const parcelOf = (booker: User) =>
  jobs.values().find((job) => job.rider_user_id === booker.id && deliveries.has(job.id) && isActive(job));

/** What this booker still owes for parcels; until it is paid, nothing new can be booked. */
export const duesOf = (booker: User) =>
  [...deliveries].flatMap(([id, delivery]) =>
    delivery.unpaid && jobs.get(id)?.rider_user_id === booker.id
      ? [
          {
            job_id: id,
            debt_kind: delivery.returnedAt ? 'RETURN' : 'DELIVERY',
            amount_cents: owed(delivery),
          },
        ]
      : [],
  );

/** How a delivery's job ends: with what was paid, whatever is still owed. */
export function finalPrice(delivery: Delivery) {
  const { fare, breakdown, received } = delivery;
  const total = priceOf(delivery);
  const { all, paid } = earnings(delivery);
  return {
    final_transport_fare_cents: breakdown ? 0 : total - fare.booking_fee_cents,
    booking_fee_cents: breakdown ? 0 : fare.booking_fee_cents,
    final_total_cents: total,
    final_driver_earnings_cents: all && !received ? null : paid,
  };
}
