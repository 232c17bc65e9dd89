import * as v from 'valibot';
import { listOf, text } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { appApi, hosts } from '../../../core/build';
import { parseDate, phoneDay } from '../../../ui/formats/days';

const any = v.optional(v.unknown());

const transaction = v.looseObject({
  id: any,
  /** MEMBERSHIP, SERVICE_FEE or something else. */
  type: any,
  description: text,
  amount_cents: any,
  status: any,
  created_at: text,
  reference: text,
  payment_method: any,
  period_start: text,
  period_end: text,
  failure_reason: any,
  receipt_url: any,
});
export type PaymentTransaction = v.InferOutput<typeof transaction>;

const schema = v.looseObject({
  ok: v.literal(true),
  transactions: v.pipe(
    v.array(v.unknown()),
    v.transform((all) => v.parse(listOf(transaction), all)),
  ),
  next_cursor: text,
  service_fee_history_available: any,
  older_history_may_be_missing: any,
});
export type HistoryPage = v.InferOutput<typeof schema>;

type HistoryType = 'ALL' | 'MEMBERSHIP' | 'SERVICE_FEE';
export type HistoryRange = 'ALL' | 'THIS_MONTH' | 'LAST_3' | 'LAST_6' | 'CUSTOM';
export type HistoryFilter = {
  type: HistoryType;
  range: HistoryRange;
  /** The days of a range of the driver's own. */
  days: { from: string; to: string } | null;
};

export function historyQuery({ type, range, days }: HistoryFilter): string {
  const own = range === 'CUSTOM' && days ? `&from=${days.from}&to=${days.to}` : '';
  return `limit=25&type=${type}&range=${range}${own}`;
}

/** Null when the answer isn't whole. */
export async function readHistory(
  api: ApiClient,
  query: string,
  cursor?: string,
): Promise<HistoryPage | null> {
  const more = cursor ? `&cursor=${encodeURIComponent(cursor)}` : '';
  const read = v.safeParse(schema, await api.request(`/v1/driver/portal/payment-history?${query}${more}`));
  return read.success ? read.output : null;
}

/** Days that exist, in order, and none to come. */
export const isRange = (from: string, to: string, today = phoneDay()): boolean =>
  !Number.isNaN(parseDate(from)) && !Number.isNaN(parseDate(to)) && from <= to && to <= today;

/** The latest page, then what was loaded before and isn't on it: a new payment pushes none out. */
export function withLoaded(
  latest: readonly PaymentTransaction[],
  loaded: readonly PaymentTransaction[],
): PaymentTransaction[] {
  const ids = new Set(latest.map(({ id }) => id));
  return [...latest, ...loaded.filter(({ id }) => !ids.has(id))];
}

/** A receipt opens from the backend and the card provider only. */
export function receiptAddress(address: unknown, home = appApi.base): string | null {
  if (typeof address !== 'string') return null;
  const lower = address.toLowerCase();
  const [, host = ''] = /^https:\/\/([a-z\d.-]+)\//.exec(lower) ?? [];
  return lower.startsWith(`${home.toLowerCase()}/`) || host.endsWith(`.${hosts.cards}`) ? address : null;
}
