/*
 * Sums up ratings, coming rides, today's trips and recent settlements for the driver's home. It
 * only reads, deriving each figure anew from the ended trips and the earnings code on every
 * request.
 */
import { askedDays, earningsOf, endedTrips, tripEarnings, within } from '../../money/earnings.ts';
import { forDrivers } from '../../sessions.ts';
import { scheduledRides } from '../../trip/driverSchedule.ts';
import { mean, ratingsOf } from '../../world.ts';

// What a driver's home shows and asks for again and again.
export const routes = [
  forDrivers('GET', '/v1/driver/home-insights', ({ user }) => ({
    rating: { average: mean(ratingsOf(user)), count: ratingsOf(user).length },
    scheduled_rides: { items: scheduledRides(user).upcoming.map(({ id }) => ({ id })), has_more: false },
    activity: {
      completed_trips: endedTrips(user).filter(
        (job) => job.job_status === 'COMPLETED' && within(today(), job.completed_at),
      ).length,
    },
  })),
  forDrivers('GET', '/v1/driver/earnings', ({ user }) => ({
    totals: { driver_earnings_cents: earningsOf(user, today()).totals.total_credited_cents },
  })),
  forDrivers('GET', '/v1/driver/wallet', ({ user }) => ({
    recent_settlements: endedTrips(user)
      .slice(0, 500)
      .flatMap((job) => {
        // Trips without a credited amount drop out after the cut to 500, so the list can be
        // shorter than that.
        const { total_credited_cents: cents } = tripEarnings(job);
        return cents === null
          ? []
          : [{ job_id: job.id, settlement_status: 'DIRECT_POSTED', driver_earnings_cents: cents }];
      }),
  })),
];

/**
 * An empty query makes askedDays fall back to its default. Standing below the routes is fine, as
 * only handlers call it.
 */
const today = () => askedDays(new URLSearchParams());
