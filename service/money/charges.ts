import { randomUUID } from 'node:crypto';
import { literal, object, pipe, string, uuid } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';
import { cardOf } from './cards.ts';
import { cardAccount, type Entry, move } from './ledger.ts';

/** One attempt to take money from a saved card. */
export type Charge = {
  id: string;
  card: string;
  amount_cents: number;
  state: 'PAID' | 'PAYMENT_FAILED';
};

/** Riders whose card the bank turns down the next time. */
const declined = table<true>('declined riders');
/** What each consent was given for: none serves twice. */
const uses = table<string>('payment request keys');

export const declineNext = (rider: User) => declined.set(rider.id, true);

export function charge(
  rider: User,
  card: string,
  cents: number,
  to: string,
  reason: Pick<Entry, 'entry_type' | 'description'>,
): Charge {
  const paid = cardOf(rider, card) !== undefined && !declined.delete(rider.id);
  if (paid) move(cardAccount(card), to, cents, reason);
  return { id: randomUUID(), card, amount_cents: cents, state: paid ? 'PAID' : 'PAYMENT_FAILED' };
}

/**
 * The card that may be charged for this use, with the rider's consent to these very terms. `repeated` is a consent that
 * arrives again, since its answer got lost.
 */
export function readConsent(rider: User, json: Record<string, unknown>, terms: string, use: string) {
  const Consent = object({
    payment_card_id: string(),
    payment_request_key: pipe(string(), uuid()),
    payment_accepted: literal(true),
    payment_terms_version: literal(terms),
  });
  const consent = read(Consent, json, 'PAYSTACK_LIVE_CONSENT_REQUIRED');
  const known = uses.get(consent.payment_request_key);
  if (known && known !== use) throw new Refusal(409, 'PAYSTACK_LIVE_CONSENT_USED');
  if (!known && !cardOf(rider, consent.payment_card_id))
    throw new Refusal(409, 'PAYSTACK_LIVE_CARD_NOT_AVAILABLE');
  uses.set(consent.payment_request_key, use);
  return { card: consent.payment_card_id, repeated: known !== undefined };
}
