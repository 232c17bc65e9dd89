import * as v from 'valibot';
import { flag, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';

// The card records of a ride: its charge, what its final fare made of that, and the refund of a cancelled one.

export const recordEntries = {
  ok: v.literal(true),
  /** live, or test for payments from before cards were charged for real */
  environment: v.picklist(['live', 'test']),
  live_enabled: flag,
};
export type Environment = 'live' | 'test';

/** One payment or refund at the card provider. */
export const operation = v.fallback(v.nullish(v.looseObject({ id: v.string(), state: text })), undefined);

/** The card provider hasn't said yet what became of it. */
export const isUnsettled = (payment: { state?: string | null } | null | undefined) =>
  ['SENDING', 'UNKNOWN', 'CUSTOMER_ACTION_REQUIRED'].includes(payment?.state ?? '');

const path = (jobId: string, environment: Environment, record: string) =>
  `/v1/paystack/${environment === 'live' ? 'live/' : ''}trips/${encodeURIComponent(jobId)}${record}`;

type Schema = v.GenericSchema<unknown, { environment: Environment; live_enabled?: boolean | null }>;

/** Reads one card record of the ride. Those of test payments have their own address. `what` names it in errors. */
export async function readRecord<S extends Schema>(
  api: Pick<ApiClient, 'request'>,
  jobId: string,
  { record, what, schema }: { record: string; what: string; schema: S },
): Promise<v.InferOutput<S>> {
  try {
    const live = v.safeParse(schema, await api.request(path(jobId, 'live', record)));
    if (live.success && live.output.environment === 'live') return live.output;
  } catch (error) {
    if (!isHistorical(error)) throw error;
    const test = v.safeParse(schema, await api.request(path(jobId, 'test', record)));
    if (test.success && test.output.environment === 'test' && test.output.live_enabled === false)
      return test.output;
    throw new Error(`Historical ${what} status is unavailable`);
  }
  throw new Error(`Live ${what} status is unavailable`);
}

const isHistorical = (error: unknown) =>
  error instanceof ApiError && [403, 404].includes(error.status) && /PAYSTACK_(TRIP_)?LIVE_/.test(error.code);

/** A rider's agreement to one charge, of this card and under these terms. */
export type ChargeConsent = {
  payment_card_id: string;
  /** New for each charge. */
  payment_request_key: string;
  payment_accepted: true;
  payment_terms_version: string;
};

export const sendToRecord = (
  api: ApiClient,
  jobId: string,
  environment: Environment,
  command: string,
  body: ChargeConsent | Record<string, never> = {},
) => api.request(path(jobId, environment, command), 'POST', body);
