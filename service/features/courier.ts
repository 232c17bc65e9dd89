import { literal, number, object } from 'valibot';
import { read } from '../core/read.ts';
import { once } from '../core/repeats.ts';
import { bookParcel } from '../courier/booking.ts';
import { breakdownOf, confirmRefund } from '../courier/breakdown.ts';
import { cashStatus } from '../courier/cash.ts';
import { duesOf } from '../courier/deliveries.ts';
import { jobDetails } from '../courier/details.ts';
import { revealPin } from '../courier/handover.ts';
import { bookingPreview, fixPrice, previewParcel } from '../courier/quotes.ts';
import { forRiders, forUsers } from '../sessions.ts';
import { ownRide } from '../trip/rides.ts';

const RefundReceived = object({
  expected_amount_cents: number(),
  cash_received: literal(true),
  confirmation_version: literal('VURO_COURIER_BREAKDOWN_REFUND_RECEIVED_V1'),
});

// Parcels as their bookers see them, and what both sides read.
export const routes = [
  forUsers('GET', '/v1/courier/test-access', () => ({
    courier_bookings_enabled: true,
    courier_completion_enabled: true,
    courier_payments_enabled: true,
    unpaid_delivery_closure_enabled: true,
    unpaid_closure_enabled: true,
    late_delivery_cash_collection_enabled: true,
    late_cash_collection_enabled: true,
    breakdown_actions_enabled: true,
  })),

  forRiders('POST', '/v1/courier/previews', ({ user, json }) => ({ preview: previewParcel(user, json) })),
  forRiders('POST', '/v1/courier/fixed-quotes', ({ user, json }) => ({ quote: fixPrice(user, json) })),
  forRiders('GET', '/v1/courier/fixed-quotes/:id/booking-preview', ({ user, params }) =>
    bookingPreview(user, params.id),
  ),
  forRiders('POST', '/v1/courier/bookings', ({ user, json }) => ({ job: bookParcel(user, json) })),
  forRiders('GET', '/v1/courier/booker-balance', ({ user }) => {
    const dues = duesOf(user);
    const outstanding_cents = dues.reduce((sum, { amount_cents }) => sum + amount_cents, 0);
    return { booking_blocked: dues.length > 0, outstanding_cents, dues };
  }),

  forUsers('GET', '/v1/courier/jobs/:id/details', (call) => jobDetails(ownRide(call))),
  forUsers('GET', '/v1/courier/jobs/:id/cash-status', (call) => cashStatus(ownRide(call))),
  forUsers('GET', '/v1/courier/jobs/:id/breakdown', (call) => breakdownOf(ownRide(call))),

  // Only the booker learns the PINs, and passes them on.
  forRiders('POST', '/v1/courier/jobs/:id/delivery-pin', (call) => {
    const { pin, expires_at } = revealPin(ownRide(call), 'delivery');
    return { job_id: call.params.id, delivery_pin: pin, expires_at };
  }),
  forRiders('GET', '/v1/courier/jobs/:id/return', (call) => {
    const { pin, expires_at } = revealPin(ownRide(call), 'return');
    return { job_id: call.params.id, return_pin: pin, expires_at };
  }),
  forRiders('GET', '/v1/courier/jobs/:id/breakdown/return-pin', (call) => {
    const { pin, expires_at } = revealPin(ownRide(call), 'breakdown');
    return { job_id: call.params.id, return_pin: pin, expires_at };
  }),
  forRiders('POST', '/v1/courier/jobs/:id/confirm-breakdown-refund', (call) => {
    const job = ownRide(call);
    once(call.user, `${job.id} refund received`, call.json, () =>
      confirmRefund(job, read(RefundReceived, call.json).expected_amount_cents),
    );
    return breakdownOf(job);
  }),
];
