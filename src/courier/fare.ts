import * as v from 'valibot';
import { cents } from '../core/answers';

/** The version of the fixed price and return terms that the booker accepts. */
export const courierConsent = 'VURO_COURIER_FIXED_FARE_RETURN_V1';

const bookingFee = 500;
const highestTotal = 100_000_000;
const commissionOn = (transport: number) => Math.floor((transport + 5) / 10);

/**
 * The price of one delivery, and what a return adds to it. Cash changes hands on these amounts, so a fare that
 * doesn't add up to the cent is none.
 */
export const courierFareSchema = v.pipe(
  v.looseObject({
    currency: v.literal('ZAR'),
    transport_fare_cents: cents,
    booking_fee_cents: v.literal(bookingFee),
    commission_cents: cents,
    driver_gross_earnings_cents: cents,
    total_cents: cents,
    return_terms: v.looseObject({
      policy: v.literal('AUTOMATIC_VERIFIED_RETURN_V1'),
      consent_version: v.literal(courierConsent),
      liable_party: v.literal('BOOKER'),
      return_fee_trigger: v.literal('VERIFIED_RETURN_TO_PICKUP'),
      currency: v.literal('ZAR'),
      return_fee_cents: v.pipe(cents, v.minValue(1)),
      additional_booking_fee_cents: v.literal(0),
      original_delivery_total_cents: cents,
      total_with_return_cents: v.pipe(cents, v.maxValue(highestTotal)),
      total_commission_cents: cents,
      return_commission_cents: cents,
      return_driver_earnings_cents: cents,
      total_driver_earnings_cents: cents,
    }),
  }),
  v.check(({ return_terms: back, ...fare }) => {
    const transport = fare.transport_fare_cents;
    return (
      fare.commission_cents === commissionOn(transport) &&
      fare.driver_gross_earnings_cents === transport - fare.commission_cents &&
      fare.total_cents === transport + bookingFee &&
      back.original_delivery_total_cents === fare.total_cents &&
      back.total_with_return_cents === fare.total_cents + back.return_fee_cents &&
      back.total_commission_cents === commissionOn(transport + back.return_fee_cents) &&
      back.return_commission_cents === back.total_commission_cents - fare.commission_cents &&
      back.return_driver_earnings_cents === back.return_fee_cents - back.return_commission_cents &&
      back.total_driver_earnings_cents ===
        fare.driver_gross_earnings_cents + back.return_driver_earnings_cents
    );
  }),
);
export type CourierFare = v.InferOutput<typeof courierFareSchema>;

export const courierFareValid = (fare: unknown): fare is CourierFare => v.is(courierFareSchema, fare);
