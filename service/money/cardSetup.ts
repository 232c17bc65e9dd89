/*
 * Saves a person's card by way of a small payment on the checkout page, which ends up as credit in
 * their own wallet. startSetup opens a checkout and stores a setup that points to it. The answer
 * given there doesn't change the setup by itself: checkSetup has to be called to read it and bring
 * the setup to its final state. showSetup turns a setup into the reply for the app.
 */
import { randomBytes, randomUUID } from 'node:crypto';
import { literal, object, pipe, string, uuid } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';
import { saveCard } from './cards.ts';
import { checkoutAddress, checkoutOf, openCheckout } from './checkout.ts';
import { cardAccount, move, walletOf } from './ledger.ts';

export const setupCents = 500;
export const setupTerms = 'VURO_CARD_SETUP_R5_1';

type Setup = {
  id: string;
  owner: string;
  requestKey: string;
  state: 'CUSTOMER_ACTION_REQUIRED' | 'PAID' | 'PAYMENT_FAILED';
  reference: string;
  checkout: string;
  created_at: string;
};

const Consent = object({
  request_key: pipe(string(), uuid()),
  accepted: literal(true),
  terms_version: literal(setupTerms),
});

const purposes = { RIDER: 'Save a card for rides', DRIVER: 'Add a card for your membership' };

const setups = table<Setup>('card setups');

/** Begins to save a card. While one is being saved, asking again leads back to it: nobody pays twice. */
export function startSetup(user: User, json: Record<string, unknown>): Setup {
  const { request_key } = read(Consent, json, 'PAYSTACK_LIVE_CONSENT_REQUIRED');
  // A repeated key finds its setup in whatever state it is, even a failed one, so trying again
  // after a decline takes a new key.
  const known = setupsOf(user).find(
    (setup) => setup.requestKey === request_key || setup.state === 'CUSTOMER_ACTION_REQUIRED',
  );
  if (known) return known;
  const setup: Setup = {
    id: randomUUID(),
    owner: user.id,
    requestKey: request_key,
    state: 'CUSTOMER_ACTION_REQUIRED',
    reference: `VURO-${randomBytes(5).toString('hex').toUpperCase()}`,
    checkout: openCheckout(purposes[user.role], setupCents, user.role).id,
    created_at: timestamp(),
  };
  setups.set(setup.id, setup);
  return setup;
}

/** Looks up what became of the payment. The wallet gets it, and the card is saved, exactly once. */
export function checkSetup(user: User, id: string): Setup {
  const setup = setups.get(id);
  if (setup?.owner !== user.id) throw new Refusal(404, 'CARD_SETUP_NOT_FOUND');
  const { answer, card } = checkoutOf(setup.checkout);
  // A setup leaves the waiting state only once, so later calls stop here and the wallet gets no
  // second credit.
  if (setup.state !== 'CUSTOMER_ACTION_REQUIRED' || !answer) return setup;
  if (answer === 'declined') {
    setup.state = 'PAYMENT_FAILED';
    return setup;
  }
  // The card is saved first because the ledger entry needs the account of its new id.
  const { id: saved } = saveCard(user.id, card);
  const reason = { entry_type: 'CARD_SETUP_CREDIT', description: 'Card setup payment' };
  move(cardAccount(saved), walletOf(user), setupCents, reason);
  setup.state = 'PAID';
  return setup;
}

/** The latest first. */
export const setupsOf = (user: User): Setup[] =>
  [...setups.values()].filter((setup) => setup.owner === user.id).reverse();

export function showSetup({ id, state, reference, checkout, created_at }: Setup, origin: string) {
  const address = checkoutAddress(origin, checkout);
  // The address is gone once the checkout has an answer, while the state changes only in
  // checkSetup. Between the two the app reads CONFIRMATION_PENDING and gets no link.
  const waits = state === 'CUSTOMER_ACTION_REQUIRED' && !address;
  return {
    id,
    purpose: 'CARD_SETUP',
    state: waits ? 'CONFIRMATION_PENDING' : state,
    reference,
    created_at,
    ...(address && { checkout_url: address }),
  };
}
