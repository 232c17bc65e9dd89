import * as v from 'valibot';
import { cents, flag, number, readAnswer, text } from '../core/answers';

/** How far a parcel came, and what was paid for it. Amounts are whole cents. */
export const cashStatusSchema = v.looseObject({
  job_id: text,
  payment_method: text,
  /** SENDER pays at the pickup, RECIPIENT at the delivery. */
  cash_payer: text,
  amount_cents: number,
  driver_earnings_cents: number,
  /** The driver has recorded the cash as received. */
  cash_receipt_confirmed: flag,
  /** Absent, null or 0 before any. A faulty amount must fail: as 0, it would let a paid delivery be closed unpaid. */
  cash_received_cents: v.nullish(cents),
  /** VURO has paid the driver before the cash came. */
  earnings_advanced: flag,
  /** DIRECT_POSTED once the cash is settled */
  settlement_status: text,
  /** The recipient has it. */
  delivery_verified: flag,
  delivery_completed: flag,
  return_required: flag,
  return_verified: flag,
  return_completed: flag,
  return_fee_cents: number,
  return_fee_due_cents: number,
  /** What the booker still owes after a verified return. */
  remaining_cash_due_cents: number,
  delivered_unpaid: flag,
  returned_unpaid: flag,
  unpaid_cents: number,
  unpaid_driver_earnings_cents: number,
  breakdown_reported: flag,
  /** Cash that VURO gave back to the booker as support ended the delivery; its driver keeps it. */
  support_refund_cents: number,
  /** What the booker paid to VURO instead of the driver. */
  support_settled_cents: number,
});
export type CashStatus = v.InferOutput<typeof cashStatusSchema>;

/** The payment of this very delivery. */
export function readCashStatus(answer: unknown, jobId: string): CashStatus {
  const wrong = () => new Error('Courier payment details need checking.');
  const cash = readAnswer(cashStatusSchema, answer, wrong);
  if (cash.job_id !== jobId || cash.payment_method !== 'CASH') throw wrong();
  return cash;
}
