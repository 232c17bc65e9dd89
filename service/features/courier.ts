import { forRiders, forUsers } from '../sessions.ts';

// Parcels are not carried yet; the apps ask all the same.
export const routes = [
  forUsers('GET', '/v1/courier/test-access', () => ({
    courier_bookings_enabled: false,
    courier_completion_enabled: false,
    courier_payments_enabled: false,
  })),
  forRiders('GET', '/v1/courier/booker-balance', () => ({
    booking_blocked: false,
    outstanding_cents: 0,
    dues: [],
  })),
];
