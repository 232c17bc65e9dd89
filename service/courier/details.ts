import { isActive, type Job } from '../world.ts';
import { deliveryOf } from './cash.ts';

/** The parcel and its people. Their numbers are told while there is something to call them about. */
export function jobDetails(job: Job) {
  const { parcel, fare, deliveredAt } = deliveryOf(job);
  const number = (phone: string) => (isActive(job) ? phone : null);
  return {
    job_id: job.id,
    fare,
    delivery_pin_verified: deliveredAt !== null,
    accompanying_passengers: parcel.accompanying_passengers,
    details: {
      parcel_description: parcel.parcel_description,
      parcel_count: parcel.parcel_count,
      total_weight_grams: parcel.total_weight_grams,
      sender_name: parcel.sender_name,
      sender_phone: number(parcel.sender_phone),
      recipient_name: parcel.recipient_name,
      recipient_phone: number(parcel.recipient_phone),
    },
  };
}

/** What a driver learns before accepting: the parcel, not its people. */
export function offerDetails(offerId: string, job: Job) {
  const { parcel, fare } = deliveryOf(job);
  return {
    offer_id: offerId,
    fare,
    cash_payer: parcel.cash_payer,
    details: {
      parcel_description: parcel.parcel_description,
      parcel_count: parcel.parcel_count,
      total_weight_grams: parcel.total_weight_grams,
    },
  };
}
