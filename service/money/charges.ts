import { randomUUID } from 'node:crypto';
import { literal, object, pipe, string, uuid } from 'valibot';
import { timestamp } from '../core/clock.ts';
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
  /** UNKNOWN while the bank takes its time, CUSTOMER_ACTION_REQUIRED while it waits for the rider */
  state: 'PAID' | 'PAYMENT_FAILED' | 'UNKNOWN' | 'CUSTOMER_ACTION_REQUIRED';
  asked_at: string;
  /** Where the money goes as soon as it comes, and what for. */
  to: string;
  reason: Pick<Entry, 'entry_type' | 'description'>;
};

/** What the bank does with a rider's next charge, if not pay it at once. */
type Answer = 'decline' | 'delay' | 'action';
const answers = table<Answer>('bank answers');
const states = {
  decline: 'PAYMENT_FAILED',
  delay: 'UNKNOWN',
  action: 'CUSTOMER_ACTION_REQUIRED',
} as const;
/** What each consent was given for: none serves twice. */
const uses = table<string>('payment request keys');

export const answerNext = (rider: User, answer: Answer) => answers.set(rider.id, answer);

export function charge(
  rider: User,
  card: string,
  cents: number,
  to: string,
  reason: Charge['reason'],
): Charge {
  const answer = cardOf(rider, card) ? answers.get(rider.id) : 'decline';
  answers.delete(rider.id);
  const made: Charge = {
    id: randomUUID(),
    card,
    amount_cents: cents,
    state: states[answer ?? 'delay'],
    asked_at: timestamp(),
    to,
    reason,
  };
  if (!answer) settle(made, { paid: true });
  return made;
}

/** The bank hasn't decided yet. */
export const isOpen = (charge: Charge | null | undefined): boolean =>
  charge?.state === 'UNKNOWN' || charge?.state === 'CUSTOMER_ACTION_REQUIRED';

/** The bank's last word. */
export function settle(made: Charge, { paid }: { paid: boolean }) {
  made.state = paid ? 'PAID' : 'PAYMENT_FAILED';
  if (paid) move(cardAccount(made.card), made.to, made.amount_cents, made.reason);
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
