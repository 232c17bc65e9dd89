import * as v from 'valibot';
import { time } from '../../core/answers';

export const familyHistoryConsent = 'VURO_FAMILY_HISTORY_1';

export const uuid = v.pipe(
  v.string(),
  v.regex(/^[\da-f]{8}-[\da-f]{4}-[1-5][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i),
);
export const lowerUuid = v.pipe(
  uuid,
  v.check((id) => id === id.toLowerCase()),
);
export const exactTime = v.pipe(
  time,
  v.regex(/^20\d\d-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{1,6})?(Z|[+-]\d\d:\d\d)$/),
);
/** What was agreed to, perhaps before an update of the app: whether it still holds is for the service to say. */
const terms = v.pipe(v.string(), v.nonEmpty());
const amount = v.pipe(v.number(), v.safeInteger(), v.minValue(1));
const consent = {
  family_consent_version: terms,
  family_sharing_confirmed: v.literal(true),
};

const cashBooking = v.strictObject({
  quote_id: uuid,
  family_id: uuid,
  ...consent,
  payment_method: v.literal('CASH'),
  queue_mode: v.picklist(['STANDARD', 'PRIORITY']),
  scheduled_pickup_at: v.exactOptional(time),
});

const funded = {
  quote_id: lowerUuid,
  family_id: lowerUuid,
  ...consent,
  payment_method: v.literal('FAMILY_WALLET'),
  family_funding: v.strictObject({
    request_id: lowerUuid,
    approval_revision: amount,
    reviewed_amount_cents: amount,
    currency: v.literal('ZAR'),
    terms_version: terms,
    confirmed: v.literal(true),
  }),
};

const fundedBooking = v.variant('queue_mode', [
  v.strictObject({
    ...funded,
    queue_mode: v.literal('STANDARD'),
    scheduled_pickup_at: v.exactOptional(exactTime),
  }),
  v.strictObject({ ...funded, queue_mode: v.literal('PRIORITY') }),
]);

export type BookingBody = Readonly<Record<string, unknown>>;

export const isFunded = (body: BookingBody) =>
  body.payment_method === 'FAMILY_WALLET' || 'family_funding' in body;

/** One of the family's fields is enough: such a request then has to pass the full check. */
export function isFamilyBooking(body: BookingBody): boolean {
  return (
    isFunded(body) ||
    ['family_id', 'family_consent_version', 'family_sharing_confirmed'].some((key) => key in body)
  );
}

export function validFamilyBooking(body: BookingBody): boolean {
  return v.is(isFunded(body) ? fundedBooking : cashBooking, body);
}
