import { randomUUID } from 'node:crypto';
import { now } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';

/** All that is ever known of a card. */
export type CardFace = { brand: string; last4: string; expiry_month?: number; expiry_year?: number };
export type Card = CardFace & {
  id: string;
  owner: string;
  /** False once it was removed. */
  active: boolean;
  /** It is still listed, and pays for nothing. */
  expired?: boolean;
};

const cards = table<Card>('cards');

export function saveCard(owner: string, face: CardFace): Card {
  const card = { id: randomUUID(), owner, active: true, ...face };
  cards.set(card.id, card);
  return card;
}

export const cardsOf = (user: User): Card[] =>
  [...cards.values()].filter((card) => card.owner === user.id && card.active);

export const payingCardsOf = (user: User) => cardsOf(user).filter(({ expired }) => !expired);

/** A card that may pay now; somebody else's is as unknown as one that was removed. */
export const cardOf = (user: User, id: unknown): Card | undefined =>
  payingCardsOf(user).find((card) => card.id === id);

/** The newest card runs out. Tells whether there was one. */
export function endCard(user: User): boolean {
  const card = payingCardsOf(user).at(-1);
  if (!card) return false;
  const last = new Date(now());
  last.setUTCDate(0);
  const [expiry_month, expiry_year] = [last.getUTCMonth() + 1, last.getUTCFullYear()];
  Object.assign(card, { expired: true, expiry_month, expiry_year });
  return true;
}

/** Removing a card twice is as good as once. What was paid with it can still go back to it. */
export function removeCard(user: User, id: string) {
  const card = cards.get(id);
  if (card?.owner !== user.id) throw new Refusal(404, 'CARD_NOT_FOUND');
  card.active = false;
}
