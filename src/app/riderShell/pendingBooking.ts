import * as v from 'valibot';
import { localStore } from '../../core/localStore';
import { isFamilyBooking, validFamilyBooking } from '../../rider/family/familyBooking';

const schema = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({ userId: v.string(), body: v.record(v.string(), v.unknown()) }),
);

/** A ride request as it was sent, kept until its outcome is certain. */
export type PendingBooking = v.InferOutput<typeof schema>;

const key = (userId: string) => `vuro.rider.pending.${userId}`;

/** Fails when there is a request that cannot be relied on: it may have been booked all the same. */
export async function readPending(userId: string, store = localStore): Promise<PendingBooking | null> {
  const saved = await store.read(key(userId));
  if (saved === null) return null;
  const pending = v.safeParse(schema, saved);
  if (!pending.success) throw new Error('Your saved booking needs checking.');
  if (pending.output.userId !== userId) return null;
  const { body } = pending.output;
  if (isFamilyBooking(body) && !validFamilyBooking(body)) {
    throw new Error('Your saved Family booking needs checking.');
  }
  return pending.output;
}

export const writePending = (
  userId: string,
  pending: PendingBooking | null,
  store = localStore,
): Promise<void> => store.write(key(userId), pending && JSON.stringify(pending));
