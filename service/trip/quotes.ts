/*
 * Turns a ride request into prices and keeps the binding ones. The raw JSON is read by the
 * schemas, checked against the rules for options and tiers, laid out as a road and priced by
 * `offer`, which estimates and quotes share. An estimate is just returned, while a quote also goes
 * into `quotes`, where it is found again by id or by rider. Finding the latest one relies on the
 * table giving its entries in the order in which they were stored.
 */
import { randomUUID } from 'node:crypto';
import {
  array,
  boolean,
  type InferOutput,
  integer,
  literal,
  maxLength,
  maxValue,
  minValue,
  nullish,
  number,
  object,
  optional,
  picklist,
  pipe,
  string,
  trim,
} from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { Place } from '../map/ground.ts';
import { asLine, route } from '../map/route.ts';
import { jobs, type User } from '../world.ts';
import { driversFor } from './dispatch.ts';
import { fixOf } from './duty.ts';
import { price, sharedPrice } from './pricing.ts';
import { type TierCode, tiers } from './tiers.ts';
import type { Wanted } from './vehicles.ts';

/**
 * Counted from creation. `openQuotes` drops a quote after these five minutes; `quoteOf` and
 * `latestQuote` don't look at the expiry and return it still.
 */
const quoteSeconds = 300;
/** One of the service's own drivers comes where nobody else is; they are never far. */
const localWait = 120;

const degrees = (most: number) => pipe(number(), minValue(-most), maxValue(most));
/**
 * Trimming comes before the length check, so spaces around an address don't count towards the 500.
 */
const address = pipe(string(), trim(), maxLength(500));
const Stop = object({ lat: degrees(90), lng: degrees(180), address });

/**
 * The schema sets no limit to the number of stops; `checkWishes` does that, with a refusal code of
 * its own.
 */
const Way = object({
  pickup_lat: degrees(90),
  pickup_lng: degrees(180),
  dropoff_lat: degrees(90),
  dropoff_lng: degrees(180),
  stops: optional(array(Stop), []),
});
/**
 * Eight is what the largest tiers take. The limit of the chosen tier is checked in `checkTier`.
 */
const Wishes = object({
  passenger_count: pipe(number(), integer(), minValue(1), maxValue(8)),
  women_only: optional(boolean(), false),
  assisted: optional(boolean(), false),
  pet_friendly: optional(boolean(), false),
  ride_share: optional(boolean(), false),
});
/**
 * Read for a quote but not for an estimate, which works without addresses or a service code.
 */
const Details = object({
  service_code: literal('RIDE'),
  pickup_address: address,
  dropoff_address: address,
  conversation_preference: optional(picklist(['NO_PREFERENCE', 'QUIET', 'HAPPY_TO_CHAT']), 'NO_PREFERENCE'),
});
const audio = nullish(picklist(['NO_MUSIC', 'LOUD_MUSIC', 'MUSIC_REQUEST']), null);
const notes = (most: number) => nullish(pipe(string(), trim(), maxLength(most)), null);

type Way = InferOutput<typeof Way>;
export type Wishes = InferOutput<typeof Wishes>;
type Rider = Pick<User, 'id' | 'gender' | 'identityApproved' | 'area'>;
export type Quote = ReturnType<typeof makeQuote>;

export const quotes = table<Quote>('quotes');

/** The prices of several tiers for one way, to choose from; nothing is promised yet. */
export function estimate(rider: User, json: Record<string, unknown>) {
  // This checks for strings only. `readTier` looks at each code later, and a single unknown one
  // refuses the whole estimate.
  const codes = read(array(string()), json.tier_codes);
  const [way, wishes] = [read(Way, json), read(Wishes, json)];
  checkWishes(rider, way, wishes);
  const road = route(placesOf(way));
  return {
    estimates: codes.map(readTier).map((code) => offer(rider, code, way, wishes, road)),
    route: { distance_meters: road.metres, duration_seconds: road.seconds, geometry: asLine(road.line) },
  };
}

/** A price that holds for a few minutes. */
export function makeQuote(rider: Rider, json: Record<string, unknown>) {
  const code = readTier(json.vehicle_tier_code);
  const [way, wishes, details] = [read(Way, json), read(Wishes, json), read(Details, json)];
  checkWishes(rider, way, wishes);
  checkTier(code, wishes);
  const quote = {
    id: randomUUID(),
    rider_user_id: rider.id,
    created_at: timestamp(),
    expires_at: timestamp(now() + quoteSeconds * 1000),
    ...details,
    ...way,
    ...readComfort(json),
    ...offer(rider, code, way, wishes, route(placesOf(way))),
  };
  // Stored last: a refusal while reading, checking or pricing leaves no quote behind.
  quotes.set(quote.id, quote);
  return quote;
}

/** The simplest ride there is: one person in the smallest car. */
export const makePlainQuote = (
  rider: Rider,
  from: Place & { address: string },
  to: Place & { address: string },
  tier: TierCode = 'ECONOMY',
  ride_share = false,
) =>
  makeQuote(rider, {
    service_code: 'RIDE',
    vehicle_tier_code: tier,
    passenger_count: 1,
    ride_share,
    pickup_lat: from.lat,
    pickup_lng: from.lng,
    pickup_address: from.address,
    dropoff_lat: to.lat,
    dropoff_lng: to.lng,
    dropoff_address: to.address,
  });

/**
 * An unknown id and the quote of another rider give the same undefined, so the caller can't tell
 * one from the other.
 */
export function quoteOf(rider: User, id: unknown): Quote | undefined {
  const quote = quotes.get(String(id));
  return quote?.rider_user_id === rider.id ? quote : undefined;
}

