/*
 * Shows how the card payment of a ride stands, from the charge through a final adjustment to a
 * refund. The handlers get the job from ownRide first, act on it where the route asks for that,
 * and build the answer last, so that it shows the state after the action.
 */
import { agreeAgain, cardRideOf, payAdjustment, refundOf, settlementOf } from '../money/cardRide.ts';
import { forRiders, forUsers } from '../sessions.ts';
import { search } from '../trip/dispatch.ts';
import { ownRide } from '../trip/rides.ts';
import type { Job } from '../world.ts';

const live = { environment: 'live', live_enabled: true };

// The local card provider answers at once, so a check finds what is known already.
export const routes = [
  forUsers('GET', '/v1/paystack/live/trips/:id', (call) => trip(ownRide(call))),
  forUsers('POST', '/v1/paystack/live/trips/:id/check', (call) => trip(ownRide(call))),
  forRiders('POST', '/v1/paystack/live/trips/:id/retry', (call) => {
    const job = ownRide(call);
    // A new search starts only if agreeAgain says so; otherwise the request just returns the
    // present state.
    if (agreeAgain(job, call.json)) search(job);
    return trip(job);
  }),

  forRiders('GET', '/v1/paystack/live/trips/:id/final', (call) => final(ownRide(call))),
  forRiders('POST', '/v1/paystack/live/trips/:id/final-adjustment', (call) => {
    const job = ownRide(call);
    payAdjustment(job, call.json);
    return final(job);
  }),
  forRiders('POST', '/v1/paystack/live/trips/:id/final-adjustment/check', (call) => final(ownRide(call))),

  forRiders('GET', '/v1/paystack/live/trips/:id/refund', (call) => refund(ownRide(call))),
  forRiders('POST', '/v1/paystack/live/trips/:id/refund/check', (call) => refund(ownRide(call))),
];

function trip(job: Job) {
  // fare may be missing; payment_confirmed is then false, and operation is as empty as fare
  // itself.
  const { card, status, fare } = cardRideOf(job);
  return {
    ...live,
    payment_confirmed: fare?.state === 'PAID',
    booking: { status, card_id: card },
    operation: fare && {
      id: fare.id,
      state: fare.state,
      amount_cents: fare.amount_cents,
      requires_review: false,
    },
  };
}

function final(job: Job) {
  const { adjustment } = cardRideOf(job);
  return {
    ...live,
    verification_pending: false,
    settlement: settlementOf(job),
    adjustment_operation: adjustment && { id: adjustment.id, state: adjustment.state },
  };
}

const refund = (job: Job) => ({ ...live, verification_pending: false, refund: refundOf(job) });
