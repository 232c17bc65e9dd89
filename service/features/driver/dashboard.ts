import { now } from '../../core/clock.ts';
import { issueCode, referralsOf } from '../../money/driverReferrals.ts';
import { askedDays, type Days, earningsOf, endedTrips, within } from '../../money/earnings.ts';
import { issueVoucher, offersFor } from '../../money/partnerOffers.ts';
import { forDrivers } from '../../sessions.ts';
import { compliments } from '../../trip/driverRatings.ts';
import { scheduledRides } from '../../trip/driverSchedule.ts';
import { dutyRecord } from '../../trip/duty.ts';
import { drivenTogether, endOf, shownTo } from '../../trip/rides.ts';
import { onlineSeconds } from '../../trip/shifts.ts';
import type { Job, User } from '../../world.ts';

// The pages to which the figures of a driver's home lead.
export const routes = [
  forDrivers('GET', '/v1/driver/experience/scheduled', ({ user }) => scheduledRides(user)),

  forDrivers('GET', '/v1/driver/experience/compliments', ({ user, query }) =>
    compliments(user, query.get('period') === 'recent', now()),
  ),

  forDrivers('GET', '/v1/driver/experience/activity', ({ user, query }) => {
    const days = askedDays(query);
    const trips = tripsOn(user, days);
    const { totals } = earningsOf(user, days);
    return {
      completed_trips: trips.filter(isCompleted).length,
      earned_cents: totals.net_trip_earnings_cents + totals.verified_tips_cents,
      drive_seconds: drivenTogether(trips),
      trips: trips.map((job) => shownTo(user, job)),
    };
  }),
  forDrivers('GET', '/v1/driver/experience/time-driven', ({ user, query }) => {
    const days = askedDays(query);
    const trips = tripsOn(user, days);
    const { session } = dutyRecord(user);
    const running = session && !session.ended_at ? session.started_at : null;
    return {
      drive_seconds: drivenTogether(trips),
      online_seconds: onlineSeconds(
        user,
        { from: start(days.from), to: start(days.to) + dayMs },
        running,
        now(),
      ),
      completed_trips: trips.filter(isCompleted).length,
      daily: eachDay(days).map((day) => {
        const those = tripsOn(user, { from: day, to: day });
        return {
          day,
          completed_trips: those.filter(isCompleted).length,
          complete: true,
          drive_seconds: drivenTogether(those),
        };
      }),
    };
  }),

  forDrivers('GET', '/v1/driver/experience/offers', ({ user }) => offersFor(user)),
  forDrivers('POST', '/v1/driver/experience/offers/:id/voucher', ({ user, params }) => ({
    voucher: issueVoucher(user, params.id),
  })),

  forDrivers('GET', '/v1/driver/experience/referrals', ({ user }) => referralsOf(user)),
  forDrivers('POST', '/v1/driver/experience/referrals/code', ({ user, json }) =>
    issueCode(user, json.campaign_id),
  ),
];

const dayMs = 86_400_000;
/** When a South African day begins. */
const start = (day: string) => Date.parse(day) - 2 * 3_600_000;

/** The latest first. */
function eachDay({ from, to }: Days): string[] {
  const count = (Date.parse(to) - Date.parse(from)) / dayMs + 1;
  return Array.from({ length: count }, (_, back) =>
    new Date(Date.parse(to) - back * dayMs).toISOString().slice(0, 10),
  );
}

const isCompleted = (job: Job) => job.job_status === 'COMPLETED';
const tripsOn = (driver: User, days: Days) => endedTrips(driver).filter((job) => within(days, endOf(job)));
