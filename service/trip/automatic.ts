import { Refusal } from '../core/refusal.ts';
import { push } from '../pushes.ts';
import { type Job, jobs, type User, users } from '../world.ts';
import { leadsThere } from './destination.ts';
import { accept, offersOf } from './dispatch.ts';
import { wishesOf } from './driverWishes.ts';
import { isPresent, passDuty } from './duty.ts';
import { suits } from './vehicles.ts';

const drivers = () => [...users.values()].filter(({ role }) => role === 'DRIVER');

export const passDuties = (): boolean => drivers().map(passDuty).includes(true);

/** Takes rides for the drivers who want that, as long as they have their phone with them. */
export const passAutomatic = (): boolean =>
  drivers()
    .filter((driver) => wishesOf(driver).auto_accept_enabled && isPresent(driver))
    .map(takeNext)
    .includes(true);

function takeNext(driver: User): boolean {
  const offer = offersOf(driver).find(({ job }) => isWanted(driver, jobs.get(job)));
  if (!offer) return false;
  try {
    tell(driver, accept(driver, offer.id));
  } catch (error) {
    // The rider's card was declined; somebody else may have it later.
    if (!(error instanceof Refusal)) throw error;
  }
  return true;
}

/** The driver may have changed the wishes since the ride was offered. */
const isWanted = (driver: User, job: Job | undefined) =>
  job?.service_code === 'RIDE' &&
  suits(driver, job) &&
  leadsThere(driver, { lat: job.pickup_lat, lng: job.pickup_lng }, job);

/** Whoever has the phone in a pocket hears of it, too. */
function tell(driver: User, job: Job) {
  push(driver, 'Trip accepted automatically', 'Your pickup details are ready.', {
    event_id: job.id,
    job_id: job.id,
  });
}
