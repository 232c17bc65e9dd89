import * as v from 'valibot';
import { flag, listOf, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { endOf, type Job } from '../../core/records/trip';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { zar } from '../../ui/formats/money';

const part = <S extends v.GenericSchema>(schema: S) => v.fallback(v.nullish(schema), undefined);

const tipSchema = v.looseObject({
  /** A live payment has confirmed it. */
  live_integration_verified: flag,
  credited_cents: number,
  payment_method: text,
  status: text,
  entries: listOf(
    v.looseObject({
      id: v.string(),
      credited_at: text,
      included_in_settlement: flag,
      amount_cents: number,
    }),
  ),
});

const earningsSchema = v.looseObject({
  /** Absent until the trip's money is settled; 0 is an amount. */
  total_credited_cents: number,
  breakdown: part(
    v.looseObject({
      fare_cents: number,
      commission_cents: number,
      booking_fee_cents: number,
      net_fare_earnings_cents: number,
    }),
  ),
  tip: part(tipSchema),
  bonus_credited_cents: number,
  adjustment_credited_cents: number,
  /** The part of the tips that is in the net fare already. */
  tips_already_included_cents: number,
  total_includes_tip: flag,
});
/** What one trip has brought its driver, as it is recorded. */
export type DriverTripEarnings = v.InferOutput<typeof earningsSchema>;

export const loadTripEarnings = async (api: Pick<ApiClient, 'request'>, id: string) =>
  readAnswer(earningsSchema, await api.request(`/v1/driver/next/trips/${encodeURIComponent(id)}/earnings`));

/** The tip in cents; 0 unless a live payment has confirmed one. */
export function verifiedTip({ tip }: Pick<DriverTripEarnings, 'tip'> = {}): number {
  const cents = tip?.live_integration_verified === true ? (tip.credited_cents ?? 0) : 0;
  return Math.max(0, cents);
}

export const recordedTotal = (earnings: DriverTripEarnings | undefined) =>
  earnings?.total_credited_cents == null ? 'Settlement pending' : zar(earnings.total_credited_cents);

export const categoryLabel = ({ service_code, vehicle_tier_code }: Job) =>
  service_code === 'SEND' ? 'Parcel' : rideTierLabel(vehicle_tier_code);

export function tripDuration(job: Partial<Job>): string {
  const seconds = Math.floor((Date.parse(endOf(job) ?? '') - Date.parse(job.started_at ?? '')) / 1000);
  if (!(seconds >= 0)) return 'Not recorded';
  const hours = Math.floor(seconds / 3600);
  return `${hours ? `${hours}h ` : ''}${Math.floor((seconds % 3600) / 60)} min`;
}
