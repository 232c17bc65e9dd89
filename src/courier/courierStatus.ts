import { courierJobLabel, type Job } from '../core/trip';

/** What is known of a parcel beyond its job: how far it came, and whether it was paid for. */
export type CourierDelivery = {
  delivered_unpaid?: boolean | null;
  returned_unpaid?: boolean | null;
  return_completed?: boolean | null;
  return_required?: boolean | null;
  return_verified?: boolean | null;
  delivery_completed?: boolean | null;
};

export function courierStatusLabel(job: Pick<Job, 'job_status'>, delivery?: CourierDelivery | null): string {
  if (delivery?.delivered_unpaid) return 'Delivered · payment outstanding';
  if (delivery?.returned_unpaid) return 'Returned · payment outstanding';
  if (delivery?.return_completed) return 'Returned to sender';
  if (delivery?.return_required) return delivery.return_verified ? 'Return verified' : 'Returning to sender';
  if (delivery?.delivery_completed) return 'Delivered';
  return courierJobLabel(job);
}
