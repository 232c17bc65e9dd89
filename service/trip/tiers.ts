import { Refusal } from '../core/refusal.ts';

/** What each kind of car takes and costs, in cents. */
const list = {
  ECONOMY: tier('Economy', 2, [1200, 3500, 750, 75, 300]),
  COMFORT: tier('Comfort', 3, [1800, 4500, 950, 95, 400]),
  PREMIUM: tier('Luxury', 3, [3500, 9000, 1800, 200, 500]),
  XL: tier('XL', 6, [2500, 6500, 1250, 125, 500]),
  XXL: tier('XXL', 8, [3200, 8000, 1500, 150, 500]),
  XL_LUXURY: tier('XL Luxury', 6, [4500, 12_000, 2300, 240, 800]),
  XXL_LUXURY: tier('XXL Luxury', 8, [5500, 14_000, 2700, 280, 800]),
  BAKKIE: tier('Bakkie Passenger', 3, [2200, 6000, 1100, 110, 500]),
};

export type TierCode = keyof typeof list;
export type Tier = ReturnType<typeof tier>;

export const tiers: Record<TierCode, Tier> = list;
export const tierCodes = Object.keys(list) as TierCode[];

/** How a ride is priced on its way. The price of a parcel is fixed, and so is where it goes. */
export function rideTier(code: string): Tier {
  if (!Object.hasOwn(tiers, code)) throw new Refusal(409, 'COURIER_SUPPORT_REQUIRED');
  return tiers[code as TierCode];
}

function tier(
  name: string,
  max_passengers: number,
  [base, minimum, kilometre, minute, booking]: [number, number, number, number, number],
) {
  const pricing = {
    base_fare_cents: base,
    minimum_fare_cents: minimum,
    per_km_cents: kilometre,
    per_minute_cents: minute,
    booking_fee_cents: booking,
  };
  return { name, service_code: 'RIDE', max_passengers, bookable: true, pricing };
}
