import { type Queue, quoteCanBook } from '../../core/records/trip';
import { familyHistoryConsent } from '../family/familyBooking';
import { PAYSTACK_TRIP_CONSENT_VERSION } from '../payments/ridePayment';
import type { RiderEstimate } from '../payments/riderEstimate';
import type { Plan, RideSharePlan } from './plan';
import { wholeRoute } from './planRoute';
import { type Offer, pickupAt, quoteMatches, tierOf } from './rideQuote';

/** What books a ride: the quote with all that it was made for, and how it is paid. */
export type RideRequestBody = {
  quote_id: string;
  payment_method: 'CASH' | 'CARD';
  queue_mode: Queue;
  scheduled_pickup_at?: string;
  payment_card_id?: string;
  /** New for each request: the same key never charges twice. */
  payment_request_key?: string;
  payment_accepted?: true;
  payment_terms_version?: string;
  family_id?: string;
  family_consent_version?: string;
  family_sharing_confirmed?: true;
};

const staleQuote = 'Check a current estimate before requesting your ride.';

/** The quote and the pickup's instant of a plan that may be requested; fails with what the rider has to do first. */
export function checkRequest(plan: Plan, offer: Offer, now: number) {
  const { quote, passengers, family } = plan;
  if (!plan.passengersConfirmed) {
    throw new Error('Choose the passenger count, including you, before confirming the order.');
  }
  const tier = tierOf(offer, plan.tierCode);
  if (!tier || passengers < 1 || passengers > tier.max_passengers) {
    throw new Error('Choose a valid passenger count for this vehicle, or change vehicle.');
  }
  if (family.id && family.payment === 'FAMILY_WALLET') {
    throw new Error(
      'Family wallet bookings are not available yet. Your route is kept; choose cash explicitly to request a cash ride.',
    );
  }
  if (!family.ready || (family.id && !family.consent)) {
    throw new Error('Review your Family profile choice and sharing consent before requesting.');
  }
  const current = offer.tiersCurrent && quoteMatches(plan, offer);
  if (!quote || !current || !quoteCanBook(quote, plan.queue, plan.scheduled, now))
    throw new Error(staleQuote);
  return { quote, pickupAt: pickupAt(plan, offer.policy, now) };
}

/** The account check takes a moment, in which the rider may have chosen another family, or none. */
export function checkFamilyAgain(pressed: Plan, { family }: Plan): void {
  const { id, payment } = pressed.family;
  if (family.id !== id || family.payment !== payment || (id && !(family.consent && family.ready))) {
    throw new Error('Review the current Family sharing choice before requesting.');
  }
}

/** The pickup's instant, if the ride can still be requested after the account check. */
export function checkAgain(pressed: Plan, offer: Offer, now: number): string | null {
  if (!quoteCanBook(pressed.quote, pressed.queue, pressed.scheduled, now)) {
    throw new Error('Your estimate expired during the account check. Refresh it and confirm the new total.');
  }
  return pickupAt(pressed, offer.policy, now);
}

export function sharePlan(plan: Plan): RideSharePlan {
  const route = wholeRoute(plan);
  const { scheduled, women, petFriendly, assisted, family, queue } = plan;
  const alone = scheduled || women || petFriendly || assisted || family.id || queue !== 'STANDARD';
  if (!route || route.stops.length || alone) {
    throw new Error('Refresh the Ride Share options before requesting.');
  }
  return {
    ...route,
    choice: plan.conversation,
    passengers: plan.passengers,
    tierCode: plan.tierCode,
    rideShare: true,
  };
}

export function requestBody(
  plan: Plan,
  quote: RiderEstimate,
  scheduledPickup: string | null,
  newKey: () => string,
): RideRequestBody {
  const { payment, family } = plan;
  const body = {
    quote_id: quote.id,
    payment_method: 'CASH' as const,
    queue_mode: plan.queue,
    ...(scheduledPickup && { scheduled_pickup_at: scheduledPickup }),
  };
  if (family.id) {
    return {
      ...body,
      family_id: family.id,
      family_consent_version: familyHistoryConsent,
      family_sharing_confirmed: true,
    };
  }
  if (payment.method !== 'CARD') return body;
  if (!cardReady(plan)) {
    throw new Error('Choose a current saved card and accept the one-time card charge before requesting.');
  }
  return {
    ...body,
    payment_method: 'CARD',
    payment_card_id: payment.cardId ?? undefined,
    payment_request_key: newKey(),
    payment_accepted: true,
    payment_terms_version: PAYSTACK_TRIP_CONSENT_VERSION,
  };
}

export const cardReady = ({ payment, cardOffered }: Plan) =>
  Boolean(cardOffered && payment.cardId && payment.accepted);
