import * as v from 'valibot';
import { number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isUnsettled, operation, readRecord, recordEntries, sendToRecord } from '../../trip/paystackRecord';
import { rands } from '../../ui/formats/money';
import { PAYSTACK_FINAL_ADJUSTMENT_CONSENT_VERSION } from './ridePayment';
import type { DueCharge } from './useCardCharge';

const schema = v.looseObject({
  ...recordEntries,
  settlement: v.fallback(
    v.nullish(
      v.looseObject({
        status: text,
        wallet_credit_cents: number,
        adjustment_due_cents: number,
        adjustment_paid_cents: number,
      }),
    ),
    undefined,
  ),
  adjustment_operation: operation,
});
/** How the final fare of a ride compares with what the card paid when a driver accepted. */
export type PaystackFinal = v.InferOutput<typeof schema>;

export const readPaystackFinal = (api: ApiClient, jobId: string): Promise<PaystackFinal> =>
  readRecord(api, jobId, { record: '/final', what: 'final payment', schema });

export const pendingText = 'The same adjustment is being verified. Do not submit another charge.';

/** While a payment of the difference is under way, there is none to begin. */
export const adjustmentDue = (record: PaystackFinal) =>
  paystackFinalView(record).needsAdjustment && !isUnsettled(record.adjustment_operation);

/** The charge for the difference, when a ride cost more than its card paid. */
export function dueAdjustment(
  api: ApiClient,
  jobId: string,
  record: PaystackFinal | undefined,
): DueCharge | null {
  if (record?.environment !== 'live' || !adjustmentDue(record)) return null;
  return {
    // With the last charge's id in its name: after one that failed for good, the next try is a new charge.
    due: `difference ${record.settlement?.adjustment_due_cents} ${record.adjustment_operation?.id}`,
    termsVersion: PAYSTACK_FINAL_ADJUSTMENT_CONSENT_VERSION,
    uncertain: 'The adjustment result is uncertain. Check this same adjustment before sending anything else.',
    async send(consent) {
      const answer = readAnswer(
        v.looseObject({ ok: v.literal(true), environment: v.literal('live') }),
        await sendToRecord(api, jobId, 'live', '/final-adjustment', consent),
        () => new Error('The final adjustment response needs review.'),
      );
      return answer.verification_pending ? pendingText : 'Final adjustment checked.';
    },
  };
}

/** Looks up the payment of the difference; it never starts another one. Gives what to tell the rider. */
export async function checkAdjustment(api: ApiClient, jobId: string, { environment }: PaystackFinal) {
  const answer = await sendToRecord(api, jobId, environment, '/final-adjustment/check').catch(() => {
    throw new Error(
      'Could not confirm this adjustment. Do not send another charge; check the same adjustment again later.',
    );
  });
  return answer.verification_pending
    ? 'Paystack is still checking this same adjustment. No second charge was sent.'
    : 'The same adjustment was checked with Paystack.';
}

export type PaystackFinalView = {
  title: string;
  detail: string;
  needsAdjustment: boolean;
  settled: boolean;
};

export function paystackFinalView(record: PaystackFinal | null | undefined): PaystackFinalView {
  const { settlement } = record ?? {};
  const say = (title: string, detail: string, flags = {}) => ({
    title,
    detail,
    needsAdjustment: false,
    settled: false,
    ...flags,
  });
  if (!settlement) {
    return say(
      'Final payment status unavailable',
      'Refresh the final payment record before taking another payment action.',
    );
  }
  switch (settlement.status) {
    case 'WALLET_CREDITED':
      return say(
        'Difference credited to Vuro Wallet',
        `${rands(settlement.wallet_credit_cents)} was credited to your Rider Vuro Wallet because the final fare was lower than the amount already collected.`,
        { settled: true },
      );
    case 'BALANCED':
      return say('Final fare settled', 'The amount already collected matches the final fare.', {
        settled: true,
      });
    case 'ADJUSTMENT_PAID':
      return say(
        'Final fare adjustment paid',
        `The additional ${rands(settlement.adjustment_paid_cents)} was confirmed by Paystack.`,
        { settled: true },
      );
    case 'ADJUSTMENT_REQUIRED':
      return say(
        'Additional final fare due',
        `${rands(settlement.adjustment_due_cents)} remains. Confirm a separate one-time charge using a saved card.`,
        { needsAdjustment: true },
      );
    case 'ADJUSTMENT_PENDING':
      return say(
        'Final fare adjustment pending',
        'The same Paystack adjustment is still being checked. Do not send another adjustment charge.',
      );
    default:
      return say(
        'Final fare needs review',
        'VURO must review this final payment record. Do not make another payment.',
      );
  }
}
