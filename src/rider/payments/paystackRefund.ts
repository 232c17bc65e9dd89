import * as v from 'valibot';
import { flag, number, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { type Environment, readRecord, recordEntries, sendToRecord } from '../../trip/paystackRecord';
import { rands } from '../../ui/formats/money';

const schema = v.looseObject({
  ...recordEntries,
  verification_pending: flag,
  refund: v.fallback(
    v.nullish(
      v.looseObject({
        state: text,
        needs_review: flag,
        cancellation_fee_cents: number,
        refund_amount_cents: number,
        provider_refund_id: text,
        create_attempts: number,
      }),
    ),
    undefined,
  ),
});
/** What goes back to the card after a cancelled ride. */
export type PaystackRefund = v.InferOutput<typeof schema>;

export const readPaystackRefund = (api: ApiClient, jobId: string): Promise<PaystackRefund> =>
  readRecord(api, jobId, { record: '/refund', what: 'refund', schema });

/** Has the backend ask the card provider about the refund; it never makes one. */
export const checkPaystackRefund = (api: ApiClient, jobId: string, environment: Environment) =>
  sendToRecord(api, jobId, environment, '/refund/check');

export type PaystackRefundView = { title: string; detail: string; processed: boolean; pending: boolean };

const underReview = ['FAILED', 'NEEDS_ATTENTION', 'REVIEW_REQUIRED'];

export function paystackRefundView(record: PaystackRefund | null | undefined): PaystackRefundView {
  const { refund } = record ?? {};
  if (!refund) {
    return {
      title: 'Refund status unavailable',
      detail: 'Refresh the refund record before assuming money has been returned.',
      processed: false,
      pending: true,
    };
  }
  const amount = rands(refund.refund_amount_cents);
  if (refund.state === 'PROCESSED' && !record?.verification_pending) {
    const detail = `Paystack reports the ${amount} refund as processed.`;
    return { title: 'Refund processed', detail, processed: true, pending: false };
  }
  if (refund.state === 'NO_REFUND_DUE') {
    const detail = 'The cancellation settlement does not require a Paystack refund.';
    return { title: 'No refund due', detail, processed: true, pending: false };
  }
  if (refund.needs_review || underReview.includes(refund.state ?? '')) {
    const detail = 'VURO must review this refund. Do not start or resend another refund.';
    return { title: 'Refund needs review', detail, processed: false, pending: false };
  }
  const detail = `${amount} is still being checked by Paystack. Pending or processing does not mean the refund failed.`;
  return { title: 'Refund pending', detail, processed: false, pending: true };
}
