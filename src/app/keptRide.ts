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
const lastSchema = v.pipe(parsed, v.object({ userId: v.string(), heardAt: v.number() }));
const meetingSchema = v.pipe(parsed, v.object({ id: v.string(), endedAt: v.number() }));

export async function keepRunningRide(role: Role, userId: string, id: string | null) {
  hearFromLists(id);
  await Promise.all([writeLocalValue(runningPlace(role, userId), id), keepLastPerson(role, userId)]);
}

/**
 * Says whose phone this is: that of the last person whose account opens this app, also once the service has signed them
 * out. The time is by the phone's own clock, even if that is wrong: an app that starts without a connection knows no
 * other.
 */
export const keepLastPerson = (role: Role, userId: string) =>
  writeLocalValue(lastPlace(role), JSON.stringify({ userId, heardAt: Date.now() }));

/** Counts however old it is: this person's own lists tell when the ride is over. */
export const recallRunningRide = (role: Role, userId: string): Promise<string | null> =>
  readLocalValue(runningPlace(role, userId));

/** Where nobody is signed in, no list tells that it is over. From Johannesburg to Cape Town takes fifteen hours. */
const longest = 24 * 3_600_000;

async function recallLastPerson(role: Role): Promise<string | null> {
  const last = v.safeParse(lastSchema, await readLocalValue(lastPlace(role)));
  return last.success && Date.now() - last.output.heardAt < longest ? last.output.userId : null;
}

async function recallMeeting(userId: string) {
  const met = v.safeParse(meetingSchema, await readLocalValue(meetingPlace(userId)));
  return met.success ? met.output : null;
}

/**
 * Brings back what the phone has kept of the ride of whoever is signed in or, with nobody signed in, of the last person
 * who was. What is heard meanwhile counts more.
 */
export async function recallRide(role: Role, signedIn?: string) {
  const { whose } = knownRide.get();
  const userId = signedIn ?? (await recallLastPerson(role));
  // Somebody may have signed in while the phone looked for the last one.
  if (!userId || knownRide.get().whose !== whose) return;
  if (userId !== whose) forgetRide(userId);
  const [running, met] = await Promise.all([recallRunningRide(role, userId), recallMeeting(userId)]);
  const known = knownRide.get();
  if (known.whose !== userId) return;
  if (running && known.running === undefined) learn({ running });
  if (met && !known.met) learn({ met });
}

/** Whoever signs out by choice needs no help with a ride on the sign-in page. */
export async function leaveRide(role: Role) {
  const { whose } = knownRide.get();
  forgetRide();
  await Promise.all([
    writeLocalValue(lastPlace(role), null),
    whose && writeLocalValue(meetingPlace(whose), null),
  ]);
}

/** Recalls the ride of whoever signs in, and keeps what is heard of its pickup. */
export function useKeptRide(role: Role, userId: string | undefined) {
  useEffect(() => {
    if (!userId) return undefined;
    recallRide(role, userId).catch(() => undefined);
    let { met } = knownRide.get();
    return knownRide.subscribe((known) => {
      // Once they are signed out, what is recalled may be another person's.
      if (known.met === met || known.whose !== userId) return;
      met = known.met;
      // If the ride ends while the app is closed, this is when its people were last heard of.
      const saved = met && JSON.stringify({ ...met, endedAt: met.endedAt ?? serviceNow() });
      writeLocalValue(meetingPlace(userId), saved).catch(() => undefined);
    });
  }, [role, userId]);
}
