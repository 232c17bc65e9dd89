import { useSyncExternalStore } from 'react';
import { createShared } from '../core/bus';
import { endedLately, hasDriver, isActive, isAtPickup, type Job } from '../core/records/trip';
import { serviceNow } from '../core/serviceTime';
import { useClockValue } from '../core/useClock';

/**
 * What this phone knows of the ride that its rider or driver is on. It hears that from the lists of trips, from the
 * ride's own page and, as the app starts, from what `keptRide.ts` has saved.
 */
type KnownRide = {
  /** Their user id, also once the service has signed them out. */
  whose: string | undefined;
  /** The ride that runs, as the lists of trips tell; null for none. Until they have told, the one that was saved. */
  running: string | null | undefined;
  /**
   * The ride whose page is open, while it runs or while rider or driver reads there what is to be paid. That page may
   * hear sooner than the lists that the ride runs, and later that it is over.
   */
  open: string | null;
  /**
   * The ride whose driver and rider, strangers to each other, stood at the pickup when last heard of; `endedAt` tells
   * when it ended there, as when a rider sends a wrong car away.
   */
  met: { id: string; endedAt: number | null } | null;
  /** The rides whose pages have told that they are over. */
  ended: readonly string[];
};
const unheard: KnownRide = { whose: undefined, running: undefined, open: null, met: null, ended: [] };
export const knownRide = createShared(unheard);

/**
 * So that the next person hears nothing of this one's ride; `next` is their user id, if they have signed in already.
 */
export const forgetRide = (next?: string) => knownRide.set({ ...unheard, whose: next });
export const learn = (news: Partial<KnownRide>) => knownRide.set({ ...knownRide.get(), ...news });

/** The driver of a wrong car may not leave at once: for so long after such an end, help is as near as on a ride. */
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
 * A ride's page tells the status that it has read, and by `settles` whether rider or driver reads there what is to be
 * paid. Returns what to call when the page closes.
 */
export function hearFromPage({ id, job_status }: Pick<Job, 'id' | 'job_status'>, { settles = false } = {}) {
  const job = { job_status };
  const { open, met, ended } = knownRide.get();
  if (hasDriver(job) || settles) learn({ open: id });
  // Another trip's page may lie beside it, or close later.
  else if (open === id) learn({ open: null });
  if (isAtPickup(job)) learn({ met: { id, endedAt: null } });
  // A driver who gave the ride up at the pickup may still be there while the next one is sought.
  else if (met?.id === id) learn({ met: hasDriver(job) ? null : parted(met) });
  // After a declined card, the same ride may be asked for once more.
  const others = ended.filter((one) => one !== id);
  learn({ ended: isActive(job) ? others : [...others, id] });
  return () => {
    if (knownRide.get().open === id) learn({ open: null });
  };
}

/** For a ride whose page tells nothing here, once its rider has left that page for good. */
export const seeEnd = (id: string) => learn({ ended: [...knownRide.get().ended, id] });
export const isEndSeen = (id: string) => knownRide.get().ended.includes(id);

/**
 * The service has signed somebody out, and their pages close. A rider in the car is still on the ride; and somebody who
 * was just reading the receipt finds it again after the next sign-in.
 */
export function loseSession() {
  const { running, open } = knownRide.get();
  learn({ running: open ? (running ?? open) : running, open: null, ended: [] });
}

/** Its driver says that the ride is over; its rider may still sit in the car. */
export const isJustOver = (job: Job) =>
  job.service_code !== 'SEND' && Boolean(job.started_at) && !isActive(job) && endedLately(job, aftermath);
