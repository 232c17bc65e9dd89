import * as v from 'valibot';
import { readAnswer, uuid } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { wasLost } from '../../../core/apiError';
import { localStore } from '../../../core/localStore';

// Adding a card: the driver pays R5 once on the card provider's page, and the app asks what came of it.

const path = '/v1/driver/paystack/live/card-setup';
const terms_version = 'VURO_CARD_SETUP_R5_1';

const operation = v.looseObject({
  id: uuid,
  /** PAID, PAYMENT_FAILED, or not settled yet. */
  state: v.fallback(v.string(), 'UNKNOWN'),
  checkout_url: v.optional(v.unknown()),
  /** The card provider's word on it is still being verified, whatever the state says. */
  verification_pending: v.optional(v.unknown()),
});
export type CardOperation = v.InferOutput<typeof operation>;
export const hasEnded = ({ state, verification_pending }: CardOperation) =>
  !verification_pending && (state === 'PAID' || state === 'PAYMENT_FAILED');

// The page tells the driver that this costs R5. If the backend has another price or other terms, no card can be added.
const availability = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_PAYSTACK_LIVE_DRIVER_CARD_SETUP_1'),
  setup_amount_cents: v.literal(500),
  currency: v.literal('ZAR'),
  terms_version: v.literal(terms_version),
  hosted_checkout_only: v.literal(true),
  setup_credit_cents: v.literal(500),
  membership_activated_by_setup: v.literal(false),
  auto_billing_enabled_by_setup: v.literal(false),
  setup_available: v.optional(v.unknown()),
  pending_operation: v.fallback(v.nullish(operation), null),
});
export type CardSetupAvailability = v.InferOutput<typeof availability>;

const result = v.pipe(
  v.looseObject({
    ok: v.literal(true),
    operation,
    verification_pending: v.optional(v.unknown()),
    card_saved: v.optional(v.unknown()),
  }),
  v.transform(({ operation, verification_pending, ...more }) => ({
    ...more,
    operation: { ...operation, verification_pending },
  })),
);
type CardResult = v.InferOutput<typeof result>;

export const readAvailability = async (api: ApiClient): Promise<CardSetupAvailability> =>
  readAnswer(availability, await api.request(`${path}/availability`));

/** The same key is the same setup: however often it is sent, the driver pays R5 once. */
export const startSetup = async (api: ApiClient, request_key: string): Promise<CardResult> =>
  readAnswer(result, await api.request(path, 'POST', { request_key, accepted: true, terms_version }));

/** Has the service ask the card provider; it never starts a payment. */
export async function checkSetup(api: ApiClient, id: string): Promise<CardResult> {
  const checked = readAnswer(
    result,
    await api.request(`${path}/${encodeURIComponent(id)}/check`, 'POST', {}),
  );
  if (checked.operation.id !== id) throw new Error('CARD_SETUP_RESULT_INVALID');
  return checked;
}

/** The setup that this driver has begun, kept until they were told what became of it: the app may end meanwhile. */
export function begunSetup(owner: string, store = localStore) {
  const place = `vuro.driver.card-setup.${owner}`;
  return {
    read: () => store.read(place).catch(() => null),
    keep: (id: string | null) => void store.write(place, id).catch(() => undefined),
  };
}

export const setupError = (error: unknown): string =>
  wasLost(error)
    ? 'The connection was interrupted. Check the existing card-setup status before trying again. Do not start another payment while its result is unknown.'
    : 'Card setup could not be confirmed. Check the status or try again after the current request has been resolved.';

export type Outcome = 'saved' | 'paidOnly' | 'open';
/** What a check has shown, and what the driver reads of it. */
export function outcomeOf({ operation, card_saved }: CardResult): [Outcome, string] {
  if (operation.verification_pending)
    return [
      'open',
      'Payment verification is still pending. No card has been marked as saved. Check again later.',
    ];
  if (operation.state === 'PAID')
    return card_saved === true
      ? [
          'saved',
          'Card Added Successfully. Your verified payment method is saved. Your membership is not active until a separate R500 payment succeeds and the selected start date arrives.',
        ]
      : [
          'paidOnly',
          'The R5 transaction was recorded, but no reusable card was confirmed. Please contact support before attempting another card setup.',
        ];
  return [
    'open',
    operation.state === 'PAYMENT_FAILED'
      ? 'Your card-verification payment failed. No card was saved. You can check the status again or refresh before attempting a new setup.'
      : 'The card has not been verified. Check again when the provider has confirmed the payment.',
  ];
}
