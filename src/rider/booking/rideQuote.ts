import * as v from 'valibot';
import { quoteCanBook } from '../../core/records/trip';
import {
  quoteMatchesTier,
  type RideTier,
  type RideTierCode,
  tierPassengersAllowed,
} from '../../trip/rideCatalogue';
import { type SchedulePolicy, scheduleAt } from '../../trip/schedule';
import { PAYSTACK_TRIP_CONSENT_VERSION } from '../payments/ridePayment';
import type { Plan } from './plan';
import { wholeRoute } from './planRoute';
import { womenCategory, womenRides } from './rideChoice';

/** What the service offers, as far as it is known now. */
export type Offer = {
  /** The categories as they were last read. */
  tiers: readonly RideTier[];
  /** The last reading of them succeeded; without it nothing is priced or booked. */
  tiersCurrent: boolean;
  womenRides: boolean;
  policy: SchedulePolicy | null;
};

export const noSeats = 'Choose an available ride with enough seats for everyone.';
export const familyShare =
  'Family Ride Share payment is not defined yet. Clear the Family choice before selecting Ride Share.';
export const womenUnavailable =
  'Women rides are unavailable until your Female declaration and Security Check identity approval are confirmed.';

export const tierOf = ({ tiers }: Pick<Offer, 'tiers'>, code: RideTierCode) =>
  tiers.find((tier) => tier.code === code);

/** The instant of a scheduled pickup, null for a ride now; fails with what is wrong with the time. */
export function pickupAt(
  { scheduled, date, time }: Pick<Plan, 'scheduled' | 'date' | 'time'>,
  policy: SchedulePolicy | null,
  now: number,
): string | null {
  if (!scheduled) return null;
  if (!policy) throw new Error('Refresh the scheduling rules before continuing.');
  return scheduleAt(date, time, policy, now);
}

/** What asks for the price of the plan in one category; fails with what has to change first. */
export function quoteQuestion(plan: Plan, code: RideTierCode, offer: Offer, now: number) {
  const { passengers, women, assisted, petFriendly, rideShare } = plan;
  const route = wholeRoute(plan);
  if (!route) throw new Error('Choose your pickup, destination and each stop.');
  const tier = tierOf(offer, code);
  if (!offer.tiersCurrent || !tierPassengersAllowed(tier, passengers)) throw new Error(noSeats);
  if (women) checkWomen(women, code, passengers, offer);
  if (rideShare) checkShare(plan);
  pickupAt(plan, offer.policy, now);

  const { pickup, destination, stops } = route;
  const body = {
    service_code: 'RIDE',
    vehicle_tier_code: code,
    pickup_lat: pickup.lat,
    pickup_lng: pickup.lng,
    pickup_address: pickup.address,
    dropoff_lat: destination.lat,
    dropoff_lng: destination.lng,
    dropoff_address: destination.address,
    passenger_count: passengers,
    bags_count: 0,
    stops: stops.map(({ lat, lng, address }) => ({ lat, lng, address })),
    conversation_preference: plan.conversation,
    audio_preference: plan.audio,
    music_request: plan.audio === 'MUSIC_REQUEST' ? plan.musicRequest.trim() : null,
    luggage_assistance: plan.luggageAssistance,
    assistance_notes: plan.luggageAssistance ? plan.assistanceNotes.trim() : null,
    women_only: women !== null,
    assisted,
    pet_friendly: petFriendly,
    ride_share: rideShare,
  };
  return { tier, body };
}

function checkWomen(women: keyof typeof womenRides, code: RideTierCode, passengers: number, offer: Offer) {
  const { label, tier, seats } = womenRides[women];
  if (!offer.womenRides) throw new Error(womenUnavailable);
  if (code !== tier) throw new Error(womenCategory(women));
  if (passengers > seats) {
    throw new Error(
      `${label} allows up to ${seats} passengers. Change the passenger count yourself before selecting it.`,
    );
  }
}

function checkShare({ scheduled, stops, women, petFriendly, assisted, family }: Plan) {
  if (scheduled) {
    throw new Error('Scheduled Ride Share is not available yet. Choose Leave now or turn off Ride Share.');
  }
  if (stops.length) {
    throw new Error('Ride Share does not support extra stops yet. Remove the stops or turn off Ride Share.');
  }
  if (women || petFriendly || assisted) {
    throw new Error(
      'Ride Share cannot be combined with Women, Pet Friendly or Assisted yet. Your filters were not changed.',
    );
  }
  if (family.id) {
    throw new Error(familyShare);
  }
}

const cardTerms = v.looseObject({
  payment_methods_available_for_booking: v.pipe(
    v.array(v.unknown()),
    v.check((methods) => methods.includes('CARD')),
  ),
  card_status: v.literal('PAYSTACK_LIVE_SAVED_CARD_AVAILABLE'),
  card_payment: v.looseObject({
    provider: v.literal('PAYSTACK'),
    environment: v.literal('live'),
    charge_timing: v.literal('ON_DRIVER_ACCEPT'),
    live_enabled: v.literal(true),
    terms_version: v.literal(PAYSTACK_TRIP_CONSENT_VERSION),
  }),
});

/** Whether a saved card may pay for what the answer quotes, under the terms that this app shows. */
export const offersCard = (answer: unknown, { rideShare }: Plan) => !rideShare && v.is(cardTerms, answer);

/** The quote is for the ride as it is chosen now. */
export const quoteMatches = ({ quote, ...plan }: Plan, offer: Offer) =>
  quote !== null &&
  quoteMatchesTier(quote, tierOf(offer, plan.tierCode), plan.passengers) &&
  quote.ride_share === plan.rideShare &&
  quote.assisted === plan.assisted &&
  (quote.women_only ?? plan.women !== null) === (plan.women !== null) &&
  quote.pet_friendly === plan.petFriendly;

export const quoteExpired = ({ quote }: Plan, now: number) =>
  quote !== null && now >= Date.parse(quote.expires_at);

/** The quote can be shown as the ride's price; `now` is the server's time. */
export const quoteUsable = (plan: Plan, offer: Offer, now: number) =>
  offer.tiersCurrent &&
  quoteMatches(plan, offer) &&
  !quoteExpired(plan, now) &&
  !scheduleProblem(plan, offer, now);

/** The ride can be requested at that price. */
export const quoteBookable = (plan: Plan, offer: Offer, now: number) =>
  quoteUsable(plan, offer, now) && quoteCanBook(plan.quote, plan.queue, plan.scheduled, now);

/** What is wrong with a scheduled pickup by now. */
export function scheduleProblem(plan: Plan, { policy }: Offer, now: number): string {
  try {
    pickupAt(plan, policy, now);
    return '';
  } catch (error) {
    return (error as Error).message;
  }
}
