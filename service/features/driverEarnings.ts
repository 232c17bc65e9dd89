import { askedDays, earningsOf, tripEarnings } from '../money/earnings.ts';
import { forDrivers } from '../sessions.ts';
import { ownRide } from '../trip/rides.ts';

// What a driver earned, by days and by trip.
export const routes = [
  forDrivers('GET', '/v1/driver/next/earnings', ({ user, query }) => earningsOf(user, askedDays(query))),
  forDrivers('GET', '/v1/driver/next/trips/:id/earnings', (call) => tripEarnings(ownRide(call))),
];
