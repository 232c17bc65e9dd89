import { pinOf } from '../trip/driving.ts';
import { isActive, type Job, users } from '../world.ts';
import { deliveryOf } from './cash.ts';
import { standingPin } from './handover.ts';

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
      sender_name: named(job, parcel.sender_name, pinOf(job) ?? standingPin(job, 'return')),
      sender_phone: number(parcel.sender_phone),
      recipient_name: named(job, parcel.recipient_name, standingPin(job, 'delivery')),
      recipient_phone: number(parcel.recipient_phone),
    },
  };
}

/** A booker whom the service plays can't pass the PIN on: the driver at the desk reads it beside the name. */
const named = (job: Job, name: string, pin: { code: string } | undefined) =>
  pin && users.get(job.rider_user_id)?.local ? `${name} (PIN ${pin.code})` : name;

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
