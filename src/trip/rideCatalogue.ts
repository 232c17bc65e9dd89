import * as v from 'valibot';
import { cents } from '../core/answers';

/** Each bookable category with its name and the most passengers that any of its vehicles takes. */
const categories = {
  ECONOMY: { name: 'Economy', seats: 2 },
  COMFORT: { name: 'Comfort', seats: 3 },
  PREMIUM: { name: 'Luxury', seats: 3 },
  XL: { name: 'XL', seats: 6 },
  XXL: { name: 'XXL', seats: 8 },
  XL_LUXURY: { name: 'XL Luxury', seats: 6 },
  XXL_LUXURY: { name: 'XXL Luxury', seats: 8 },
  BAKKIE: { name: 'Bakkie Passenger', seats: 3 },
} as const;
export type RideTierCode = keyof typeof categories;

/** Categories that only earlier trips carry. */
const retired = { LUXURY: 'Luxury', LITE: 'Mini (retired)' };

export const isTierCode = (code: unknown): code is RideTierCode =>
  typeof code === 'string' && Object.hasOwn(categories, code);

export function rideTierLabel(code: unknown): string {
  if (isTierCode(code)) return categories[code].name;
  return code === 'LUXURY' || code === 'LITE' ? retired[code] : 'Ride';
}

const pricingSchema = v.looseObject({
  base_fare_cents: cents,
  minimum_fare_cents: cents,
  per_km_cents: cents,
  per_minute_cents: cents,
  booking_fee_cents: cents,
});

const tierSchema = v.pipe(
  v.looseObject({
    code: v.custom<RideTierCode>(isTierCode),
    service_code: v.literal('RIDE'),
    /** The rider counts, too. */
    max_passengers: v.pipe(v.number(), v.integer(), v.minValue(1)),
    /** A category that can't be booked now is still listed. */
    bookable: v.boolean(),
    /** Only checked: the prices that riders see come with estimates and quotes. */
    pricing: v.optional(v.unknown()),
  }),
  v.check(({ code, max_passengers }) => max_passengers <= categories[code].seats),
  v.transform((tier) => ({ ...tier, name: rideTierLabel(tier.code) })),
);
export type RideTier = v.InferOutput<typeof tierSchema>;

const catalogueSchema = v.looseObject({ ok: v.literal(true), tiers: v.array(v.unknown()) });

/** The categories of a catalogue answer. If one of them can't be relied on, none is offered. */
export function validateRideCatalogue(answer: unknown): RideTier[] {
  const catalogue = v.safeParse(catalogueSchema, answer);
  if (!catalogue.success) throw new Error('Ride categories are unavailable. Refresh before booking.');
  const seen = new Set<RideTierCode>();
  return catalogue.output.tiers.map((entry) => {
    const read = v.safeParse(tierSchema, entry);
    if (!read.success || seen.has(read.output.code)) throw new Error('Ride categories need refreshing.');
    const tier = read.output;
    seen.add(tier.code);
    if (tier.bookable && !v.is(pricingSchema, tier.pricing)) {
      throw new Error('Ride prices need refreshing.');
    }
    return tier;
  });
}

export const tierPassengersAllowed = (
  tier: RideTier | null | undefined,
  passengers: number | null | undefined,
): tier is RideTier =>
  tier?.bookable === true &&
  Number.isInteger(passengers) &&
  (passengers as number) >= 1 &&
  (passengers as number) <= tier.max_passengers;

type QuotedRide = { service_code: string; vehicle_tier_code: string; passenger_count: number };

/** Whether a quote was made for this category and this many passengers. */
export const quoteMatchesTier = (
  quote: QuotedRide,
  tier: RideTier | null | undefined,
  passengers: number | null | undefined,
) =>
  tierPassengersAllowed(tier, passengers) &&
  quote.service_code === 'RIDE' &&
  quote.vehicle_tier_code === tier.code &&
  quote.passenger_count === passengers;
