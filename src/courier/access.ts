import * as v from 'valibot';
import { flag } from '../core/answers';
import type { CourierOfferDetails } from './details';
import { courierFareValid } from './fare';

/** What of the courier service is switched on for this account; whatever isn't true is off. */
export const courierAccessSchema = v.looseObject({
  ok: flag,
  courier_bookings_enabled: flag,
  courier_completion_enabled: flag,
  courier_payments_enabled: flag,
  /** A delivered parcel may be closed with the recipient's cash unpaid. */
  unpaid_delivery_closure_enabled: flag,
  /** A verified return may be closed with its balance unpaid. */
  unpaid_closure_enabled: flag,
  /** Cash that comes after an unpaid delivery may be recorded. */
  late_delivery_cash_collection_enabled: flag,
  /** Cash that comes after an unpaid return may be recorded. */
  late_cash_collection_enabled: flag,
  breakdown_actions_enabled: flag,
});
export type CourierAccess = v.InferOutput<typeof courierAccessSchema>;

export const courierFlowEnabled = (access: CourierAccess | null | undefined) =>
  access?.ok === true &&
  access.courier_bookings_enabled === true &&
  access.courier_completion_enabled === true &&
  access.courier_payments_enabled === true;

/** Whether a driver may accept the offer; how old the two answers may be is for the caller to say. */
export const courierOfferReady = (
  offerId: string,
  details: CourierOfferDetails | null | undefined,
  access: CourierAccess | null | undefined,
) => details?.offer_id === offerId && courierFareValid(details.fare) && courierFlowEnabled(access);
