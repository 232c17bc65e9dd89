import { useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { isActive, type Job } from '../core/trip';
import { useClockValue } from '../core/useClock';

/**
 * The ride that this person is on as last heard, whichever page is open: help stays in reach when the ride's own page
 * can't be shown.
 */
export const runningRide = createShared<string | null>(null);

/** The ride whose two people, who don't know each other, stood at the pickup when last heard of, and when it ended. */
const meeting = createShared<{ id: string; endedAt: number | null } | null>(null);
runningRide.subscribe((running) => {
  const met = meeting.get();
  if (met) meeting.set({ ...met, endedAt: running === met.id ? null : (met.endedAt ?? Date.now()) });
});

/** After a ride that ended at its pickup, help is as near as on a ride for so long. */
const aftermath = 15 * 60_000;

/** Where the running ride stands. */
export function hearOfRide({ id, job_status }: Pick<Job, 'id' | 'job_status'>) {
  if (['DRIVER_ARRIVED', 'WAITING_FOR_VERIFICATION'].includes(job_status)) meeting.set({ id, endedAt: null });
  // Searched for again, the ride has lost a driver who may still be there.
  else if (['DRIVER_EN_ROUTE', 'IN_PROGRESS'].includes(job_status) && meeting.get()?.id === id)
    meeting.set(null);
}

/** The ride during which help, and what is known of the car, stay in reach. */
export function useRideInReach(): string | null {
  const running = useSyncExternalStore(runningRide.subscribe, runningRide.get);
  const met = useSyncExternalStore(meeting.subscribe, meeting.get);
  const near = useClockValue((now) => Boolean(met?.endedAt && now - met.endedAt < aftermath));
  return running ?? (met && near ? met.id : null);
}

/** Nothing of it is for whoever signs in next. */
export function forgetRide() {
  runningRide.set(null);
  meeting.set(null);
}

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
