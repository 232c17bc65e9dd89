import { type CourierFare, courierConsent } from './fare';

/** A fare of a delivery for R6.05 whose return adds R3. */
export const sampleFare: CourierFare = {
  currency: 'ZAR',
  transport_fare_cents: 105,
  booking_fee_cents: 500,
  commission_cents: 11,
  driver_gross_earnings_cents: 94,
  total_cents: 605,
  return_terms: {
    policy: 'AUTOMATIC_VERIFIED_RETURN_V1',
    consent_version: courierConsent,
    liable_party: 'BOOKER',
    return_fee_trigger: 'VERIFIED_RETURN_TO_PICKUP',
    currency: 'ZAR',
    return_fee_cents: 300,
    additional_booking_fee_cents: 0,
    original_delivery_total_cents: 605,
    total_with_return_cents: 905,
    total_commission_cents: 41,
    return_commission_cents: 30,
    return_driver_earnings_cents: 270,
    total_driver_earnings_cents: 364,
  },
};
