/*
 * Lets a user try out paying a quoted price. startOrder fixes the price and opens a checkout,
 * openOrder leads to that checkout for whoever has the token, and showOrder works out the state
 * from the checkout's answer each time. The order itself stores no result: after it is made, only
 * its opened flag changes.
 */
import { randomBytes, randomUUID } from 'node:crypto';
import { literal, object, pipe, string, uuid } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { type Quote, quoteOf } from '../trip/quotes.ts';
import type { User } from '../world.ts';
import { type Checkout, checkoutOf, openCheckout } from './checkout.ts';

// Test payments for the price of a ride: no money moves, and no ride is requested.

const checkoutSeconds = 1800;

type Order = {
  id: string;
  owner: string;
  request_id: string;
  quote_id: string;
  amount_cents: number;
  created_at: string;
  expires_at: string;
  checkout: string;
  /** Opens the checkout. */
  token: string;
  opened: boolean;
};

/**
 * Only the standard queue is accepted, which is why makeOrder takes the quote's standard total.
 */
const Wanted = object({
  quote_id: string(),
  queue_mode: literal('STANDARD'),
  request_id: pipe(string(), uuid()),
});

const orders = table<Order>('sandbox orders');

/** The latest first. */
export const ordersOf = (user: User, quote?: string | null): Order[] =>
  [...orders.values()]
    .filter((order) => order.owner === user.id && (!quote || order.quote_id === quote))
    .reverse();

/** One order for each price: asked again, it is gone on with. */
export function startOrder(user: User, json: Record<string, unknown>): Order {
  const { quote_id, request_id } = read(Wanted, json);
  // Either id is enough for a match, so a repeated request and a new request for the same quote
  // both find the first order. This comes before the quote's expiry is checked: an order already
  // begun is still given back when its quote has run out.
  const known = ordersOf(user).find(
    (order) => order.request_id === request_id || order.quote_id === quote_id,
  );
  if (known) return known;
  const quote = quoteOf(user, quote_id);
  if (!quote || Date.parse(quote.expires_at) <= now()) throw new Refusal(409, 'QUOTE_EXPIRED');
  const order = makeOrder(user, quote, request_id);
  orders.set(order.id, order);
  return order;
}

const makeOrder = (user: User, quote: Quote, request_id: string): Order => ({
  id: randomUUID(),
  owner: user.id,
  request_id,
  quote_id: quote.id,
  amount_cents: quote.standard_total_cents,
  created_at: timestamp(),
  expires_at: timestamp(now() + checkoutSeconds * 1000),
  checkout: openCheckout('Test payment for a ride', quote.standard_total_cents).id,
  token: randomBytes(32).toString('hex'),
  opened: false,
});

export function openOrder(id: string, token: string | null): Checkout {
  const order = orders.get(id);
  // A wrong token gets the same answer as an unknown id, so the reply doesn't tell whether the
  // order exists.
  if (!order || order.token !== token) throw new Refusal(404, 'CHECKOUT_NOT_FOUND');
  order.opened = true;
  return checkoutOf(order.checkout);
}

/**
 * Taking owner, checkout, token and opened out here keeps them from the result, into which the
 * rest is spread.
 */
export function showOrder({ owner, checkout, token, opened, ...order }: Order) {
  const { answer, answered_at } = checkoutOf(checkout);
  // Compared as text, which needs both times in one format that sorts by time. With an expiry of
  // 10:30:00, an acceptance at 10:29:59 is PAID, and one at 10:30:00 is PAID_LATE. Any other
  // answer is FAILED, however late.
  const late = answered_at !== null && answered_at >= order.expires_at;
  const paid = late ? 'PAID_LATE' : 'PAID';
  return {
    ...order,
    environment: 'SANDBOX',
    ride_requested: false,
    currency: 'ZAR',
    status: answer === 'accepted' ? paid : answer ? 'FAILED' : opened ? 'OPENED' : 'NEW',
    expired: Date.parse(order.expires_at) <= now(),
    confirmed_at: answer === 'accepted' ? answered_at : null,
  };
}

/** Where an order that nobody has opened yet is paid. */
export const orderAddress = (origin: string, { id, token, opened }: Order) =>
  opened ? null : `${origin}/v1/payments/payfast/sandbox/checkout/${id}?token=${token}`;
