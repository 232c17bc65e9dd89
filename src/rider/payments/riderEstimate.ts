import * as v from 'valibot';
import { cents, measure, number } from '../../core/answers';
import type { Queue } from '../../core/records/trip';
import { quoteMatchesTier, type RideTier } from '../../trip/rideCatalogue';

const flag = v.fallback(v.optional(v.boolean(), false), false);
/** Without one of these the fare can't be itemised; the price holds all the same. */
const component = v.fallback(v.nullish(cents), null);

const estimateSchema = v.looseObject({
  id: v.pipe(v.string(), v.nonEmpty()),
  expires_at: v.pipe(
    v.string(),
    v.check((time) => !Number.isNaN(Date.parse(time))),
  ),
  service_code: v.string(),
  vehicle_tier_code: v.string(),
  passenger_count: v.number(),
  standard_total_cents: cents,
  priority_total_cents: cents,
  /** Whether a driver can be matched now. */
  standard_available: v.boolean(),
  priority_available: v.boolean(),
  /** The driver's way to the pickup once matched. */
  standard_estimated_wait_seconds: number,
  priority_estimated_wait_seconds: number,
  distance_meters: measure,
  duration_seconds: measure,
  surge_multiplier: number,
  /** With the cleaning surcharge in it, when a pet comes along. */
  transport_fare_cents: component,
  booking_fee_cents: component,
  fuel_adjustment_cents: component,
  estimated_tolls_cents: component,
  vat_cents: component,
  priority_surcharge_cents: component,
  ride_share: flag,
  ride_share_discount_percent: number,
  ride_share_discount_cents: component,
  /** What the same ride costs alone. */
  ride_share_original_standard_total_cents: component,
  ride_share_match_window_minutes: number,
  pet_friendly: flag,
  pet_cleaning_surcharge_cents: v.optional(v.unknown()),
  assisted: flag,
  women_only: v.fallback(v.optional(v.boolean()), undefined),
});
/** A quote: the price of one ride in one category, which holds until it expires. */
export type RiderEstimate = v.InferOutput<typeof estimateSchema>;

/** Reads the quote of a ride that has been ordered. Its terms were checked then, and aren't again. */
export const readEstimate = (answer: unknown): RiderEstimate | null => {
  const read = v.safeParse(estimateSchema, answer);
  return read.success ? read.output : null;
};

export const unconfirmedEstimate = 'This estimate could not be confirmed. Try refreshing your estimate.';

const shareDiscountPercent = 30;
const shareMatchMinutes = 30;
const petSurchargeCents = 2000;

/** The quote, if it keeps the terms that riders were told. */
export function validateRiderEstimate(
  answer: unknown,
  tier: RideTier | null | undefined,
  passengers: number | null | undefined,
): RiderEstimate {
  const read = v.safeParse(estimateSchema, answer);
  if (!read.success || !quoteMatchesTier(read.output, tier, passengers)) {
    throw new Error(unconfirmedEstimate);
  }
  const quote = read.output;
  if (quote.ride_share && !keepsShareTerms(quote)) {
    throw new Error('The Ride Share discount could not be confirmed. Refresh the estimate.');
  }
  const surcharge = quote.pet_cleaning_surcharge_cents;
  if (quote.pet_friendly && surcharge !== petSurchargeCents) {
    throw new Error('The Pet Friendly cleaning surcharge could not be confirmed. Refresh the estimate.');
  }
  if (!quote.pet_friendly && surcharge !== undefined && surcharge !== 0) {
    throw new Error('The Pet Friendly pricing state could not be confirmed. Refresh the estimate.');
  }
  return quote;
}

function keepsShareTerms(quote: RiderEstimate): boolean {
  const discount = quote.ride_share_discount_cents;
  return (
    quote.ride_share_discount_percent === shareDiscountPercent &&
    quote.ride_share_match_window_minutes === shareMatchMinutes &&
    discount != null &&
    quote.ride_share_original_standard_total_cents === quote.standard_total_cents + discount &&
    !quote.priority_available &&
    quote.priority_total_cents === quote.standard_total_cents
  );
}

/** `subtract` marks what is taken off the total. */
export type RiderFareLine = { label: string; cents: number; subtract: boolean };

/** What the total is made of, or null when the parts don't add up to it. */
export function riderFareLines(quote: RiderEstimate, queue: Queue): RiderFareLine[] | null {
  const {
    transport_fare_cents: transport,
    booking_fee_cents: fee,
    fuel_adjustment_cents: fuel,
    estimated_tolls_cents: tolls,
    vat_cents: vat,
  } = quote;
  const pet = quote.pet_friendly ? petSurchargeCents : 0;
  const discount = quote.ride_share ? quote.ride_share_discount_cents : 0;
  if (transport == null || fee == null || fuel == null || tolls == null || vat == null) return null;
  if (discount == null || transport < pet) return null;
  // An ordered ride's quote is read without checking its terms, but the lines below name them: R20 for a pet, 30% off.
  if (quote.pet_friendly && quote.pet_cleaning_surcharge_cents !== petSurchargeCents) return null;
  if (quote.ride_share && quote.ride_share_discount_percent !== shareDiscountPercent) return null;
  const sum = transport + fee + fuel + tolls + vat;
  if (quote.ride_share && quote.ride_share_original_standard_total_cents !== sum) return null;
  if (sum - discount !== quote.standard_total_cents) return null;

  const line = (label: string, cents: number) => ({ label, cents, subtract: false });
  const lines = [
    line('Transport fare', transport - pet),
    line('Booking fee', fee),
    ...[
      line('Pet Friendly cleaning surcharge', pet),
      line('Fuel adjustment', fuel),
      line('Estimated tolls', tolls),
      line('VAT', vat),
      { ...line('Ride Share discount (30%)', discount), subtract: true },
    ].filter((extra) => extra.cents > 0),
  ];
  if (queue !== 'PRIORITY') return lines;
  const priority = quote.priority_surcharge_cents;
  if (priority == null || quote.standard_total_cents + priority !== quote.priority_total_cents) return null;
  return [...lines, line('Priority matching', priority)];
}

/** How soon a driver can be at the pickup. */
export function riderPickupEstimate(quote: RiderEstimate, queue: Queue, scheduled: boolean): string {
  if (quote.ride_share) {
    return 'Ride Share can look for a compatible Rider for up to 30 minutes. A discounted solo ride is never created automatically.';
  }
  if (scheduled) return 'Driver matching starts closer to pickup. A driver is not reserved yet.';
  const [available, wait] =
    queue === 'PRIORITY'
      ? [quote.priority_available, quote.priority_estimated_wait_seconds]
      : [quote.standard_available, quote.standard_estimated_wait_seconds];
  if (!available) return 'No eligible drivers are available for this choice right now.';
  if (wait == null || !(wait >= 0 && wait < Number.POSITIVE_INFINITY)) {
    return 'Driver travel estimate is unavailable right now.';
  }
  return `About ${Math.max(1, Math.ceil(wait / 60))} min drive to pickup after matching.`;
}
