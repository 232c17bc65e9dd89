/*
 * Tells a traveller how one of their finished family rides was paid, from what the job and the
 * records of its ending say. familyBill first makes sure that the ride is one to tell about, then
 * billOf sorts it into one of four outcomes: no charge, a posted cancellation fee, cash paid
 * directly, or a case for review. Nothing is changed or charged here.
 */
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { postedAt } from '../money/walletDues.ts';
import { endings } from '../trip/ending.ts';
import { endOf } from '../trip/rides.ts';
import { isActive, type Job, type User } from '../world.ts';
import { ridesOf } from './bookings.ts';
import { familyOf } from './families.ts';

/** How a traveller's own ride for the family was paid, where its wallet had no part in it. */
export function familyBill(user: User, familyId: string, jobId: string) {
  const family = familyOf(user, familyId);
  const job = ridesOf(family).find(({ id }) => id === jobId);
  // A ride that isn't there has no rider either, so this comparison refuses it as well. Other
  // travellers' rides, active ones and wallet rides get the same answer.
  if (job?.rider_user_id !== user.id || isActive(job) || job.payment_method === 'FAMILY_WALLET')
    throw new Refusal(404, 'JOB_NOT_FOUND');
  const bill = billOf(job);
  return {
    contract: 'VURO_FAMILY_BILLING_1',
    user_id: user.id,
    family_id: family.id,
    family_label: family.label,
    job_id: job.id,
    job_status: job.job_status,
    currency: 'ZAR',
    read_only: true,
    payment_confirmed: false,
    family_billing_integrated: false,
    family_wallet_debited: false,
    live_collection_integrated: false,
    rider_wallet_charge_recorded: bill.status === 'CANCELLATION_RECORDED',
    server_time: timestamp(),
    ...bill,
  };
}

/**
 * The amount is null because it isn't known; in a free bill it is 0 because nothing is due.
 */
const review = (reason: string) => ({
  ...{ status: 'REVIEW_REQUIRED', reason, amount_cents: null },
  ...{ payment_method: null, breakdown: null, posted_at: null },
});
const free = (reason: string) => ({
  ...{ status: 'NO_CHARGE', reason, amount_cents: 0 },
  ...{ payment_method: 'CASH', breakdown: null, posted_at: null },
});

function feeBill(job: Job, amount_cents: number) {
  const posted_at = postedAt(job);
  // Without a posting the fee is not stated as charged, and the bill goes to review.
  if (!posted_at) return review('CANCELLATION_RECORD_MISSING');
  return {
    ...{ status: 'CANCELLATION_RECORDED', reason: 'WALLET_FEE_POSTED', amount_cents },
    ...{ payment_method: 'CASH', breakdown: null, posted_at },
  };
}

/**
 * The order matters: a cancelled or waived ride is settled before the total is looked at, so a
 * missing total sends neither to review.
 */
function billOf(job: Job) {
  const { cancellation_fee_cents: fee, final_total_cents: total, ending_disposition: ending } = job;
  if (job.job_status === 'NO_DRIVER_FOUND') return free('NO_DRIVER');
  if (job.job_status === 'CANCELLED') return fee ? feeBill(job, fee) : free('FREE_CANCELLATION');
  if (ending === 'REVIEW_PENDING') return review('FARE_REVIEW');
  if (ending === 'WAIVED') return free('FARE_WAIVED');
  if (total === null) return review('RECORDS_NOT_CONFIRMED');
  // The driver had left before the price was known.
  if (endings.get(job.id)?.disposition === 'REVIEW_PENDING') return review('SETTLEMENT_RECORD_MISSING');
  const { booking_fee_cents, actual_tolls_cents: tolls_cents, priority_surcharge_cents } = job;
  // Waiting is not taken off the total, so it stays within transport and is listed just for
  // information. Of 10000 with 500 booking fee, 1200 tolls and 1000 priority, transport is 7300,
  // even if 300 of that was for waiting.
  return {
    status: 'CASH_DIRECT',
    reason: 'DIRECT_SETTLEMENT_RECORDED',
    amount_cents: total,
    payment_method: 'CASH',
    posted_at: endOf(job),
    breakdown: {
      transport_cents: total - booking_fee_cents - tolls_cents - priority_surcharge_cents,
      booking_fee_cents,
      tolls_cents,
      priority_cents: priority_surcharge_cents,
      waiting_included_cents: job.waiting_fee_cents,
      stop_wait_included_cents: job.stop_wait_fee_cents,
    },
  };
}
