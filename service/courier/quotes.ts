/*
 * Prices a parcel, keeps the price for ten minutes and lets its booker accept it. A preview
 * measures the route, works out the fare once and stores both. Accepting gives that stored price a
 * second id, under which booking finds it again. The later steps read the stored figures and
 * calculate nothing anew, so what was shown is what is charged. Acceptance doesn't prolong the ten
 * minutes: a price can be accepted in time and still run out before it is booked.
 */
import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { literal, number, object, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { route } from '../map/route.ts';
import { checkProfile } from '../trip/booking.ts';
import { jobs, type User } from '../world.ts';
import { duesOf } from './deliveries.ts';
import { consentVersion, courierFare, courierTiers } from './fare.ts';
import { Parcel } from './parcel.ts';

const priceMinutes = 10;

/**
 * The amounts are sent back so that they can be compared with the stored price; they never replace
 * it.
 */
const Acceptance = object({
  preview_id: string(),
  expected_amount_cents: number(),
  expected_return_fee_cents: number(),
  consent_version: literal(consentVersion),
});

type Price = {
  id: string;
  booker: string;
  parcel: Parcel;
  fare: ReturnType<typeof courierFare>;
  distance_meters: number;
  duration_seconds: number;
  expires_at: string;
  /** The id under which the booker accepted the price; null before. */
  fixed: string | null;
};

const prices = table<Price>('parcel prices');
const ranOut = (price: Price) => Date.parse(price.expires_at) <= now();

/** A price for a parcel. Asked for again under the same id it is the same price. */
export function previewParcel(booker: User, json: Record<string, unknown>) {
  const parcel = read(Parcel, json);
  // The schema lets one person ride along whatever the vehicle. The limit depends on the tier, so
  // one passenger passes for a car and is refused for a scooter.
  if (parcel.accompanying_passengers > courierTiers[parcel.vehicle_tier_code].passengers)
    throw new Refusal(400, 'INVALID_REQUEST');
  // A price that has run out is found here too and comes back marked as expired. A fresh price
  // therefore needs a new request_id.
  const known = prices
    .values()
    .find((each) => each.booker === booker.id && each.parcel.request_id === parcel.request_id);
  // Compared after reading, so spaces around a text make no difference, but a changed weight under
  // the same id is refused.
  if (known && !isDeepStrictEqual(known.parcel, parcel)) throw new Refusal(409, 'INVALID_REQUEST');
  return showPrice(known ?? priceOf(booker, parcel));
}

function priceOf(booker: User, parcel: Parcel): Price {
  const { metres, seconds } = route([
    { lat: parcel.pickup_lat, lng: parcel.pickup_lng },
    { lat: parcel.dropoff_lat, lng: parcel.dropoff_lng },
  ]);
  const price = {
    id: randomUUID(),
    booker: booker.id,
    parcel,
    fare: courierFare(parcel.vehicle_tier_code, metres),
    distance_meters: metres,
    duration_seconds: seconds,
    expires_at: timestamp(now() + priceMinutes * 60_000),
    fixed: null,
  };
  prices.set(price.id, price);
  return price;
}

const choices = ({ parcel, fare, expires_at }: Price) => ({
  vehicle_tier_code: parcel.vehicle_tier_code,
  cash_payer: parcel.cash_payer,
  accompanying_passengers: parcel.accompanying_passengers,
  fare,
  expires_at,
});

/**
 * What the booker sees of a price. Whether it has expired is worked out at each showing and not
 * stored.
 */
const showPrice = (price: Price) => ({
  id: price.id,
  request_id: price.parcel.request_id,
  ...choices(price),
  expired: ranOut(price),
});

/** The booker accepts the price as they saw it, and what a return would add. */
export function fixPrice(booker: User, json: Record<string, unknown>) {
  const accepted = read(Acceptance, json);
  const price = prices.get(accepted.preview_id);
  // An unknown id and somebody else's price get the same answer, so nobody learns which ids exist.
  if (price?.booker !== booker.id) throw new Refusal(404, 'COURIER_FIXED_QUOTE_NOT_FOUND');
  const { total_cents, return_terms } = price.fare;
  if (
    accepted.expected_amount_cents !== total_cents ||
    accepted.expected_return_fee_cents !== return_terms.return_fee_cents
  )
    throw new Refusal(409, 'COURIER_UNPAID_AMOUNT_MISMATCH');
  // Accepting again returns the first id, even once the price has run out, as the answer may have
  // been lost. Time and profile are checked for the first acceptance alone.
  if (!price.fixed) {
    if (ranOut(price)) throw new Refusal(409, 'COURIER_FIXED_QUOTE_EXPIRED');
    checkProfile(booker);
    price.fixed = randomUUID();
  }
  return {
    id: price.fixed,
    preview_id: price.id,
    consent_version: consentVersion,
    price_locked: true,
    pricing_policy: 'FIXED_BEFORE_PICKUP',
    ...choices(price),
  };
}

/**
 * The table is keyed by the preview's id, so the id given at acceptance has to be searched for
 * among the values.
 */
export function fixedPriceOf(booker: User, id: unknown): Price {
  const price = prices.values().find((each) => each.fixed === id && each.booker === booker.id);
  if (!price) throw new Refusal(404, 'COURIER_FIXED_QUOTE_NOT_FOUND');
  return price;
}

export const deliveryBookedWith = (fixed: string) =>
  jobs.values().find((job) => job.courier_fixed_quote_id === fixed);

/** Refuses what can't be booked, or no longer. */
export function checkBookable(booker: User, price: Price) {
  if (ranOut(price)) throw new Refusal(409, 'COURIER_FIXED_QUOTE_EXPIRED');
  if (duesOf(booker).length) throw new Refusal(409, 'BOOKER_UNPAID_COURIER_BALANCE');
}

export function bookingPreview(booker: User, id: string) {
  const price = fixedPriceOf(booker, id);
  // The same two conditions as in checkBookable, told instead of thrown, and also false once a job
  // carries this id.
  return {
    fixed_quote_id: id,
    booking_allowed: !ranOut(price) && !duesOf(booker).length && !deliveryBookedWith(id),
    quote_expired: ranOut(price),
  };
}

/** For trying what happens when somebody hesitates. */
export function endParcelPrices(booker: User): boolean {
  const open = prices.values().filter((price) => price.booker === booker.id && !ranOut(price));
  // Iterators are lazy: toArray makes the change reach every open price, where a bare some would
  // stop at the first. A price that ends now counts as run out at once, since ranOut includes the
  // very moment.
  return open.map((price) => (price.expires_at = timestamp())).toArray().length > 0;
}
