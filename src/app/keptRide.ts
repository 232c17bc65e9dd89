import { useEffect } from 'react';
import * as v from 'valibot';
import type { Role } from '../core/buildConfig';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { serviceNow } from '../core/serviceTime';
import { forgetRide, hearFromLists, knownRide } from './runningRide';

// Phones end apps at any moment. One that starts anew without a connection, or for somebody whom the service has signed
// out on the way, still knows that a ride runs, or that a wrong car was sent away a moment ago.

const schema = v.pipe(v.string(), v.parseJson(), v.object({ id: v.string(), heardAt: v.number() }));
async function read(place: string) {
  const heard = v.safeParse(schema, await readLocalValue(place));
  return heard.success ? heard.output : null;
}
const write = (place: string, id: string | null | undefined, heardAt?: number | null) =>
  writeLocalValue(place, id ? JSON.stringify({ id, heardAt: heardAt ?? serviceNow() }) : null);

const placeOf = (role: Role, whose: string) => `vuro.${role}.running.${whose}`;
/** No ride takes longer. */
const longest = 12 * 3_600_000;

export async function keepRunningRide(role: Role, userId: string, id: string | null) {
  hearFromLists(id);
  await Promise.all([userId, 'last'].map((whose) => write(placeOf(role, whose), id)));
}

/** Of this person, or the last that the app has heard of, whoever was on it. */
export async function recallRunningRide(role: Role, userId = 'last'): Promise<string | null> {
  const ride = await read(placeOf(role, userId));
  return ride && serviceNow() - ride.heardAt < longest ? ride.id : null;
}

/** Who signs out by choice has left it. */
export async function leaveRide(role: Role) {
  forgetRide();
  await write(placeOf(role, 'last'), null);
}

/** What the phone knows of this person's ride, until their own pages hear more. */
export function useKeptRide(role: Role, userId: string | undefined) {
  useEffect(() => {
    // Whoever signs in may be somebody else than the one who was signed out on the way.
    if (!userId) return () => forgetRide();
    const meeting = `vuro.ride.meeting.${userId}`;
    let current = true;
    Promise.all([recallRunningRide(role, userId), read(meeting)]).then(
      ([ran, left]) => {
        const { running, open, met } = knownRide.get();
        const last = left && { id: left.id, endedAt: left.heardAt };
        if (current) knownRide.set({ running: running ?? ran, open, met: met ?? last });
      },
      () => undefined,
    );
    let { met } = knownRide.get();
    const stop = knownRide.subscribe((known) => {
      if (known.met === met) return;
      met = known.met;
      // If the ride ends while the app is closed, this is when its people were last heard of.
      write(meeting, met?.id, met?.endedAt).catch(() => undefined);
    });
    return () => {
      current = false;
      stop();
    };
  }, [role, userId]);
}
