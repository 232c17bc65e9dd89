/*
 * Answers a driver's questions about earnings and payouts from the money code, changing nothing
 * itself.
 */
import { Refusal } from '../../core/refusal.ts';
import { askedDays, earningsOf, tripEarnings } from '../../money/earnings.ts';
import { payoutRecord, payoutsOf } from '../../money/payouts.ts';
import { forDrivers } from '../../sessions.ts';
import { ownRide } from '../../trip/rides.ts';

// What a driver earned, by days and by trip.
export const routes = [
  forDrivers('GET', '/v1/driver/next/earnings', ({ user, query }) => earningsOf(user, askedDays(query))),
  forDrivers('GET', '/v1/driver/next/trips/:id/earnings', (call) => tripEarnings(ownRide(call))),
  forDrivers('GET', '/v1/driver/next/payouts', ({ user }) => payoutRecord(user)),
  forDrivers('GET', '/v1/driver/next/payouts/:id', ({ user, params }) => {
    // Searches only this driver's own payouts, so the id of somebody else's gets the same 404 as
    // an unknown one.
    const payout = payoutsOf(user).find(({ id }) => id === params.id);
    if (!payout) throw new Refusal(404, 'NOT_FOUND');
    return { payout, settlement_ids: payout.settlement_ids };
  }),
];
