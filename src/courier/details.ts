import * as v from 'valibot';
import { flag, number, readAnswer, text } from '../core/answers';
import { courierFareSchema } from './fare';

const parcel = v.looseObject({
  parcel_description: text,
  parcel_count: number,
  total_weight_grams: number,
  sender_name: text,
  sender_phone: text,
  recipient_name: text,
  recipient_phone: text,
});

/** The parcel, its people and its price, as the two sides of a delivery read them. */
export const courierJobDetailsSchema = v.looseObject({
  job_id: v.string(),
  fare: courierFareSchema,
  /** The recipient's PIN was entered: the parcel is in the right hands. */
  delivery_pin_verified: flag,
  accompanying_passengers: number,
  // Without them the price and the PINs still stand.
  details: v.fallback(parcel, {}),
});
export type CourierJobDetails = v.InferOutput<typeof courierJobDetailsSchema>;

/** The parcel of this very delivery, with a price that adds up. */
export function readCourierJobDetails(answer: unknown, jobId: string): CourierJobDetails {
  const wrong = () => new Error('Courier details do not match this trip.');
  const details = readAnswer(courierJobDetailsSchema, answer, wrong);
  if (details.job_id !== jobId) throw wrong();
  return details;
}

/** The parcel and its price, as a driver reads them before accepting. */
export const courierOfferDetailsSchema = v.looseObject({
  offer_id: v.string(),
  fare: courierFareSchema,
  cash_payer: text,
  details: parcel,
});
export type CourierOfferDetails = v.InferOutput<typeof courierOfferDetailsSchema>;
