import { roundToCoins } from '../trip/pricing.ts';

export const consentVersion = 'VURO_COURIER_FIXED_FARE_RETURN_V1';
const bookingFee = 500;

/** What each kind of courier takes for a parcel, in cents, and how many people may ride along with it. */
export const courierTiers = {
  SCOOTER_COURIER: { start: 2000, kilometre: 450, passengers: 0 },
  CAR_COURIER: { start: 2500, kilometre: 650, passengers: 1 },
  BAKKIE_COURIER: { start: 4500, kilometre: 950, passengers: 1 },
};
export type CourierTierCode = keyof typeof courierTiers;
export const courierTierCodes = Object.keys(courierTiers) as CourierTierCode[];
export type CourierFare = ReturnType<typeof courierFare>;

/** Ten per cent, half a cent counts in favour of the service. */
const commissionOn = (transport: number) => Math.floor((transport + 5) / 10);

/** The price of a parcel to the cent, with what it adds when nobody takes the parcel and it comes back. */
export function courierFare(code: CourierTierCode, metres: number) {
  const { start, kilometre } = courierTiers[code];
  const transport = roundToCoins(start + (kilometre * metres) / 1000);
  const back = roundToCoins(transport / 2);
  const total = transport + bookingFee;
  const commission = commissionOn(transport);
  const commissionOnBoth = commissionOn(transport + back);
  return {
    currency: 'ZAR',
    transport_fare_cents: transport,
    booking_fee_cents: bookingFee,
    commission_cents: commission,
    driver_gross_earnings_cents: transport - commission,
    total_cents: total,
    return_terms: {
      policy: 'AUTOMATIC_VERIFIED_RETURN_V1',
      consent_version: consentVersion,
      liable_party: 'BOOKER',
      return_fee_trigger: 'VERIFIED_RETURN_TO_PICKUP',
      currency: 'ZAR',
      return_fee_cents: back,
      additional_booking_fee_cents: 0,
      original_delivery_total_cents: total,
      total_with_return_cents: total + back,
      total_commission_cents: commissionOnBoth,
      return_commission_cents: commissionOnBoth - commission,
      return_driver_earnings_cents: back - (commissionOnBoth - commission),
      total_driver_earnings_cents: transport + back - commissionOnBoth,
    },
  };
}
