import * as v from 'valibot';
import { cents, flag, number, readAnswer } from '../core/answers';
import { isCompleted, type Job } from '../core/records/trip';
import type { TripReceipt } from '../trip/tripRecords';

/** How the return of a parcel stands whose delivery a vehicle breakdown stopped. Amounts are whole cents. */
const breakdownSchema = v.looseObject({
  job_id: v.string(),
  breakdown_reported: v.literal(true),
  /** The parcel is back with the sender. */
  return_verified: flag,
  return_completed: flag,
  /** Somebody has paid cash, and gets all of it back. */
  refund_required: flag,
  /** The driver says that it was given back. */
  refund_declared: flag,
  /** The booker says that it arrived. */
  refund_confirmed: flag,
  original_delivery_amount_cents: number,
  /** While it is unknown, the booker still gets the PIN, but nobody can confirm a refund. */
  cash_refund_due_cents: v.fallback(v.nullish(cents), undefined),
  cash_refunded_cents: number,
  net_cash_collected_cents: number,
  /** What the delivery costs in the end. */
  net_charge_cents: number,
  vehicle_review_required: flag,
});
export type CourierBreakdown = v.InferOutput<typeof breakdownSchema>;

export function readBreakdown(answer: unknown, jobId: string): CourierBreakdown {
  const wrong = () => new Error('Refresh this breakdown return before continuing.');
  const record = readAnswer(breakdownSchema, answer, wrong);
  if (record.job_id !== jobId) throw wrong();
  return record;
}

const yes = v.literal(true);
const returned = { breakdown_reported: yes, return_verified: yes };
const settled = v.union([
  v.looseObject({ ...returned, cash_refund_due_cents: v.literal(0), refund_required: v.literal(false) }),
  v.pipe(
    v.looseObject({
      ...returned,
      cash_refund_due_cents: v.pipe(cents, v.minValue(1)),
      refund_required: yes,
      refund_declared: yes,
      refund_confirmed: yes,
      cash_refunded_cents: cents,
      net_cash_collected_cents: v.literal(0),
    }),
    v.check((record) => record.cash_refunded_cents === record.cash_refund_due_cents),
  ),
]);

/** Whether the parcel is back with the sender, and so is the cash that was paid for it. */
export const breakdownCanClose = (record: unknown): record is CourierBreakdown => v.is(settled, record);

/** What the driver is shown once such a return is closed: it cost nothing and brought nothing. */
export const breakdownReceipt = (
  job: Pick<Job, 'id' | 'job_status'>,
  record: CourierBreakdown | null | undefined,
): TripReceipt | null =>
  isCompleted(job) &&
  record?.job_id === job.id &&
  record.return_completed === true &&
  record.net_charge_cents === 0 &&
  breakdownCanClose(record)
    ? {
        service: 'SEND',
        method: 'CASH',
        jobId: job.id,
        fare: 0,
        earnings: 0,
        outcome: 'BREAKDOWN_RETURNED',
        cashConfirmed: false,
        refundRequired: record.refund_required === true,
        refundConfirmed: record.refund_confirmed === true,
        cashRefunded: record.cash_refunded_cents ?? undefined,
      }
    : null;
