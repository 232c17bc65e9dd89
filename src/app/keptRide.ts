import { useEffect } from 'react';
import * as v from 'valibot';
import type { Role } from '../core/buildConfig';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { serviceNow } from '../core/serviceTime';
import { forgetRide, hearFromLists, knownRide, learn } from './runningRide';

// Phones end apps at any moment. One that starts anew without a connection, or for somebody whom the service has signed
// out on the way, still knows that a ride runs, or that a wrong car was sent away a moment ago. An app is updated during
// rides, too: what is saved here keeps its form.

const runningPlace = (role: Role, userId: string) => `vuro.${role}.running.${userId}`;
const lastPlace = (role: Role) => `vuro.${role}.running.last`;
const meetingPlace = (userId: string) => `vuro.ride.meeting.${userId}`;

const parsed = v.pipe(v.string(), v.parseJson());
const lastSchema = v.pipe(parsed, v.object({ id: v.string(), heardAt: v.number() }));
const meetingSchema = v.pipe(parsed, v.object({ id: v.string(), endedAt: v.number() }));

export async function keepRunningRide(role: Role, userId: string, id: string | null) {
  hearFromLists(id);
  await Promise.all([writeLocalValue(runningPlace(role, userId), id), keepLast(role, id)]);
}
// By the phone's own clock, even if that is wrong: an app that starts without a connection knows no other.
const keepLast = (role: Role, id: string | null) =>
  writeLocalValue(lastPlace(role), id && JSON.stringify({ id, heardAt: Date.now() }));

/** Counts however old it is: this person's own lists tell when the ride is over. */
export const recallRunningRide = (role: Role, userId: string): Promise<string | null> =>
  readLocalValue(runningPlace(role, userId));

/** Where nobody is signed in, no list tells that it is over. From Johannesburg to Cape Town takes fifteen hours. */
const longest = 24 * 3_600_000;

/** The ride that ran when this phone last heard of anybody's. */
async function recallLastRide(role: Role): Promise<string | null> {
  const last = v.safeParse(lastSchema, await readLocalValue(lastPlace(role)));
  return last.success && Date.now() - last.output.heardAt < longest ? last.output.id : null;
}

async function recallMeeting(userId: string) {
  const met = v.safeParse(meetingSchema, await readLocalValue(meetingPlace(userId)));
  return met.success ? met.output : null;
}

/**
 * Brings back what the phone has kept of this person's ride or, with nobody signed in, of the last one. What is heard
 * meanwhile counts more.
 */
export async function recallRide(role: Role, userId?: string) {
  // The person who signs in now may be another than the one who was signed out during a ride.
  if (userId && userId !== knownRide.get().whose) forgetRide(userId);
  const { whose } = knownRide.get();
  const [ran, left] = await Promise.all(
    userId ? [recallRunningRide(role, userId), recallMeeting(userId)] : [recallLastRide(role), null],
  );
  const known = knownRide.get();
  if (known.whose !== whose) return;
  if (ran && known.running === undefined) learn({ whose: userId, running: ran });
  if (left && !known.met) learn({ met: left });
}

/** Whoever signs out by choice needs no help with a ride on the sign-in page. */
export async function leaveRide(role: Role) {
  forgetRide();
  await keepLast(role, null);
}

/** Recalls the ride of whoever signs in, and keeps what is heard of its pickup. */
export function useKeptRide(role: Role, userId: string | undefined) {
  useEffect(() => {
    if (!userId) return undefined;
    recallRide(role, userId).catch(() => undefined);
    let { met } = knownRide.get();
    return knownRide.subscribe((known) => {
      if (known.met === met) return;
      met = known.met;
      // If the ride ends while the app is closed, this is when its people were last heard of.
      const saved = met && JSON.stringify({ ...met, endedAt: met.endedAt ?? serviceNow() });
      writeLocalValue(meetingPlace(userId), saved).catch(() => undefined);
    });
  }, [role, userId]);
}
