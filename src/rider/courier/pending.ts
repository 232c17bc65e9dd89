import * as v from 'valibot';
import { uuid } from '../../core/answers';
import { localStore } from '../../core/localStore';

const schema = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({
    userId: v.string(),
    body: v.looseObject({
      fixed_quote_id: uuid,
      request_id: uuid,
      // A request saved before an update may agree to older terms. The service says whether they still hold.
      consent_version: v.pipe(v.string(), v.nonEmpty()),
    }),
  }),
);

/** A courier request as it was sent, kept until its outcome is certain. */
export type CourierPending = v.InferOutput<typeof schema>;

const key = (userId: string) => `vuro.rider.courier.pending.${userId}`;

/** Fails when the saved request can't be read: the parcel may have been booked all the same. */
export async function readCourierPending(userId: string, store = localStore): Promise<CourierPending | null> {
  const saved = await store.read(key(userId));
  if (saved === null) return null;
  const pending = v.safeParse(schema, saved);
  if (!pending.success || pending.output.userId !== userId) {
    throw new Error(
      'The saved Courier request needs checking. Contact support before requesting another trip.',
    );
  }
  return pending.output;
}

export const writeCourierPending = (
  userId: string,
  pending: CourierPending | null,
  store = localStore,
): Promise<void> => store.write(key(userId), pending && JSON.stringify(pending));
