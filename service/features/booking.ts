/*
 * Takes riders from the choice of a vehicle to a booked trip, by way of eligibility, estimate and
 * quote, and lets them move a booking to another time. The handlers hold little logic of their
 * own: they check or shape the request and pass it on to the trip and money modules. The answer to
 * a new quote also lists the ways to pay, where CARD appears if payingCardsOf finds a card for the
 * rider.
 */
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { rideTerms } from '../money/cardRide.ts';
import { payingCardsOf } from '../money/cards.ts';
import { forRiders } from '../sessions.ts';
import { book, isRiding } from '../trip/booking.ts';
import { eligibility } from '../trip/eligibility.ts';
import { estimate, makeQuote, quoteOf } from '../trip/quotes.ts';
import { ownRide } from '../trip/rides.ts';
import { reschedule, schedulePolicy, waitingRides } from '../trip/schedule.ts';
import { tierCodes, tiers } from '../trip/tiers.ts';

export const routes = [
  route('GET', '/health/scheduled-rides', () => ({ ...schedulePolicy, server_time: timestamp() })),

  forRiders('GET', '/v1/ride-catalogue', () => ({
    tiers: tierCodes.map((code) => ({ code, ...tiers[code] })),
  })),

  forRiders('GET', '/v1/rider/booking-eligibility', ({ user, query }) => {
    const at = query.get('scheduled_pickup_at');
    // Date.parse gives NaN for text it can't read, which would otherwise reach eligibility as a
    // time. A missing or empty value isn't refused but passed on as undefined.
    if (at && Number.isNaN(Date.parse(at))) throw new Refusal(400, 'INVALID_REQUEST');
    return eligibility(user, at ? Date.parse(at) : undefined);
  }),

  forRiders('GET', '/v1/rider/booking-availability', ({ user }) => ({
    can_plan: !isRiding(user),
    scheduled_waiting_count: waitingRides(user).length,
  })),

  forRiders('POST', '/v1/ride-estimates', ({ user, json }) => estimate(user, json)),

  forRiders('POST', '/v1/quotes', ({ user, json }) => ({
    quote: makeQuote(user, json),
    payment_methods_available_for_booking: payingCardsOf(user).length ? ['CASH', 'CARD'] : ['CASH'],
    card_status: payingCardsOf(user).length
      ? 'PAYSTACK_LIVE_SAVED_CARD_AVAILABLE'
      : 'PAYSTACK_LIVE_SAVED_CARD_REQUIRED',
    card_payment: {
      provider: 'PAYSTACK',
      environment: 'live',
      charge_timing: 'ON_DRIVER_ACCEPT',
      live_enabled: true,
      terms_version: rideTerms,
    },
  })),

  forRiders('GET', '/v1/quotes/:id', ({ user, params }) => {
    // The user is looked up along with the id, and a quote that isn't found for them is answered
    // with 404.
    const quote = quoteOf(user, params.id);
    if (!quote) throw new Refusal(404, 'QUOTE_NOT_FOUND');
    return { quote };
  }),

  forRiders('POST', '/v1/jobs', ({ user, json }) => ({ job: book(user, json) })),
  forRiders('PATCH', '/v1/jobs/:id/schedule', (call) => ({
    job: reschedule(ownRide(call), call.json.scheduled_pickup_at),
  })),
];
