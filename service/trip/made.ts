import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import type { Place } from '../map/ground.ts';
import { type Job, jobs, users } from '../world.ts';
import { makeJob } from './booking.ts';
import { fixOf } from './duty.ts';
import { putPhone, setSpeed } from './phones.ts';
import { makePlainQuote } from './quotes.ts';

type Wanted = Pick<Job, 'rider_user_id' | 'driver_user_id' | 'job_status'> & {
  pickup: Place & { address: string };
  destination: Place & { address: string };
  speed: number;
};

/** A ride that is under way already, for trying what shows it. */
export function makeTrip({ pickup, destination, speed, ...people }: Wanted): Job {
  const nobody = { id: people.rider_user_id, gender: null, identityApproved: false, area: null };
  const quote = makePlainQuote(users.get(people.rider_user_id) ?? nobody, pickup, destination);
  const job: Job = { ...makeJob(quote, 'STANDARD'), ...people, driver_assigned_at: timestamp() };
  jobs.set(job.id, job);
  const driver = users.get(people.driver_user_id ?? '');
  const onTheWay = job.job_status === 'DRIVER_ASSIGNED' || job.job_status === 'DRIVER_EN_ROUTE';
  if (driver)
    putPhone(driver, onTheWay ? { lat: pickup.lat + 0.013, lng: pickup.lng - 0.016 } : pickup, speed);
  return job;
}

export function setTripSpeed(id: string, speed: number) {
  const driver = users.get(jobs.get(id)?.driver_user_id ?? '');
  if (!driver) throw new Refusal(404, 'JOB_NOT_FOUND');
  setSpeed(driver, speed, fixOf(driver));
}
