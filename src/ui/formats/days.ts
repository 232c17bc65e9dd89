import { serviceNow } from '../../core/serviceTime';

// Days are texts, YYYY-MM-DD, which sort as they are written. South Africa keeps UTC+2 all year.
const dayMs = 86_400_000;
const southAfrica = 2 * 3_600_000;

export type DriverRange = { from: string; to: string };

const dayText = (midnight: number) => new Date(midnight).toISOString().slice(0, 10);

/** The South African day of a moment. */
export const johannesburgDay = (now = serviceNow()) => dayText(now + southAfrica);

/** Today as the phone's own calendar has it. */
export const phoneDay = (now = new Date()) => dayText(now.getTime() - now.getTimezoneOffset() * 60_000);

/** Midnight UTC of a day that exists, else NaN. */
export function parseDate(day: string): number {
  if (!/^\d{4}-\d\d-\d\d$/.test(day)) return Number.NaN;
  const midnight = Date.parse(`${day}T00:00:00Z`);
  // Some engines read 30 February as a day in March.
  return Number.isFinite(midnight) && dayText(midnight) === day ? midnight : Number.NaN;
}

/** How many days a range holds, both ends counted. */
export const daysIn = (from: string, to: string) => (parseDate(to) - parseDate(from)) / dayMs + 1;

export const validDriverRange = (from: string, to: string, today = johannesburgDay(), maxDays = 31) =>
  Number.isFinite(parseDate(today)) &&
  from <= to &&
  to <= today &&
  // False as well when either end is no day.
  daysIn(from, to) <= maxDays;

/** A month, YYYY-MM, some months on. */
export function monthAfter(month: string, step: number) {
  const first = new Date(parseDate(`${month}-01`));
  first.setUTCMonth(first.getUTCMonth() + step);
  return first.toISOString().slice(0, 7);
}

/** The days of a month in whole weeks, from Monday unless told otherwise; cells outside the month are empty. */
export function monthCells(month: string, from: 'Monday' | 'Sunday' = 'Monday'): string[] {
  const first = parseDate(`${month}-01`);
  const before = (new Date(first).getUTCDay() + (from === 'Monday' ? 6 : 0)) % 7;
  const days = (parseDate(`${monthAfter(month, 1)}-01`) - first) / dayMs;
  return Array.from({ length: Math.ceil((before + days) / 7) * 7 }, (_, cell) => {
    const day = cell - before;
    return day >= 0 && day < days ? dayText(first + day * dayMs) : '';
  });
}

export const monthNames = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
] as const;

/** A month as calendars and lists head it, such as March 2027. */
export const monthLabel = (month: string): string =>
  `${monthNames[Number(month.slice(5, 7)) - 1]} ${Number(month.slice(0, 4))}`;
