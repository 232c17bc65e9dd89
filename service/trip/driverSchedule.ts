import { writeToInbox } from '../notices.ts';
import { isActive, type Job, jobs, type User, users } from '../world.ts';
import { afterStep } from './machine.ts';
import { shownTo } from './rides.ts';

/** The rides for a chosen time that a driver has, the next one first, and has had, the latest first. */
export function scheduledRides(driver: User) {
  const own = [...jobs.values()]
    .filter((job) => job.driver_user_id === driver.id && job.booking_mode === 'SCHEDULED')
    .sort((one, other) => pickupOf(one) - pickupOf(other));
  return {
    upcoming: own.filter(isActive),
    past: own
      .filter((job) => !isActive(job))
      .map((job) => shownTo(driver, job))
      .reverse(),
  };
}

afterStep((job, step) => {
  const driver = users.get(job.driver_user_id ?? '');
  if (step !== 'assign' || job.booking_mode !== 'SCHEDULED' || !driver || driver.local) return;
  writeToInbox(driver, {
    kind: 'UPDATES',
    title: 'You have a scheduled ride',
    body: `${job.pickup_address} → ${job.dropoff_address}. Its page shows when the rider wants to leave.`,
    target_kind: 'SCHEDULED_RIDE',
    target_id: job.id,
  });
});

const pickupOf = (job: Job) => Date.parse(job.scheduled_pickup_at ?? job.created_at);
