import { type DriverRange, johannesburgDay } from '../../ui/formats/days';
import type { DriverPayout } from './earningsRecords';

export type PayoutFilter = { status: 'All' | 'PROCESSING' | 'PAID'; range: DriverRange | null };

export function fitsPayout({ payout_status, requested_at }: DriverPayout, { status, range }: PayoutFilter) {
  if (status !== 'All' && payout_status !== status) return false;
  if (!range) return true;
  const at = Date.parse(requested_at ?? '');
  if (!Number.isFinite(at)) return false;
  const day = johannesburgDay(at);
  return day >= range.from && day <= range.to;
}
