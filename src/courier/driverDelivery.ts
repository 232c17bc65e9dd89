import type { Job } from '../core/records/trip';
import type { CashStatus } from './cashStatus';
import { isHandedOver } from './courierStatus';
import type { CourierJobDetails } from './details';
import type { CourierTrip } from './useCourierTrip';
import type { DriverDelivery } from './useDriverDelivery';

/** In cents; unknown where the record lacks it, though cash is due. */
export type CashDue = { amount: number | null | undefined };

/** The cash that changes hands now, if any: at the pickup, at the delivery, or after a return. */
export function cashDue(
  job: Pick<Job, 'job_status' | 'start_pin_verified_at'>,
  cash: CashStatus | undefined,
  parcel: CourierJobDetails | undefined,
): CashDue | null {
  if (!cash || !parcel || cash.cash_receipt_confirmed) return null;
  if (cash.return_required) return cash.return_verified ? { amount: cash.remaining_cash_due_cents } : null;
  const due =
    cash.cash_payer === 'SENDER'
      ? job.job_status === 'WAITING_FOR_VERIFICATION' && Boolean(job.start_pin_verified_at)
      : job.job_status === 'IN_PROGRESS' && isHandedOver(parcel, cash);
  return due ? { amount: parcel.fare.total_cents } : null;
}

const reasons = [
  { value: 'RECIPIENT_UNAVAILABLE', label: 'Recipient unavailable' },
  { value: 'RECIPIENT_REFUSED_PARCEL', label: 'Recipient refused the parcel' },
  { value: 'RECIPIENT_REFUSED_CASH', label: 'Recipient refused to pay cash' },
] as const;
export type FailureReason = (typeof reasons)[number]['value'];

/** Why a delivery can fail: over money only where the recipient still has to pay. */
export const failureReasons = (cash: CashStatus | undefined) =>
  cash?.cash_payer === 'RECIPIENT' && !cash.cash_receipt_confirmed ? reasons : reasons.slice(0, 2);

/** What the driver's cards draw from. */
export type CourierDriverProps = Pick<
  CourierTrip,
  'job' | 'ready' | 'returning' | 'atDoor' | 'pin' | 'entries'
> & {
  cash: CashStatus | undefined;
  parcel: CourierJobDetails | undefined;
  driver: DriverDelivery;
};
