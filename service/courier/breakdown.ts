import { literal, number, object } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { complete } from '../trip/driving.ts';
import { sendToReview, waitsForReview } from '../trip/vehicleReviews.ts';
import type { Job, User } from '../world.ts';
import { agree, allow, deliveryOf } from './cash.ts';
import type { Delivery } from './deliveries.ts';
import { isUnderWay } from './handover.ts';

// A car that breaks down brings the parcel back for nothing, and whoever has paid gets the money back.

const Report = object({
  breakdown_reported: literal(true),
  confirmation_version: literal('VURO_COURIER_BREAKDOWN_V1'),
});

export function reportBreakdown(job: Job, json: Record<string, unknown>) {
  read(Report, json);
  const delivery = deliveryOf(job);
  allow(isUnderWay(job, delivery));
  delivery.breakdown = { returnedAt: null, refundGiven: false, refundConfirmed: false };
  if (job.vehicle_id) sendToReview(job.vehicle_id);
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

const Given = object({
  expected_amount_cents: number(),
  cash_refunded: literal(true),
  confirmation_version: literal('VURO_COURIER_BREAKDOWN_REFUND_V1'),
});
const Confirmed = object({
  expected_amount_cents: number(),
  cash_received: literal(true),
  confirmation_version: literal('VURO_COURIER_BREAKDOWN_REFUND_RECEIVED_V1'),
});

export function declareRefund(job: Job, json: Record<string, unknown>) {
  const { expected_amount_cents } = read(Given, json);
  const { breakdown, received } = found(job);
  allow(breakdown.returnedAt !== null && received > 0 && !breakdown.refundGiven);
  agree(expected_amount_cents, received);
  breakdown.refundGiven = true;
}

/** The driver's word alone is not enough. */
export function confirmRefund(job: Job, json: Record<string, unknown>) {
  const { expected_amount_cents } = read(Confirmed, json);
  const { breakdown, received } = found(job);
  allow(breakdown.refundGiven && !breakdown.refundConfirmed);
  agree(expected_amount_cents, received);
  breakdown.refundConfirmed = true;
}

export function closeBreakdown(driver: User, job: Job) {
  const { breakdown, received } = found(job);
  allow(job.job_status === 'IN_PROGRESS' && breakdown.returnedAt !== null);
  if (received && !breakdown.refundConfirmed)
    throw new Refusal(409, 'COURIER_BOOKER_REFUND_CONFIRMATION_REQUIRED');
  complete(driver, job);
}
