import type { Tier } from './tiers.ts';

const petSurcharge = 2000;
const prioritySurcharge = 1500;
const shareDiscount = 30;
/** So long people who share look for each other. */
export const shareMinutes = 30;

export type Price = ReturnType<typeof price>;

/** What a way costs in a car of this tier. The parts add up to the totals, to the cent. */
export function price({ pricing }: Tier, metres: number, seconds: number, pets: boolean) {
  const way =
    pricing.base_fare_cents +
    (pricing.per_km_cents * metres) / 1000 +
    (pricing.per_minute_cents * seconds) / 60;
  const surcharge = pets ? petSurcharge : 0;
  const transport = roundToCoins(Math.max(way, pricing.minimum_fare_cents)) + surcharge;
  const total = transport + pricing.booking_fee_cents;
  return {
    transport_fare_cents: transport,
    booking_fee_cents: pricing.booking_fee_cents,
    fuel_adjustment_cents: 0,
    estimated_tolls_cents: 0,
    vat_cents: 0,
    standard_total_cents: total,
    priority_surcharge_cents: prioritySurcharge,
    priority_total_cents: total + prioritySurcharge,
    pet_cleaning_surcharge_cents: surcharge,
  };
}

/** The same with others in the car: nobody goes first there, and everybody pays less. */
export function sharedPrice(alone: Price, shared: boolean) {
  const original = alone.standard_total_cents;
  const discount = shared ? roundToCoins((original * shareDiscount) / 100) : 0;
  const total = original - discount;
  return {
    ...alone,
    ...(shared && { priority_surcharge_cents: 0, priority_total_cents: total }),
    standard_total_cents: total,
    ride_share_discount_percent: shared ? shareDiscount : 0,
    ride_share_discount_cents: discount,
    ride_share_original_standard_total_cents: original,
    ride_share_match_window_minutes: shared ? shareMinutes : 0,
  };
}

/** People pay in cash, and the smallest coin is worth ten cents. */
export const roundToCoins = (cents: number) => Math.round(cents / 10) * 10;
