import { Refusal } from '../core/refusal.ts';
import type { Job } from '../world.ts';
import { type Delivery, deliveries, earnings, keptCash, owed, priceOf } from './deliveries.ts';

/** The delivery of a job, or nothing to see. */
export function deliveryOf(job: Job): Delivery {
  const delivery = deliveries.get(job.id);
  if (!delivery) throw new Refusal(404, 'JOB_NOT_FOUND');
  return delivery;
}

/** Refuses what doesn't fit how far the parcel is; the phone then looks again. */
export function allow(fits: boolean) {
  if (!fits) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
}

/** Refuses an amount that is no longer the one owed: the phone still showed the old one. */
export function agree(seen: number, amount: number) {
  if (seen !== amount) throw new Refusal(409, 'COURIER_UNPAID_AMOUNT_MISMATCH');
}

/** How far the parcel has come. The lists of trips tell it, too. */
export function courierStatus(job: Job) {
  const delivery = deliveryOf(job);
  const { deliveredAt, failure, returnedAt, received, unpaid, breakdown } = delivery;
  const done = job.job_status === 'COMPLETED';
  const back = failure !== null || breakdown !== null;
  return {
    delivery_verified: deliveredAt !== null,
    delivery_completed: done && !back,
    return_required: failure !== null,
    return_verified: (breakdown ? breakdown.returnedAt : returnedAt) !== null,
    return_completed: done && back,
    delivered_unpaid: unpaid && !failure,
    returned_unpaid: unpaid && failure !== null,
    breakdown_reported: breakdown !== null,
    refund_required: breakdown !== null && received > 0,
    refund_confirmed: breakdown?.refundConfirmed === true,
    remaining_cash_due_cents: owed(delivery),
  };
}

export function cashStatus(job: Job) {
  const delivery = deliveryOf(job);
  const { fare, parcel, returnedAt, received, unpaid, breakdown } = delivery;
  const done = job.job_status === 'COMPLETED';
  const { all, paid } = earnings(delivery);
  const settled = owed(delivery) === 0 && !breakdown;
  return {
    ...courierStatus(job),
    job_id: job.id,
    payment_method: 'CASH',
    cash_payer: parcel.cash_payer,
    amount_cents: breakdown ? fare.total_cents : priceOf(delivery),
    driver_earnings_cents: all,
    cash_receipt_confirmed: settled,
    cash_received_cents: received,
    earnings_advanced: false,
    settlement_status: done && settled ? 'DIRECT_POSTED' : 'PENDING',
    return_fee_cents: fare.return_terms.return_fee_cents,
    return_fee_due_cents: returnedAt ? Math.min(owed(delivery), fare.return_terms.return_fee_cents) : 0,
    unpaid_cents: unpaid ? owed(delivery) : 0,
    unpaid_driver_earnings_cents: unpaid ? all - paid : 0,
    // What support has done about the money: the booker has cash back that the driver keeps, or has paid VURO the rest.
    support_refund_cents: job.job_status === 'CANCELLED' ? keptCash(delivery) : 0,
    support_settled_cents: delivery.toVuro ?? 0,
  };
}

/** Senders pay before the parcel leaves, recipients once they hold it. */
export function receiveCash(job: Job, amount: number) {
  const delivery = deliveryOf(job);
  const ready =
    delivery.parcel.cash_payer === 'SENDER'
      ? job.job_status === 'WAITING_FOR_VERIFICATION' && job.start_pin_verified_at !== null
      : job.job_status === 'IN_PROGRESS' && delivery.deliveredAt !== null;
  allow(ready && delivery.received === 0);
  agree(amount, delivery.fare.total_cents);
  delivery.received = amount;
}

/** The parcel is back, and whoever is there pays what is still owed. */
export function receiveReturnCash(job: Job, total: number, amount: number) {
  const delivery = deliveryOf(job);
  allow(job.job_status === 'IN_PROGRESS' && delivery.returnedAt !== null && owed(delivery) > 0);
  agree(total, priceOf(delivery));
  agree(amount, owed(delivery));
  delivery.received += amount;
}
