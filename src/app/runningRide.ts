import { useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';
import { endedLately, hasDriver, isActive, isAtPickup, type Job } from '../core/records/trip';
import { serviceNow } from '../core/serviceTime';
import { useClockValue } from '../core/useClock';

/** What is known of the ride that somebody is on. Each line holds until those who told it say otherwise. */
type KnownRide = {
  /** Their user id, also once the service has signed them out, until somebody else signs in. */
  whose: string | undefined;
  /** The one that runs, as the lists of trips tell: null for none. Until they do, as the phone has kept it. */
  running: string | null | undefined;
  /**
   * The one whose page is open while it runs, or while people read there what came of it. That page hears later than the
   * lists that its ride is over, or sooner that it runs.
   */
  open: string | null;
  /** The one whose two people, who don't know each other, stood at the pickup when last heard of, and when it ended. */
  met: { id: string; endedAt: number | null } | null;
};
const unheard: KnownRide = { whose: undefined, running: undefined, open: null, met: null };
export const knownRide = createShared(unheard);

/** Nothing of it is for whoever comes next. */
export const forgetRide = (next?: string) => knownRide.set({ ...unheard, whose: next });
export const learn = (news: Partial<KnownRide>) => knownRide.set({ ...knownRide.get(), ...news });

/** After a ride that ended at its pickup, help is as near as on a ride for so long. */
const aftermath = 15 * 60_000;

/** The ride during which help, and what is known of the car, stay in reach, whichever page is open. */
export function rideInReach(now = serviceNow()): string | null {
  const { running, open, met } = knownRide.get();
  const near = met?.endedAt && now - met.endedAt < aftermath;
  return running ?? open ?? (near ? met.id : null);
}
export function useRideInReach(): string | null {
  useSyncExternalStore(knownRide.subscribe, () => rideInReach());
  return useClockValue(rideInReach);
}

const parted = (met: KnownRide['met']) => met && { ...met, endedAt: met.endedAt ?? serviceNow() };

export function hearFromLists(running: string | null) {
  const { running: last, met } = knownRide.get();
  if (running !== last) learn({ running, met: running === met?.id ? met : parted(met) });
}

/**
 * Where the ride stands whose page is open, and whether people read there what they owe each other; gives what to do
 * when that closes.
 */
export function hearFromPage({ id, job_status }: Pick<Job, 'id' | 'job_status'>, settles = false) {
  const job = { job_status };
  const { open, met } = knownRide.get();
  if (hasDriver(job) || settles) learn({ open: id });
  // Another trip's page may lie beside it, or close later.
  else if (open === id) learn({ open: null });
  if (isAtPickup(job)) learn({ met: { id, endedAt: null } });
  // Searched for again, the ride has lost a driver who may still be there.
  else if (met?.id === id) learn({ met: hasDriver(job) ? null : parted(met) });
  // One whose payment failed may be searched for again.
  if (isActive(job)) ended.delete(id);
  else ended.add(id);
  return () => {
    if (knownRide.get().open === id) learn({ open: null });
  };
}

/** The rides whose pages have told that they are over. */
const ended = new Set<string>();
export const isEndSeen = (id: string) => ended.has(id);

/**
 * The service has signed somebody out, and their pages close. On the way, they still are; and who was reading what the
 * ride came to hasn't seen all of it.
 */
export function loseSession() {
  const { running, open } = knownRide.get();
  learn({ running: open ? (running ?? open) : running, open: null });
  ended.clear();
}

/** Its driver says that the ride is over; its rider may still sit in the car. */
export const isJustOver = (job: Job) =>
  job.service_code !== 'SEND' && Boolean(job.started_at) && !isActive(job) && endedLately(job, aftermath);
