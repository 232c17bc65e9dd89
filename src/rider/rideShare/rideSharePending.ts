import * as v from 'valibot';
import { localStore } from '../../core/localStore';
import type { RideSharePlan } from '../booking/plan';
import { plannedRide } from '../booking/tripDraft';

/** A request for a shared ride, kept until it is over or given up. */
export type RideShareStored = {
  userId: string;
  quoteId: string;
  plan: RideSharePlan;
  /** The service's id of the request; absent until its answer came. */
  requestId?: string;
};

const schema = v.pipe(
  v.string(),
  v.parseJson(),
  v.looseObject({
    userId: v.string(),
    quoteId: v.pipe(v.string(), v.nonEmpty()),
    plan: v.looseObject({ ...plannedRide, tierCode: v.string(), rideShare: v.boolean() }),
  }),
);

const key = (userId: string) => `vuro-rideshare-v1.${userId}`;

export async function readRideShareStored(
  userId: string,
  store = localStore,
): Promise<RideShareStored | null> {
  const saved = await store.read(key(userId));
  if (saved === null) return null;
  const record = v.safeParse(schema, saved);
  if (!record.success || record.output.userId !== userId) {
    throw new Error('Saved Ride Share request could not be confirmed.');
  }
  return record.output as RideShareStored;
}

export const writeRideShareStored = (
  userId: string,
  record: RideShareStored | null,
  store = localStore,
): Promise<void> => store.write(key(userId), record && JSON.stringify(record), 'movable');
