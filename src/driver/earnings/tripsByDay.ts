import * as v from 'valibot';
import { listOf, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { endOf, isCompleted, type Job } from '../../core/records/trip';
import { type DriverRange, johannesburgDay, parseDate } from '../../ui/formats/days';

export type TripChip = 'All' | 'Completed' | 'Cancelled';
export type TripFilter = { chip: TripChip; range: DriverRange | null };

/** The South African day of a trip; empty where its time can't be read. */
function dayOf(job: Job): string {
  const time = Date.parse(endOf(job) ?? '');
  return Number.isFinite(time) ? johannesburgDay(time) : '';
}

const fits = (job: Job, day: string, { chip, range }: TripFilter) =>
  ((isCompleted(job) && chip !== 'Cancelled') || (job.job_status === 'CANCELLED' && chip !== 'Completed')) &&
  day !== '' &&
  (!range || (day >= range.from && day <= range.to));

/**
 * The finished trips that fit, the latest first, each under its day. Parcels are among them: late cash for one is
 * recorded on its page, to which nothing else leads.
 */
export function tripsByDay(jobs: readonly Job[], filter: TripFilter): [day: string, jobs: Job[]][] {
  const dated = jobs
    .map((job) => ({ job, day: dayOf(job), at: Date.parse(endOf(job) ?? '') }))
    .filter(({ job, day }) => fits(job, day, filter))
    .sort((one, other) => other.at - one.at);
  return [...Map.groupBy(dated, ({ day }) => day)].map(([day, trips]) => [day, trips.map(({ job }) => job)]);
}

/** Whether the range may hold trips that weren't loaded yet. The backend sends those first that ended last. */
export const mayHoldMore = (jobs: readonly Job[], range: DriverRange | null) => {
  const last = Date.parse(endOf(jobs.at(-1) ?? {}) ?? '');
  return !range || !Number.isFinite(last) || johannesburgDay(last) >= range.from;
};

// A day is midnight UTC here, so that no phone's zone moves it.
const shortDay = new Intl.DateTimeFormat('en-ZA', { timeZone: 'UTC', day: 'numeric', month: 'short' });
const weekday = new Intl.DateTimeFormat('en-ZA', { timeZone: 'UTC', weekday: 'long' });
const dayMs = 86_400_000;

export function dayHeading(day: string, today = johannesburgDay()): string {
  const at = parseDate(day);
  const name = { 0: 'Today', [dayMs]: 'Yesterday' }[parseDate(today) - at] ?? weekday.format(at);
  return `${name} · ${shortDay.format(at)}`;
}

export const rangeLabel = (range: DriverRange | null) =>
  range ? [range.from, range.to].map((day) => shortDay.format(parseDate(day))).join(' – ') : 'All dates';

const walletSchema = v.looseObject({
  recent_settlements: listOf(
    v.looseObject({
      job_id: v.string(),
      settlement_status: text,
      driver_earnings_cents: number,
    }),
  ),
});

/** What the latest trips have brought, by trip; undefined where that isn't settled. */
export type RecordedEarnings = ReadonlyMap<string, number | undefined>;

export async function loadRecordedEarnings(api: Pick<ApiClient, 'request'>): Promise<RecordedEarnings> {
  const { recent_settlements } = readAnswer(walletSchema, await api.request('/v1/driver/wallet'));
  const earned = new Map<string, number | undefined>();
  for (const { job_id, settlement_status, driver_earnings_cents: cents } of recent_settlements) {
    const posted = settlement_status === 'DIRECT_POSTED' && Number.isSafeInteger(cents);
    if (posted || !earned.has(job_id)) earned.set(job_id, posted ? Number(cents) : undefined);
  }
  return earned;
}

/** The oldest trip of which the wallet still tells. Those before it were settled long ago. */
export function oldestRecorded(jobs: readonly Job[], earned: RecordedEarnings): number {
  const times = jobs.filter(({ id }) => earned.has(id)).map((job) => Date.parse(endOf(job) ?? ''));
  return times.length > 0 ? times.reduce((one, other) => Math.min(one, other)) : 0;
}
