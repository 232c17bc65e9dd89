import * as v from 'valibot';
import { flag, number, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { takenFromWallet } from './payment';
import {
  type ChargeConsent,
  type Environment,
  isUnsettled,
  readRecord,
  recordEntries,
  sendToRecord,
} from './paystackRecord';

const schema = v.looseObject({
  ...recordEntries,
  payment_confirmed: flag,
  booking: v.fallback(v.nullish(v.looseObject({ status: text, card_id: text })), undefined),
  operation: v.fallback(
    v.nullish(v.looseObject({ id: v.string(), state: text, amount_cents: number, requires_review: flag })),
    undefined,
  ),
});
/** The one charge to a saved card that pays for a ride. */
export type PaystackTrip = v.InferOutput<typeof schema>;

export const readPaystackTrip = (api: Pick<ApiClient, 'request'>, jobId: string): Promise<PaystackTrip> =>
  readRecord(api, jobId, { record: '', what: 'card payment', schema });

/** Has the backend look again at the charge that is under way; it never starts another one. */
export const checkPaystackTrip = (api: ApiClient, jobId: string, environment: Environment) =>
  sendToRecord(api, jobId, environment, '/check');

/** Looks for a driver again. As soon as one accepts, the card is charged to which the rider has agreed now. */
export const retryPaystackTrip = (
  api: ApiClient,
  jobId: string,
  environment: Environment,
  consent: ChargeConsent,
) => sendToRecord(api, jobId, environment, '/retry', consent);

/** The charge failed and the driver was let go: the ride waits for a new consent. */
export const retryNeeded = (record: PaystackTrip | undefined): boolean =>
  record?.operation?.state === 'PAYMENT_FAILED' &&
  ['PAYMENT_FAILED', 'RELEASED'].includes(record.booking?.status ?? '');

/** A driver has accepted, but the bank hasn't decided on the charge yet: the ride can't start before. */
export const isUndecided = ({ operation, booking }: PaystackTrip): boolean =>
  isUnsettled(operation) ||
  operation?.requires_review === true ||
  ['CHARGE_PENDING', 'REVIEW_REQUIRED'].includes(booking?.status ?? '');

export type PaystackTripView = {
  title: string;
  detail: string;
  confirmed: boolean;
  failed: boolean;
  pending: boolean;
};

/** `over`: the ride was cancelled, or no driver came; `fee` is what cancelling cost the rider, in cents. */
export function paystackTripView(
  record: PaystackTrip | null | undefined,
  over = false,
  fee: number | null = 0,
): PaystackTripView {
  const say = (title: string, detail: string): PaystackTripView => ({
    title,
    detail,
    confirmed: false,
    failed: false,
    pending: true,
  });
  if (!record)
    return say('Card status unavailable', 'Refresh payment status before taking another payment action.');

  const status = record.booking?.status ?? 'READY';
  const state = record.operation?.state;
  if (record.payment_confirmed && state === 'PAID') {
    const view =
      record.environment === 'live'
        ? say(
            'Card payment confirmed',
            'Paystack confirmed this card payment. No cash is due for this CARD ride.',
          )
        : say(
            'TEST card payment confirmed',
            'Paystack confirmed this historical test payment. No cash is due for this CARD ride.',
          );
    const rest = 'What it covers beyond a cancellation fee goes back to your card.';
    return { ...view, detail: over ? rest : view.detail, confirmed: true, pending: false };
  }
  if (over) {
    return isUndecided(record)
      ? say(
          'Checking card payment',
          'The ride is over. If your card was charged, what exceeds a cancellation fee goes back to it.',
        )
      : {
          ...say(
            fee ? 'Vuro Wallet payment' : 'No card payment',
            `Your card was not charged for this ride. ${fee ? `The cancellation fee of ${takenFromWallet(fee)}` : 'No driver is looked for.'}`,
          ),
          pending: false,
        };
  }
  if (retryNeeded(record)) {
    const view = say(
      'Card payment failed',
      'Paystack confirmed the payment failed. The provisional driver assignment is released and this ride can be retried with fresh consent.',
    );
    return { ...view, failed: true, pending: false };
  }
  if (state === 'PAYMENT_FAILED' && status === 'READY')
    return say(
      'Card retry ready',
      'Fresh consent is saved for this same ride. No new charge has been sent yet; Vuro will charge only after a driver accepts.',
    );
  if (record.operation?.requires_review || status === 'REVIEW_REQUIRED' || state === 'REVIEW_REQUIRED')
    return say(
      'Card payment needs review',
      'Do not start another payment while VURO reviews this operation.',
    );
  if (state === 'CUSTOMER_ACTION_REQUIRED')
    return say(
      'Card payment needs action',
      'Paystack requires customer action. Keep this ride open and refresh the same payment operation; do not create a second charge.',
    );
  if (state === 'SENDING' || state === 'UNKNOWN' || status === 'CHARGE_PENDING')
    return say(
      'Checking card payment',
      'Confirmation is pending. The driver may remain assigned, but the trip cannot start until Paystack confirms payment.',
    );
  return say(
    'Card selected for this ride',
    'No charge is sent when you request the ride. Vuro charges the selected saved card only after a driver accepts.',
  );
}
