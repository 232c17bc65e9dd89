import { johannesburgDay } from './driverDays';

/** Whole cents as the wallet's pages show them, such as R1,250.00; the compact form drops cents that are none. */
export function walletMoney(cents: number, compact = false): string {
  const size = Math.abs(cents);
  const rest = size % 100;
  const rands = `${(size - rest) / 100}`.replace(/\B(?=(\d{3})+$)/g, ',');
  const decimals = compact && rest === 0 ? '' : `.${`${rest}`.padStart(2, '0')}`;
  return `${cents < 0 ? '−' : ''}R${rands}${decimals}`;
}

export const validWalletCents = (value: unknown): value is number => Number.isSafeInteger(value);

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

/** The month of an instant in South Africa, such as 2027-01: these sort in order of time. */
export const walletMonthKey = (time?: number): string => johannesburgDay(time).slice(0, 7);

export const walletMonthLabel = (key: string): string =>
  `${monthNames[Number(key.slice(5)) - 1]} ${Number(key.slice(0, 4))}`;
