import { useEffect, useSyncExternalStore } from 'react';
import * as v from 'valibot';
import type { Role } from '../core/buildConfig';
import { createShared } from '../core/bus';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { endedLately, hasDriver, isActive, isAtPickup, type Job } from '../core/records/trip';
import { serviceNow } from '../core/serviceTime';
import { useClockValue } from '../core/useClock';
import { rideInSight } from '../trip/rideInSight';
import { useMenuOpen, useTopLevel } from '../ui/layers/useTopLevel';

/**
 * The ride that this person is on as last heard, whichever page is open: help stays in reach when the ride's own page
 * can't be shown.
 */
export const runningRide = createShared<string | null>(null);

/** Whether any trip of the rider is, also a parcel or one that still looks for its driver. */
export const tripUnderWay = createShared(false);

/** The running ride whose page is open: that one hears later than the lists that its ride is over, or sooner that it runs. */
const openRide = createShared<string | null>(null);

/** The ride whose two people, who don't know each other, stood at the pickup when last heard of, and when it ended. */
const meetingSchema = v.object({ id: v.string(), endedAt: v.nullable(v.number()) });
const meeting = createShared<v.InferOutput<typeof meetingSchema> | null>(null);
const part = () => {
  const met = meeting.get();
  if (met && !met.endedAt) meeting.set({ ...met, endedAt: serviceNow() });
};
runningRide.subscribe((running) => {
  if (running !== meeting.get()?.id) part();
});

/** After a ride that ended at its pickup, help is as near as on a ride for so long. */
const aftermath = 15 * 60_000;

/** Its driver says that the ride is over; its rider may still sit in the car. */
export const isJustOver = (job: Job) =>
  job.service_code !== 'SEND' && Boolean(job.started_at) && !isActive(job) && endedLately(job, aftermath);

/** The rides whose pages have told that they are over. */
const ended = new Set<string>();
export const isEndSeen = (id: string) => ended.has(id);

/** Its people read the page of a running ride, or what it came to. */
export const isRideOpen = () => openRide.get() !== null;

/**
 * Where the ride stands whose page is open, and whether people read there what they owe each other; gives what to do
 * when that closes.
 */
export function hearOfRide(job: Pick<Job, 'id' | 'job_status'>, settles = false) {
  const { id } = job;
  const runs = hasDriver(job);
  // Another trip's page may lie beside it, or close later.
  const close = () => openRide.get() === id && openRide.set(null);
  if (runs || settles) openRide.set(id);
  else close();
  // One whose payment failed may be searched for again.
  if (isActive(job)) ended.delete(id);
  else ended.add(id);
  if (isAtPickup(job)) meeting.set({ id, endedAt: null });
  else if (meeting.get()?.id === id) {
    // Searched for again, the ride has lost a driver who may still be there.
    if (runs) meeting.set(null);
    else part();
  }
  return () => void close();
}

/**
 * The ride during which help, and what is known of the car, stay in reach: one that runs, one whose people still read on
 * its page what came of it, or one that ended at its pickup a moment ago.
 */
export function rideInReach(now = serviceNow()): string | null {
  const met = meeting.get();
  const near = met?.endedAt && now - met.endedAt < aftermath;
  return runningRide.get() ?? openRide.get() ?? (near ? met.id : null);
}
export function useRideInReach(): string | null {
  useSyncExternalStore(runningRide.subscribe, runningRide.get);
  useSyncExternalStore(openRide.subscribe, openRide.get);
  useSyncExternalStore(meeting.subscribe, meeting.get);
  return useClockValue(rideInReach);
}

/** Whether a bar has to show the car of this ride and the way to help, since the page on top doesn't. */
export function useOutOfSight(ride: string | null): ride is string {
  const seen = useSyncExternalStore(rideInSight.subscribe, rideInSight.get);
  const covered = useMenuOpen();
  // Whoever calls for help needs neither, and all the room.
  const helped = useTopLevel() === 'emergency';
  return ride !== null && !helped && (covered || seen !== ride);
}

/** Phones end apps at any moment, also that of somebody who has just sent a wrong car away. */
export function useKeptMeeting(userId: string | undefined) {
  useEffect(() => {
    if (!userId) return undefined;
    const place = `vuro.ride.meeting.${userId}`;
    let current = true;
    const recall = (saved: string | null) => {
      const met = v.safeParse(v.pipe(v.string(), v.parseJson(), meetingSchema), saved);
      if (current && met.success && !meeting.get()) meeting.set(met.output);
    };
    readLocalValue(place).then(recall, () => undefined);
    const stop = meeting.subscribe((met) => {
      // If the ride ends while the app is closed, this is when its people were last heard of.
      const saved = met && JSON.stringify({ ...met, endedAt: met.endedAt ?? serviceNow() });
      writeLocalValue(place, saved).catch(() => undefined);
    });
    return () => {
      current = false;
      stop();
    };
  }, [userId]);
}

/** Nothing of it is for whoever signs in next. */
export function forgetRide() {
  for (const ride of [runningRide, openRide, meeting]) ride.set(null);
  tripUnderWay.set(false);
}

/** A driver is sought at least; it doesn't wait for its time. */
export const isUnderWay = (job: Pick<Job, 'job_status' | 'booking_mode' | 'scheduled_dispatch_started_at'>) =>
  job.job_status !== 'SEARCHING' ||
  job.booking_mode !== 'SCHEDULED' ||
  Boolean(job.scheduled_dispatch_started_at);

const key = (role: Role, whose: string) => `vuro.${role}.running.${whose}`;
const lastSchema = v.object({ id: v.string(), heardAt: v.number() });
/** No ride takes longer. */
const longest = 12 * 3_600_000;

/**
 * Kept on the phone, too: an app that starts anew without a connection, or for somebody whom the service has signed out
 * on the way, still knows that a ride runs.
 */
export async function keepRunningRide(role: Role, userId: string, id: string | null) {
  runningRide.set(id);
  await Promise.all([writeLocalValue(key(role, userId), id), keepLast(role, id)]);
}
const keepLast = (role: Role, id: string | null) =>
  writeLocalValue(key(role, 'last'), id && JSON.stringify({ id, heardAt: serviceNow() }));

export const recallRunningRide = (role: Role, userId: string): Promise<string | null> =>
  readLocalValue(key(role, userId));

/** The ride that ran before the app started, until its person's own pages hear more. */
export function useRecalledRide(role: Role, userId: string | undefined) {
  useEffect(() => {
    if (!userId) return undefined;
    let current = true;
    const keep = (id: string | null) => {
      if (current && id && !runningRide.get()) runningRide.set(id);
    };
    recallRunningRide(role, userId).then(keep, () => undefined);
    return () => {
      current = false;
      runningRide.set(null);
    };
  }, [role, userId]);
}

/** The ride that ran when the app last heard of one, where nobody is signed in to ask for it. */
export async function recallLastRide(role: Role): Promise<string | null> {
  const last = v.safeParse(
    v.pipe(v.string(), v.parseJson(), lastSchema),
    await readLocalValue(key(role, 'last')),
  );
  return last.success && serviceNow() - last.output.heardAt < longest ? last.output.id : null;
}
/** Who signs out by choice has left it. */
export const forgetLastRide = (role: Role) => keepLast(role, null);
