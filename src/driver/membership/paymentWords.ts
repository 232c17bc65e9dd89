import { parseDate } from '../../ui/formats/days';

// How the pages about membership and payments word what the backend answers. It may use words that this app doesn't
// know: they read as something that is true in any case.

const day = new Intl.DateTimeFormat('en-ZA', {
  timeZone: 'UTC',
  day: 'numeric',
  month: 'short',
  year: 'numeric',
});

/** The day as it was written, whatever the phone's time zone. */
export function shortDate(value: unknown): string {
  const at = typeof value === 'string' ? parseDate(value.slice(0, 10)) : Number.NaN;
  return Number.isNaN(at) ? 'Not available' : day.format(at);
}

export const paidPeriod = (from: unknown, to: unknown, none: string): string =>
  from && to ? `${shortDate(from)} – ${shortDate(to)}` : none;

const membership = 'Vuro Monthly Membership';
const commission = 'Commission Plan';

export function planName(code: unknown): string {
  const word = `${code ?? ''}`.toUpperCase();
  if (/MONTH|SUBSCRIPTION/.test(word)) return membership;
  return /COMMISSION|PAY_PER_TRIP/.test(word) ? commission : 'Not available';
}

/**
 * The plan in force. A code that names both commission and membership means commission, for which nobody pays in
 * advance.
 */
export const activePlan = (code: unknown): string =>
  /COMMISSION/i.test(`${code}`) ? commission : planName(code);
export const isMembership = (code: unknown): boolean => activePlan(code) === membership;

const brands = /^(visa|mastercard|amex|american express|verve)$/i;
export const cardBrand = (brand: unknown): string =>
  typeof brand === 'string' && brands.test(brand) ? brand : 'Card';

export const isLast4 = (digits: unknown): digits is string =>
  typeof digits === 'string' && /^\d{4}$/.test(digits);

/** A good word counts only where it begins: UNPAID is not paid, and INACTIVE is not active. */
const begins = (word: string, ...words: string[]) =>
  new RegExp(`(?:^|[^A-Z])(?:${words.join('|')})`).test(word);
const isNot = (word: string) => /(?:^|[^A-Z])NOT(?:[^A-Z]|$)/.test(word);

export function membershipLabel(status: unknown): string {
  const word = `${status ?? ''}`.toUpperCase();
  if (/CANCEL.*SCHED/.test(word)) return 'Cancellation Scheduled';
  if (begins(word, 'EXPIRED', 'ENDED')) return 'Expired';
  if (/SCHEDULED|FUTURE/.test(word)) return 'Scheduled';
  if (/FAILED|DECLINED/.test(word)) return 'Payment Failed';
  return begins(word, 'ACTIVE', 'PAID') && !isNot(word) ? 'Membership Active' : 'Not Subscribed';
}

export type PaymentStatus = 'Successful' | 'Processing' | 'Failed' | 'Refunded' | 'Cancelled' | 'Unconfirmed';

export function paymentStatus(status: unknown): PaymentStatus {
  const word = `${status ?? ''}`.toUpperCase();
  const failed = /FAILED|DECLINED|REQUIRES_PAYMENT|UNSUCCESSFUL/.test(word);
  if (!failed && !isNot(word) && begins(word, 'SUCCESS', 'PAID', 'COMPLETE')) return 'Successful';
  if (/PENDING|PROCESS/.test(word)) return 'Processing';
  if (failed) return 'Failed';
  if (/REFUND/.test(word)) return 'Refunded';
  return /CANCEL/.test(word) ? 'Cancelled' : 'Unconfirmed';
}

export function paymentMethod(method: unknown): string {
  if (typeof method !== 'string') return 'Not available';
  const [digits] = /\d{4}(?=\s*$)/.exec(method) ?? [];
  const [brand = 'Card'] = /visa|mastercard|amex|verve/i.exec(method) ?? [];
  if (digits) return `${brand} •••• ${digits}`;
  return /card/i.test(method) ? 'Card (details unavailable)' : 'Payment method unavailable';
}
