import { isActive, type Job, jobs, type User } from '../world.ts';

/** The rides for a chosen time that a driver has, the next one first, and has had, the latest first. */
export function scheduledRides(driver: User) {
  const own = [...jobs.values()]
    .filter((job) => job.driver_user_id === driver.id && job.booking_mode === 'SCHEDULED')
    .sort((one, other) => pickupOf(one) - pickupOf(other));
  return { upcoming: own.filter(isActive), past: own.filter((job) => !isActive(job)).reverse() };
}

const pickupOf = (job: Job) => Date.parse(job.scheduled_pickup_at ?? job.created_at);
