import * as v from 'valibot';
import { readAnswer, time, uuid } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';

// Test payments for the price of a ride: no money moves, and no ride is requested.

const orderSchema = v.looseObject({
  id: uuid,
  request_id: uuid,
  quote_id: uuid,
  environment: v.literal('SANDBOX'),
  ride_requested: v.literal(false),
  currency: v.literal('ZAR'),
  amount_cents: v.pipe(v.number(), v.safeInteger(), v.minValue(1), v.maxValue(1_000_000)),
  status: v.picklist(['NEW', 'OPENED', 'PAID', 'PAID_LATE', 'FAILED', 'REVIEW']),
  expired: v.boolean(),
  created_at: time,
  expires_at: time,
  confirmed_at: v.nullable(time),
});
export type SandboxOrder = v.InferOutput<typeof orderSchema>;
export type SandboxQuote = { id: string; expires_at: string; standard_total_cents: number };

type Api = Pick<ApiClient, 'request'>;
const path = '/v1/payments/payfast/sandbox/orders';

export const isSandboxOrder = (value: unknown): value is SandboxOrder => v.is(orderSchema, value);

export function sandboxStatus({ status, expired }: Pick<SandboxOrder, 'status' | 'expired'>): string {
  if (status === 'PAID') return 'Payment confirmed in sandbox';
  if (status === 'PAID_LATE') return 'Late sandbox payment confirmed';
  if (status === 'REVIEW') return 'Multiple sandbox payments need review';
  if (status === 'FAILED') return 'Sandbox payment unsuccessful';
  if (expired) return 'Checkout expired; confirmation may still arrive';
  return status === 'OPENED' ? 'Waiting for Payfast confirmation' : 'Ready for sandbox checkout';
}

/** A test can be begun, or gone on with, until its checkout was opened or ran out. */
export const canStart = (latest: SandboxOrder | undefined) =>
  !latest || (latest.status === 'NEW' && !latest.expired);

/** Whether the address is the checkout of this very order, at the backend that the app was built for. */
export function safeSandboxCheckout(address: unknown, orderId: string, origin: string): address is string {
  const start = `${origin}/v1/payments/payfast/sandbox/checkout/${orderId}?token=`;
  return (
    origin.startsWith('https://') &&
    v.is(uuid, orderId) &&
    typeof address === 'string' &&
    address.startsWith(start) &&
    /^[\da-f]{64}$/.test(address.slice(start.length))
  );
}

/** The latest first. One order that can't be relied on fails them all. */
export async function readSandboxOrders(api: Api, quoteId: string | undefined): Promise<SandboxOrder[]> {
  const answer = await api.request(quoteId ? `${path}?quote_id=${encodeURIComponent(quoteId)}` : path);
  return readAnswer(
    v.array(orderSchema),
    answer.orders,
    () => new Error('Could not verify the sandbox payment records.'),
  );
}

/** With the same request id it is the same order, however often it is asked for. */
export async function startSandboxOrder(api: Api, quoteId: string, requestId: string) {
  const { order, checkout_url } = await api.request(path, 'POST', {
    quote_id: quoteId,
    queue_mode: 'STANDARD',
    request_id: requestId,
  });
  if (!isSandboxOrder(order) || order.quote_id !== quoteId) {
    throw new Error('Could not verify the test payment response.');
  }
  return { order, checkout: checkout_url as unknown };
}
