import * as v from 'valibot';
import { flag, listOf, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import type { DriverRange } from '../../ui/formats/days';
import { timeZA } from '../../ui/formats/times';
import type { IconName } from '../../ui/Icon';

// Amounts are whole cents; one that is missing shows as such, never as nothing earned.

const part = <S extends v.GenericSchema>(schema: S) => v.fallback(v.nullish(schema), undefined);

const creditSchema = v.looseObject({
  id: v.string(),
  kind: text,
  amount_cents: number,
  posted_at: text,
  description: text,
  job_id: text,
  included_in_trip_settlement: flag,
});
/** Something that was credited to the driver. */
export type EarningsCredit = v.InferOutput<typeof creditSchema>;

const earningsSchema = v.looseObject({
  totals: part(
    v.looseObject({
      total_credited_cents: number,
      trip_fares_cents: number,
      service_fees_cents: number,
      booking_fees_cents: number,
      net_trip_earnings_cents: number,
      verified_tips_cents: number,
      verified_bonuses_cents: number,
      verified_adjustments_cents: number,
      tips_already_included_cents: number,
    }),
  ),
  items: listOf(creditSchema),
  completed_settled_trips: number,
  tips_live_verified: flag,
  bonuses_live_verified: flag,
});
export type DriverEarnings = v.InferOutput<typeof earningsSchema>;

/** Cash is with the driver already, and so are the fees in it: they come off what was earned otherwise. */
const basis = { earned_beyond_cash_cents: number, cash_fees_cents: number };

const payoutSchema = v.looseObject({
  id: v.string(),
  amount_cents: number,
  ...basis,
  requested_at: text,
  payout_status: text,
  account_last4: text,
  reference: text,
});
export type DriverPayout = v.InferOutput<typeof payoutSchema>;

const payoutsSchema = v.looseObject({
  available_balance_verified: flag,
  available_for_payout_cents: number,
  ...basis,
  processing_cents: number,
  pending_clearance_cents: number,
  accounts: listOf(v.looseObject({ is_default: flag, account_number_last4: text })),
  /** The latest first. */
  payouts: listOf(payoutSchema),
});
export type DriverPayouts = v.InferOutput<typeof payoutsSchema>;
export type PayoutBasis = Pick<DriverPayouts, keyof typeof basis>;

type Api = Pick<ApiClient, 'request'>;

export type Period = 'today' | 'week' | 'custom';
export type Dates = { period: Period; range: DriverRange | null };

export const earningsPath = ({ period, range }: Dates) =>
  `/v1/driver/next/earnings?period=${period}${period === 'custom' && range ? `&from=${range.from}&to=${range.to}` : ''}`;

export const loadEarnings = async (api: Api, path: string) =>
  readAnswer(earningsSchema, await api.request(path));
export const loadPayouts = async (api: Api) =>
  readAnswer(payoutsSchema, await api.request('/v1/driver/next/payouts'));

const onePayout = v.looseObject({ payout: payoutSchema, settlement_ids: listOf(v.string()) });
export const loadPayout = async (api: Api, id: string) =>
  readAnswer(onePayout, await api.request(`/v1/driver/next/payouts/${encodeURIComponent(id)}`));

export const rangeText = ({ from, to }: DriverRange) => `${from} – ${to}`;

export const datesLabel = ({ period, range }: Dates) =>
  period === 'today' ? 'Today' : period === 'week' ? 'This week' : range ? rangeText(range) : 'Custom dates';

const kinds = {
  TRIP: { label: 'Trip', icon: 'car' },
  TIP: { label: 'Tip credited', icon: 'heart' },
  BONUS: { label: 'Bonus credited', icon: 'gift' },
  ADJUSTMENT: { label: 'Adjustment', icon: 'sliders' },
} as const satisfies Record<string, { label: string; icon: IconName }>;
export type CreditKind = keyof typeof kinds;

export const kindOf = ({ kind }: EarningsCredit) => kinds[kind as CreditKind] ?? kinds.TRIP;

export const creditTitle = (credit: EarningsCredit) =>
  `${kindOf(credit).label} · ${timeZA(credit.posted_at)}`;
