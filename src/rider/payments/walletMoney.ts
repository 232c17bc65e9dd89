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

const southAfrica = 2 * 3_600_000;

/** The month of an instant in South Africa, such as 2027-01: these sort in order of time. */
export const walletMonthKey = (time = Date.now()): string =>
  new Date(time + southAfrica).toISOString().slice(0, 7);

const readKey = (key: string) => ({ year: Number(key.slice(0, 4)), month: Number(key.slice(5)) });

export function moveWalletMonth(key: string, by: number): string {
  const { year, month } = readKey(key);
  return new Date(Date.UTC(year, month - 1 + by)).toISOString().slice(0, 7);
}

export function walletMonthLabel(key: string): string {
  const { year, month } = readKey(key);
  return `${monthNames[month - 1]} ${year}`;
}
