import { money } from '../../../ui/formats/money';
import { mostText, type PendingSupportRequest } from '../../support/supportOutbox';
import type { WalletRecord, WalletStatus } from './walletRecord';

const titles: Readonly<Record<WalletStatus, string>> = {
  RESERVED: 'Funds reserved',
  SETTLED: 'Fare settled',
  RELEASED: 'Reservation returned',
  CANCELLATION_SETTLED: 'Cancellation fee settled',
  CANCELLATION_REVIEW: 'Cancellation charge under review',
  EARLY_REVIEW: 'Early-ending fare under review',
  EARLY_SETTLED: 'Early-ending fare settled',
  EARLY_WAIVED: 'Early-ending fare waived',
  SEARCH_RETRY: 'Scheduled search can still retry',
  NO_DRIVER_RETURN_PENDING: 'Reservation return pending',
  NO_DRIVER_REVIEW: 'Reservation return needs review',
  NO_DRIVER_RETURNED: 'No-driver reservation returned',
  ABOVE_LIMIT: 'Fare exceeds the reserved amount',
  REVIEW_REQUIRED: 'Payment record needs checking',
};
const fareQuestions: readonly WalletStatus[] = ['ABOVE_LIMIT', 'EARLY_REVIEW', 'CANCELLATION_REVIEW'];
const amountOf = (cents: number | null) => (cents === null ? 'Not confirmed' : money(cents));

/** A question to support about a ride's payment, beginning with the record as the rider saw it. */
export function familyReviewEntry({ owner, jobId, payment }: WalletRecord) {
  if (!payment || payment.role === 'DRIVER') return null;
  const { role, status, server_time: checkedAt } = payment;
  const isTraveller = role === 'TRAVELLER';
  const title = titles[status];
  const reserved = amountOf(payment.reserved_cents);
  const fare = amountOf(payment.final_cents);
  const returned = amountOf(payment.returned_cents);
  const marker = `Family payment enquiry\nTrip reference: ${jobId}\nMy role: ${role}`;
  return {
    scope: `${owner}:${jobId}:${role}`,
    owner,
    jobId,
    /** Somebody who pays for another's trip has no access to it, so their case isn't linked to it. */
    caseJobId: isTraveller ? jobId : null,
    topic: fareQuestions.includes(status) ? 'FARE_REVIEW' : 'PAYMENT',
    title,
    detail: isTraveller
      ? 'Your own trip will be linked to this support case.'
      : 'This is your own payment enquiry as the payer. The trip reference is included in your message.',
    ...{ checkedAt, reserved, fare, returned, marker },
    summary: [
      marker,
      `Status when opened: ${title}`,
      `Reserved estimate: ${reserved}`,
      `Recorded fare: ${fare}`,
      `Recorded wallet return: ${returned}`,
      `Record checked: ${checkedAt}`,
      'This is a support enquiry, not permission to charge or move funds.',
    ].join('\n'),
  };
}
export type FamilyReviewEntry = NonNullable<ReturnType<typeof familyReviewEntry>>;

const questionMark = '\n\nMy question:\n';

/** How much room the record leaves for the question. */
export const familyReviewMessageLimit = ({ summary }: Pick<FamilyReviewEntry, 'summary'>) =>
  Math.max(0, mostText - summary.length - questionMark.length);

export const fitsQuestion = (entry: FamilyReviewEntry, question: string) => {
  const { length } = question.trim();
  return length > 0 && length <= familyReviewMessageLimit(entry);
};

export const familyReviewBody = ({ summary }: FamilyReviewEntry, question: string) =>
  summary + questionMark + question.trim();

/** Whether the saved request is this very question, and not one of another page. */
export function pendingFamilyReview(saved: PendingSupportRequest | null, entry: FamilyReviewEntry): boolean {
  return (
    saved?.operation === 'CREATE' &&
    saved.userId === entry.owner &&
    saved.body.topic === entry.topic &&
    saved.body.job_id === entry.caseJobId &&
    saved.body.body.startsWith(`${entry.marker}\n`)
  );
}
