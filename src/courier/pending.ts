import * as v from 'valibot';
import { readLocalValue } from '../core/localStore';

const uuid = v.pipe(v.string(), v.regex(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i));

const schema = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({
    userId: v.string(),
    body: v.strictObject({
      fixed_quote_id: uuid,
      request_id: uuid,
      consent_version: v.literal('VURO_COURIER_CASH_TEST_BOOKING_V1'),
    }),
  }),
);

/** A courier request as it was sent, kept until its outcome is certain. */
export type CourierPending = v.InferOutput<typeof schema>;

/** Fails when there is a request that cannot be relied on: it may have been booked all the same. */
export async function readCourierPending(userId: string): Promise<CourierPending | null> {
  const saved = await readLocalValue(`vuro.rider.courier.pending.${userId}`);
  if (saved === null) return null;
  const pending = v.safeParse(schema, saved);
  if (!pending.success || pending.output.userId !== userId) {
    throw new Error(
      'The saved Courier request needs checking. Contact support before requesting another trip.',
    );
  }
  return pending.output;
}
