import { Refusal } from '../core/refusal.ts';
import { tellRider } from '../riderNews.ts';
import { complete } from '../trip/driving.ts';
import { sendToReview, waitsForReview } from '../trip/vehicleReviews.ts';
import { isActive, type Job, type User } from '../world.ts';
import { agree, allow, deliveryOf } from './cash.ts';
import type { Delivery } from './deliveries.ts';
import { isUnderWay } from './handover.ts';

// A car that breaks down brings the parcel back for nothing, and whoever has paid gets the money back.

export function reportBreakdown(job: Job) {
  const delivery = deliveryOf(job);
  allow(isUnderWay(job, delivery));
  delivery.breakdown = { returnedAt: null, refundGiven: false, refundConfirmed: false };
  if (job.vehicle_id) sendToReview(job.vehicle_id);
  // Without the plate: this car may not drive on, and perhaps another one comes.
  tellRider('breakDown', job.rider_user_id, null, { job_id: job.id });
}

export function breakdownOf(job: Job) {
  const { fare, received, breakdown } = found(job);
  const refunded = breakdown.refundConfirmed ? received : 0;
  return {
    job_id: job.id,
    breakdown_reported: true,
    return_verified: breakdown.returnedAt !== null,
    return_completed: job.job_status === 'COMPLETED',
    refund_required: received > 0,
    refund_declared: breakdown.refundGiven,
    refund_confirmed: breakdown.refundConfirmed,
    original_delivery_amount_cents: fare.total_cents,
    cash_refund_due_cents: received,
    cash_refunded_cents: refunded,
    net_cash_collected_cents: received - refunded,
    net_charge_cents: 0,
    vehicle_review_required: waitsForReview(job.vehicle_id),
  };
}

function found(job: Job) {
  const delivery = deliveryOf(job);
  const { breakdown } = delivery;
  if (!breakdown) throw new Refusal(404, 'JOB_NOT_FOUND');
  return { ...delivery, breakdown } satisfies Delivery;
}

export function declareRefund(job: Job, amount: number) {
  const { breakdown, received } = found(job);
  allow(isActive(job) && breakdown.returnedAt !== null && received > 0 && !breakdown.refundGiven);
  agree(amount, received);
  breakdown.refundGiven = true;
}

/** The driver's word alone is not enough. Once support has ended the delivery, the money has come back from VURO. */
export function confirmRefund(job: Job, amount: number) {
  const { breakdown, received } = found(job);
  allow(isActive(job) && breakdown.refundGiven && !breakdown.refundConfirmed);
  agree(amount, received);
  breakdown.refundConfirmed = true;
}

export function closeBreakdown(driver: User, job: Job) {
  const { breakdown, received } = found(job);
  allow(job.job_status === 'IN_PROGRESS' && breakdown.returnedAt !== null);
  if (received && !breakdown.refundConfirmed)
    throw new Refusal(409, 'COURIER_BOOKER_REFUND_CONFIRMATION_REQUIRED');
  complete(driver, job);
}
