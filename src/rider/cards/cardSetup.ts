import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { wasLost } from '../../core/apiError';
import { checkoutUrl, openPaymentPage } from '../../core/openPaymentPage';
import { cardOperation, PAYSTACK_CARD_SETUP_CONSENT_VERSION } from './savedCardsClient';

// Saving a card: the person pays a small amount once on the card provider's page, and the app asks what came of it.

export type CardSetup = v.InferOutput<typeof cardOperation>;

const path = '/v1/rider/paystack/live/card-setup';
const uncertain = 'The setup result is uncertain. Refresh this same setup before starting another payment.';
const unconfirmed =
  'Couldn’t confirm this setup. Do not start another R5 payment; check this same operation again.';

type Api = Pick<ApiClient, 'request'>;

/** With the same key it is the same setup, however often it is asked for. */
export async function startCardSetup(api: Api, key: string): Promise<CardSetup> {
  const consent = {
    request_key: key,
    accepted: true,
    terms_version: PAYSTACK_CARD_SETUP_CONSENT_VERSION,
  };
  const answer = await api.request(path, 'POST', consent).catch((failure) => {
    throw wasLost(failure) ? new Error(uncertain) : failure;
  });
  return readAnswer(cardOperation, answer.operation, () => new Error(uncertain));
}

/** Has the service ask the card provider about this setup; it never starts a payment. */
export async function checkCardSetup(api: Api, id: string): Promise<CardSetup> {
  try {
    const answer = await api.request(`${path}/${encodeURIComponent(id)}/check`, 'POST', {});
    return v.parse(cardOperation, answer.operation);
  } catch {
    throw new Error(unconfirmed);
  }
}

export async function openSetupPage(address: string): Promise<void> {
  if (!checkoutUrl(address)) throw new Error('The checkout address could not be verified.');
  await openPaymentPage(address);
}

export const isOpen = (setup: CardSetup | undefined): setup is CardSetup =>
  setup !== undefined && setup.state !== 'PAID' && setup.state !== 'PAYMENT_FAILED';

export const startedNote = (setup: CardSetup) =>
  setup.checkout_url
    ? 'Paystack opened in your browser. Return here after completing the R5 payment, then check this same setup.'
    : 'The setup request is being checked. Do not start another one; check this same operation.';

export function checkedNote({ state, checkout_url }: CardSetup): string {
  if (state === 'PAID') {
    return 'R5 payment verified. The R5 is credited to your Vuro Wallet and the reusable card is available only if Paystack returned a reusable authorization.';
  }
  if (state === 'PAYMENT_FAILED') {
    return 'Paystack confirmed this card setup failed. No new card was saved and no R5 wallet credit was posted.';
  }
  return checkout_url
    ? 'Customer action is still required in Paystack. Continue the same setup; do not create a second payment.'
    : 'Confirmation is still pending. Keep this setup and check again later.';
}
