import { isCompleted, type Job } from '../core/records/trip';
import type { TripReceipt } from '../trip/tripRecords';
import type { Mood } from '../ui/base/tokens';
import type { CashStatus } from './cashStatus';
import type { CourierJobDetails } from './details';

/** In which colour a list shows how a delivery ended; the others are neither good news nor bad. */
export const courierMoods: Record<string, Mood> = {
  Delivered: 'good',
  'Delivered · payment outstanding': 'warn',
  'Returned · payment outstanding': 'warn',
};

export function courierPaymentLabel(cash: CashStatus): string {
  const paid = cash.cash_receipt_confirmed;
  if (cash.support_settled_cents)
    return `Parcel ${cash.return_completed ? 'returned' : 'delivered'}. Support has settled its payment.`;
  if (cash.delivered_unpaid) return 'Parcel delivered. Payment is outstanding.';
  if (cash.returned_unpaid) return 'Parcel returned. Payment is outstanding.';
  if (cash.return_completed) {
    return paid ? 'Parcel returned and cash confirmed.' : 'Parcel returned. Cash receipt is still pending.';
  }
  if (cash.delivery_completed) {
    return paid
      ? 'Delivery completed and cash confirmed.'
      : 'Parcel delivered. Cash receipt is still pending.';
  }
  if (paid) return 'Cash confirmed by the assigned Driver.';
  return cash.return_required && !cash.return_verified
    ? 'Return underway. The return fee becomes due after verification.'
    : 'Cash receipt is still pending.';
}

const isOwed = (cents: unknown): cents is number => Number.isSafeInteger(cents) && Number(cents) > 0;

/** The recipient has the parcel. Each record is read in its own time: what one of them knows, holds. */
export const isHandedOver = (
  details: Pick<CourierJobDetails, 'delivery_pin_verified'> | null | undefined,
  cash: Pick<CashStatus, 'delivery_verified'> | null | undefined,
) => details?.delivery_pin_verified === true || cash?.delivery_verified === true;

/** Whether the driver may end a delivery for which the recipient, parcel in hand, paid nothing at all. */
export const courierCanCloseUnpaidDelivery = (
  job: Pick<Job, 'id' | 'job_status' | 'service_code'>,
  cash: CashStatus | null | undefined,
  details: CourierJobDetails | null | undefined,
): boolean =>
  job.service_code === 'SEND' &&
  job.job_status === 'IN_PROGRESS' &&
  cash?.job_id === job.id &&
  cash.cash_payer === 'RECIPIENT' &&
  cash.cash_receipt_confirmed === false &&
  !cash.return_required &&
  !cash.breakdown_reported &&
  !cash.cash_received_cents &&
  isHandedOver(details, cash) &&
  isOwed(cash.amount_cents) &&
  cash.amount_cents === details?.fare.total_cents;

/** What a completed delivery brought its driver; none while the records don't yet agree on how it ended. */
export function courierReturnReceipt(
  job: Pick<Job, 'id' | 'job_status'>,
  cash: CashStatus | null | undefined,
): TripReceipt | null {
  if (!isCompleted(job) || cash?.job_id !== job.id) return null;
  const { amount_cents: fare, driver_earnings_cents: earnings } = cash;
  if (fare == null || earnings == null) return null;
  const receipt = { service: 'SEND', method: 'CASH', jobId: job.id, fare, earnings } as const;
  const unpaid = {
    cashConfirmed: false,
    unpaidCents: cash.unpaid_cents ?? undefined,
    unpaidEarnings: cash.unpaid_driver_earnings_cents ?? undefined,
  };
  const owed = cash.cash_receipt_confirmed === false && isOwed(cash.unpaid_cents);

  if (cash.delivered_unpaid) {
    const agrees =
      owed &&
      cash.delivery_completed &&
      !cash.return_required &&
      cash.earnings_advanced === false &&
      cash.unpaid_cents === fare &&
      cash.unpaid_driver_earnings_cents === earnings;
    return agrees ? { ...receipt, outcome: 'DELIVERED', ...unpaid } : null;
  }
  if (cash.return_completed && cash.returned_unpaid && owed) {
    return { ...receipt, outcome: 'RETURNED_TO_SENDER', ...unpaid };
  }
  if (!cash.cash_receipt_confirmed || cash.settlement_status !== 'DIRECT_POSTED') return null;
  if (cash.return_completed) return { ...receipt, outcome: 'RETURNED_TO_SENDER', cashConfirmed: true };
  return cash.delivery_completed ? { ...receipt, outcome: 'DELIVERED', cashConfirmed: true } : null;
}
