import { createShared } from '../core/bus';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { isActive, type Job } from '../core/trip';

/**
 * The ride that this person is on as last heard, whichever page is open: help stays in reach when the ride's own page
 * can't be shown.
 */
export const runningRide = createShared<string | null>(null);

/** From the moment that a driver is on the way. */
export const ridesNow = (job: Pick<Job, 'job_status' | 'service_code'>) =>
  isActive(job) && job.job_status !== 'SEARCHING' && job.service_code !== 'SEND';

const key = (userId: string) => `vuro.rider.running.${userId}`;

/** A rider's is also kept on the phone: an app that starts anew without a connection still knows that a ride runs. */
export async function keepRunningRide(userId: string, id: string | null) {
  runningRide.set(id);
  await writeLocalValue(key(userId), id);
}

export const recallRunningRide = (userId: string): Promise<string | null> => readLocalValue(key(userId));
