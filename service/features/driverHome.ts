/*
 * Sums up a driver's finished trips for the home screen: the rating, today's completed trips and
 * earnings, and the latest settlements. All the trip figures start from `endedBy`, and those for
 * today pass through `endedToday` as well. Nothing is stored, so each call counts afresh.
 */
import { now } from '../core/clock.ts';
import { forDrivers } from '../sessions.ts';
import { endOf } from '../trip/rides.ts';
import { type Job, jobs, mean, ratingsOf, type User } from '../world.ts';

// What a driver's home shows and asks for again and again.
export const routes = [
  forDrivers('GET', '/v1/driver/home-insights', ({ user }) => ({
    rating: { average: mean(ratingsOf(user)), count: ratingsOf(user).length },
    scheduled_rides: { items: [], has_more: false },
    activity: { completed_trips: endedToday(user).filter((job) => job.job_status === 'COMPLETED').length },
  })),
  forDrivers('GET', '/v1/driver/earnings', ({ user }) => ({
    totals: { driver_earnings_cents: endedToday(user).reduce((sum, job) => sum + earned(job), 0) },
  })),
  forDrivers('GET', '/v1/driver/wallet', ({ user }) => ({
    recent_settlements: endedBy(user)
      .filter((job) => job.final_driver_earnings_cents !== null)
      .slice(0, 50)
      .map((job) => ({
        job_id: job.id,
        settlement_status: 'DIRECT_POSTED',
        driver_earnings_cents: job.final_driver_earnings_cents,
      })),
  })),
];

/**
 * A trip without final earnings adds nothing to the sum.
 */
const earned = (job: Job) => job.final_driver_earnings_cents ?? 0;

/** Newest first. */
function endedBy(driver: User): Job[] {
  // Trips still under way have no end and drop out, so the sort compares only real end times. The
  // later end is put first by comparing `other` with `one`.
  return [...jobs.values()]
    .filter((job) => job.driver_user_id === driver.id && endOf(job))
    .toSorted((one, other) => String(endOf(other)).localeCompare(String(endOf(one))));
}

/** South African days begin two hours before those of the world's time. */
function endedToday(driver: User): Job[] {
  // Adds two hours and counts whole days. A trip that ended at 22:30 UTC falls at 00:30 and so
  // belongs to the next day, while one at 21:59 still belongs to the old.
  const day = (at: number) => Math.floor((at + 2 * 3_600_000) / 86_400_000);
  return endedBy(driver).filter((job) => day(Date.parse(String(endOf(job)))) === day(now()));
}
