import { randomInt, randomUUID } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { Role } from '../world.ts';
import type { CardFace } from './cards.ts';

/** The page of the card provider, as far as a desk needs one: whoever opens it holds a card already. */
export type Checkout = {
  id: string;
  /** What the card is asked for, in words. */
  purpose: string;
  cents: number;
  card: CardFace;
  /** The app that the person comes from, and goes back to. */
  app: Role;
  answer: 'accepted' | 'declined' | null;
  answered_at: string | null;
};

const checkouts = table<Checkout>('checkouts');
const brands = ['Visa', 'Mastercard', 'American Express'];

export const drawCard = (): CardFace => ({
  brand: brands[randomInt(brands.length)] as string,
  last4: String(randomInt(10_000)).padStart(4, '0'),
  expiry_month: 1 + randomInt(12),
  expiry_year: new Date(now()).getUTCFullYear() + 1 + randomInt(4),
});

export function openCheckout(purpose: string, cents: number, app: Role = 'RIDER'): Checkout {
  const checkout = {
    id: randomUUID(),
    purpose,
    cents,
    card: drawCard(),
    app,
    answer: null,
    answered_at: null,
  };
  checkouts.set(checkout.id, checkout);
  return checkout;
}

export function checkoutOf(id: string): Checkout {
  const checkout = checkouts.get(id);
  if (!checkout) throw new Refusal(404, 'CHECKOUT_NOT_FOUND');
  return checkout;
}

/** The first answer stands: whoever reloads the page pays nothing again. */
export function answerCheckout(id: string, answer: 'accepted' | 'declined'): Checkout {
  const checkout = checkoutOf(id);
  if (!checkout.answer) Object.assign(checkout, { answer, answered_at: timestamp() });
  return checkout;
}

/** The card provider's page for this payment, until the person has answered there. */
export const checkoutAddress = (origin: string, id: string): string | null =>
  checkoutOf(id).answer ? null : `${origin}/checkout/${id}`;
