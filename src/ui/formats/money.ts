// How amounts read. All are whole cents. Each form belongs to its pages, and says its own words where none is known.

const plain = (cents: number) => `R${(cents / 100).toFixed(2)}`;

/** On rides and parcels, for riders and drivers: R1250.00 */
export const money = (cents: number | null | undefined) =>
  cents == null ? '—' : `${cents < 0 ? '−' : ''}${plain(Math.abs(cents))}`;

/** The same in a narrow row, where whole rand lose their cents: R1250 */
export const shortMoney = (cents: number | null | undefined) => money(cents).replace(/\.00$/, '');

/** On the pages of a rider's wallet: R1,250.00 */
export function walletMoney(cents: number): string {
  const size = Math.abs(cents);
  const rest = size % 100;
  const rands = `${(size - rest) / 100}`.replace(/\B(?=(\d{3})+$)/g, ',');
  return `${cents < 0 ? '−' : ''}R${rands}.${`${rest}`.padStart(2, '0')}`;
}
/** The same without cents that are none: R1,250 */
export const shortWalletMoney = (cents: number) => walletMoney(cents).replace(/\.00$/, '');

export const validWalletCents = (value: unknown): value is number => Number.isSafeInteger(value);

const southAfrican = new Intl.NumberFormat('en-ZA', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** In a driver's earnings, as South African phones write it: R1 250,00 */
export const zar = (cents: unknown) =>
  Number.isSafeInteger(cents) ? `R${southAfrican.format((cents as number) / 100)}` : 'Unavailable';

/** Behind the figures of a driver's home: an amount that is missing is never shown as nothing. */
export const centsText = (cents: unknown) =>
  typeof cents === 'number' && Number.isFinite(cents) ? money(cents) : 'Not available';

/** On the pages of a driver's membership, where nothing is below zero. */
export const amountText = (cents: unknown) =>
  Number.isSafeInteger(cents) && (cents as number) >= 0 ? plain(cents as number) : 'Not available';

/** Within a sentence about a card's charge. */
export const rands = (cents: number | null | undefined) =>
  typeof cents === 'number' ? plain(cents) : 'an unknown amount';
