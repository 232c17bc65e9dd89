import * as v from 'valibot';
import { flag, number, readAnswer, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import type { Role } from '../core/buildConfig';
import type { Job } from '../core/records/trip';
import { money } from '../ui/formats/money';

const methods = new Map([
  ['CASH', 'CASH'],
  ['CARD', 'CARD'],
  ['PAYSHAP_DIRECT', 'PayShap directly'],
  ['FAMILY_WALLET', 'Family wallet'],
  ['RIDE_SHARE', 'Ride Share'],
]);

export const paymentMethodLabel = (method: string | null | undefined) =>
  methods.get(method ?? '') ?? 'Payment method unavailable';

/** A card is charged as soon as a driver accepts. So there is money to settle even if the ride never begins. */
export const paidBefore = ({ payment_method }: Pick<Job, 'payment_method'>) => payment_method === 'CARD';

/** For what a rider owes once the driver has left, unless a card pays. It may take the wallet below zero. */
export const takenFromWallet = (cents: number) => `${money(cents)} was taken from your Vuro Wallet.`;

/** How the payment is handed over, in the words of the person who hands it over or who receives it. */
export function collectionInstructions(method: string | null | undefined, role: Role): string {
  switch (method) {
    case 'CASH':
      return role === 'driver'
        ? 'Cash is collected directly from the rider. VURO records platform fees separately.'
        : 'Pay the final cash fare directly to your driver. A completed trip does not confirm cash was handed over.';
    case 'PAYSHAP_DIRECT':
      return role === 'driver'
        ? 'Payment is made directly by PayShap. Check that the transfer arrived; trip completion does not confirm it.'
        : 'Pay your driver directly by PayShap. Trip completion does not confirm the transfer.';
    case 'FAMILY_WALLET':
      return 'Do not collect or hand over cash for this Family wallet ride. A reservation or completed trip does not confirm payment; check the recorded payment status.';
    case 'CARD':
      return 'Do not collect or hand over cash for this CARD booking. Check the card payment status below.';
    case 'RIDE_SHARE':
      return 'Do not collect or hand over cash for this shared ride.';
    default:
      return 'Check the payment method with VURO before collecting or making a payment.';
  }
}

const paymentSchema = v.looseObject({
  job_id: v.string(),
  /** The trip's status when the record was made. */
  job_status: text,
  payment_method: text,
  currency: text,
  status: text,
  amount_cents: number,
  payment_confirmed: flag,
  confirmed_at: text,
  /** SANDBOX for test payments, LIVE for real ones */
  environment: text,
  sandbox_only: flag,
});
const statusSchema = v.looseObject({ ok: v.literal(true), payment: paymentSchema });
export type JobPaymentStatus = v.InferOutput<typeof statusSchema>;
export type JobPayment = JobPaymentStatus['payment'];

export const readJobPayment = async (api: ApiClient, jobId: string): Promise<JobPaymentStatus> =>
  readAnswer(statusSchema, await api.request(`/v1/jobs/${encodeURIComponent(jobId)}/payment-status`));

export type CardPaymentView = { title: string; detail: string; confirmed: boolean; sandbox: boolean };

const unavailable = [
  'Card status unavailable',
  'Refresh payment status to check the latest confirmation.',
] as const;
const checking = [
  'Checking card payment',
  'Confirmation is pending. Do not make another payment while it is being checked.',
] as const;
const pending = [
  'Card payment pending',
  'The fare is recorded. A card payment has not yet been confirmed.',
] as const;
const unproven = [
  'Card confirmation needs checking',
  'Contact VURO to review this payment confirmation.',
] as const;
const cardTexts = new Map<string, readonly [title: string, detail: string]>([
  ['SANDBOX_PAID', unproven],
  ['PAID', unproven],
  ['NO_PAYMENT_DUE', ['No card payment due', 'No payment is due for this fare record.']],
  [
    'REVIEW',
    [
      'Card payment requires review',
      'VURO must review this payment. Do not make another payment while it is being checked.',
    ],
  ],
  [
    'FAILED',
    ['Card payment failed', 'Contact VURO to resolve the payment. This booking has not changed to CASH.'],
  ],
  ['SENDING', checking],
  ['PENDING', checking],
  ['UNCERTAIN', checking],
  [
    'BOOKED',
    ['Card selected for this ride', 'The final fare and payment status will be shown after completion.'],
  ],
  ['FARE_DUE', pending],
  ['CANCEL_FEE_DUE', pending],
]);

/** A card payment counts as made only when the backend's record proves it for exactly this trip and amount. */
export function cardPaymentView(
  jobId: string,
  expectedCents: number | null | undefined,
  payment: JobPayment | null | undefined,
  fresh: boolean,
): CardPaymentView {
  const say = (
    [title, detail]: readonly [string, string],
    { sandbox = false, confirmed = false } = {},
  ): CardPaymentView => ({ title, detail, confirmed, sandbox });

  const ours = payment?.job_id === jobId && payment.payment_method === 'CARD' && payment.currency === 'ZAR';
  if (!fresh || !ours) return say(unavailable);

  const sandbox = payment.environment === 'SANDBOX' && payment.sandbox_only === true;
  const live = payment.environment === 'LIVE' && payment.sandbox_only === false;
  const proven =
    payment.payment_confirmed === true &&
    Number.isSafeInteger(expectedCents) &&
    Number(expectedCents) > 0 &&
    payment.amount_cents === expectedCents &&
    !Number.isNaN(Date.parse(payment.confirmed_at ?? ''));

  if (proven && sandbox && payment.status === 'SANDBOX_PAID') {
    const detail = 'Payfast confirmed this test payment. It does not fund the real Driver wallet.';
    return say(['Sandbox CARD payment confirmed', detail], { sandbox, confirmed: true });
  }
  if (proven && live && payment.status === 'PAID') {
    const detail =
      'VURO has confirmed the card payment. Driver earnings and bank payouts are recorded separately.';
    return say(['CARD payment confirmed', detail], { confirmed: true });
  }
  return say(cardTexts.get(payment.status ?? '') ?? unavailable, { sandbox });
}