export const latestQuote = (rider: User) =>
  [...quotes.values()].findLast((quote) => quote.rider_user_id === rider.id);

/** The latest price of each rider, while it holds and nobody has booked with it. */
export const openQuotes = () =>
  [...new Map(quotes.values().map((quote) => [quote.rider_user_id, quote])).values()].filter(
    (quote) =>
      Date.parse(quote.expires_at) > now() && !jobs.values().some((job) => job.quote_id === quote.id),
  );

/** How long the nearest free driver would drive to the door; nothing while there is none. */
function waitFor(rider: Rider, { pickup_lat: lat, pickup_lng: lng, ...way }: Way, wishes: Wanted) {
  // Only the first driver of the list counts. The tier is among the wishes, so the wait can differ
  // from tier to tier on the same way.
  const [nearest] = driversFor(rider, { lat, lng }, { ...way, ...wishes });
  const fix = nearest && fixOf(nearest);
  if (fix) return route([fix, { lat, lng }]).seconds;
  // A rider without an area is promised a local driver in 120 seconds; with an area the null goes
  // on to `offer`, which marks the tier as unavailable.
  return rider.area ? null : localWait;
}

type Road = { metres: number; seconds: number };
/**
 * ECONOMY over 10,000 m and 1,200 s costs 1200 + 7500 + 1500 = 10,200 cents, and 10,500 with the
 * booking fee. Shared, 3,150 come off and 7,350 remain.
 */
function offer(rider: Rider, code: TierCode, way: Way, wishes: Wishes, { metres, seconds }: Road) {
  // Compared with null below, not tested for truth: a wait of 0 seconds still means that a car is
  // available.
  const wait = waitFor(rider, way, { vehicle_tier_code: code, ...wishes });
  return {
    vehicle_tier_code: code,
    ...wishes,
    distance_meters: metres,
    duration_seconds: seconds,
    ...sharedPrice(price(tiers[code], metres, seconds, wishes.pet_friendly), wishes.ride_share),
    standard_available: wait !== null,
    priority_available: wait !== null && !wishes.ride_share,
    standard_estimated_wait_seconds: wait,
    priority_estimated_wait_seconds: wait,
  };
}

const placesOf = ({ pickup_lat, pickup_lng, dropoff_lat, dropoff_lng, stops }: Way) => [
  { lat: pickup_lat, lng: pickup_lng },
  ...stops,
  { lat: dropoff_lat, lng: dropoff_lng },
];

function readTier(code: unknown): TierCode {
  // Has to come before the general check, which would otherwise answer with the code for unknown
  // tiers.
  if (code === 'LITE') throw new Refusal(400, 'VEHICLE_TIER_RETIRED');
  // `Object.hasOwn` keeps out inherited names such as "toString", which a plain lookup would find.
  if (typeof code !== 'string' || !Object.hasOwn(tiers, code))
    throw new Refusal(400, 'VEHICLE_TIER_NOT_SUPPORTED');
  return code as TierCode;
}

function checkWishes(rider: Rider, { stops }: Way, wishes: Wishes) {
  // Three stops pass, a fourth is refused.
  if (stops.length > 3) throw new Refusal(400, 'STOP_LIMIT_REACHED');
  if (wishes.women_only && !mayChooseWomen(rider)) throw new Refusal(409, 'RIDE_OPTION_NOT_AVAILABLE');
  // What follows concerns shared rides alone, which take neither stops nor any of the three other
  // options.
  if (!wishes.ride_share) return;
  if (stops.length) throw new Refusal(409, 'RIDE_SHARE_STOPS_NOT_YET_DEFINED');
  if (wishes.women_only || wishes.pet_friendly || wishes.assisted)
    throw new Refusal(409, 'RIDE_SHARE_COMBINATION_NOT_YET_DEFINED');
}

/** Women ride in the smaller cars, and nobody helps people onto a bakkie. */
function checkTier(code: TierCode, { passenger_count, women_only, assisted }: Wishes) {
  // Seven people pass the schema but are refused in an XL, which takes six.
  if (passenger_count > tiers[code].max_passengers) throw new Refusal(409, 'RIDE_TIER_CAPACITY_CHANGED');
  if ((women_only && code !== 'ECONOMY' && code !== 'COMFORT') || (assisted && code === 'BAKKIE'))
    throw new Refusal(409, 'VEHICLE_TIER_NOT_SUPPORTED');
}

export const mayChooseWomen = (rider: Rider) => rider.gender === 'FEMALE' && rider.identityApproved;

function readComfort(json: Record<string, unknown>) {
  const audio_preference = read(audio, json.audio_preference, 'INVALID_RIDE_AUDIO_PREFERENCE');
  // Text of nothing but spaces is trimmed to nothing and becomes null, so it counts as no request
  // in the check below.
  const music_request = read(notes(120), json.music_request, 'INVALID_MUSIC_REQUEST') || null;
  const luggage_assistance = read(
    optional(boolean(), false),
    json.luggage_assistance,
    'LUGGAGE_ASSISTANCE_BOOLEAN_REQUIRED',
  );
  const assistance_notes = read(notes(180), json.assistance_notes, 'INVALID_ASSISTANCE_NOTES') || null;
  // The rule goes one way: the preference MUSIC_REQUEST without any text is accepted. Luggage
  // assistance without notes is too.
  if (music_request && audio_preference !== 'MUSIC_REQUEST')
    throw new Refusal(400, 'MUSIC_REQUEST_REQUIRES_MUSIC_REQUEST_PREFERENCE');
  if (assistance_notes && !luggage_assistance)
    throw new Refusal(400, 'ASSISTANCE_NOTES_REQUIRE_LUGGAGE_ASSISTANCE');
  return { audio_preference, music_request, luggage_assistance, assistance_notes };
}
