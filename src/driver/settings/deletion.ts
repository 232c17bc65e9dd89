import * as v from 'valibot';
import { flag, text } from '../../core/answers';

export const DELETION_REASONS = [
  'No longer driving with Vuro',
  'Changing to another platform',
  'Unhappy with the service',
  'Technical problems',
  'Privacy concern',
  'Created another account',
  'Other',
] as const;

export const DELETION_REVIEW_ITEMS = [
  ['active_trips', 'Active Trips'],
  ['vehicles', 'Registered Vehicles'],
  ['membership', 'Membership'],
  ['outstanding_payments', 'Outstanding Payments'],
  ['pending_payouts', 'Pending Payouts'],
  ['open_cases', 'Open Support Cases'],
  ['documents', 'Outstanding Document Reviews'],
] as const;

const requestSchema = v.looseObject({
  reference: v.pipe(v.string(), v.nonEmpty()),
  status: v.pipe(v.string(), v.nonEmpty()),
  submitted_at: text,
});
/** A request to delete the account, as the backend keeps it. */
export type DeletionRequest = v.InferOutput<typeof requestSchema>;
export const submittedAnswer = v.looseObject({ ok: v.literal(true), request: requestSchema });

const item = v.fallback(v.nullish(v.looseObject({ verified: flag, value: text, label: text })), undefined);
export const reviewAnswer = v.looseObject({
  ok: v.literal(true),
  // A faulty request must not pass for none: the driver could send a second one.
  deletion: v.nullish(requestSchema, null),
  account_status: v.fallback(v.nullish(v.looseObject({ label: text })), undefined),
  items: v.fallback(v.record(v.string(), item), {}),
});
export type DeletionReview = v.InferOutput<typeof reviewAnswer>;

/** What a driver may rely on; what isn't verified says so. */
export function itemText(review: DeletionReview | undefined, key: string): string {
  const { verified, value, label } = review?.items[key] ?? {};
  return (verified && value) || label || 'Not verified — review in app';
}
