import { paidAt } from '../money/cardRide.ts';
import type { Job } from '../world.ts';

/** What is known of the money of a ride. Cash goes from hand to hand, so that it arrived is never confirmed. */
export function paymentOf(job: Job) {
  const fee = job.cancellation_fee_cents;
  const amount = job.job_status === 'CANCELLED' ? fee : job.final_total_cents;
  const confirmed = job.payment_method === 'CARD' ? paidAt(job, amount) : null;
  return {
    job_id: job.id,
    job_status: job.job_status,
    payment_method: job.payment_method,
    currency: job.currency,
    status: confirmed ? 'PAID' : statusOf(job, amount),
    amount_cents: amount,
    payment_confirmed: confirmed !== null,
    confirmed_at: confirmed,
    environment: 'LIVE',
    sandbox_only: false,
  };
}

function statusOf(job: Job, amount: number | null) {
  if (job.ending_disposition === 'REVIEW_PENDING') return 'REVIEW';
  if (amount === null) return 'BOOKED';
  if (amount === 0) return 'NO_PAYMENT_DUE';
  return job.job_status === 'CANCELLED' ? 'CANCEL_FEE_DUE' : 'FARE_DUE';
}
