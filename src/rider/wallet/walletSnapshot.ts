import { johannesburgDay, monthLabel } from '../../ui/formats/days';
import { validWalletCents } from '../../ui/formats/money';
import type { WalletCard } from '../cards/savedCards';

/** One part of the wallet. After a failed read, `data` is what was known before. */
export type WalletSection<T> = { state: 'loading' | 'ready' | 'error' | 'unavailable'; data?: T };

/** What one month added to the wallet and took from it. */
export type WalletMonth = {
  month: string;
  currency: string;
  openingCents: number;
  addedCents: number;
  spentCents: number;
  refundCents: number;
  adjustmentCents: number;
  movementCount: number;
};

export type WalletSnapshot = {
  balance: WalletSection<{ currency: string; balanceCents: number }>;
  month: WalletSection<WalletMonth>;
  cards: WalletSection<WalletCard[]>;
  autoRefill: WalletSection<{ enabled: boolean }>;
  /** The latest movements, as the service sends them. */
  recent: WalletSection<unknown[]>;
};
export type WalletReader = (month: string) => Promise<WalletSnapshot>;

/** What was left at the end of the month; null for a summary that can't be relied on. */
export function walletClosingCents(summary: WalletMonth, key: string): number | null {
  const { openingCents, addedCents, spentCents, refundCents, adjustmentCents, movementCount } = summary;
  const gains = [addedCents, spentCents, refundCents, movementCount];
  if (summary.month !== key || summary.currency !== 'ZAR') return null;
  if (![openingCents, adjustmentCents, ...gains].every(validWalletCents)) return null;
  if (gains.some((value) => value < 0)) return null;
  const closing = openingCents + addedCents - spentCents + refundCents + adjustmentCents;
  return validWalletCents(closing) ? closing : null;
}

export const unavailableWallet = (): WalletSnapshot => ({
  balance: { state: 'unavailable' },
  month: { state: 'unavailable' },
  cards: { state: 'unavailable' },
  autoRefill: { state: 'unavailable' },
  recent: { state: 'unavailable' },
});

/** While a read runs, what is known stays on show, except for another month's figures. */
export function walletPending(wallet: WalletSnapshot, key: string): WalletSnapshot {
  const pending = <T>(section: WalletSection<T>): WalletSection<T> =>
    section.data === undefined ? { state: 'loading' } : section;
  return {
    balance: pending(wallet.balance),
    month: wallet.month.data?.month === key ? wallet.month : { state: 'loading' },
    cards: pending(wallet.cards),
    autoRefill: pending(wallet.autoRefill),
    recent: pending(wallet.recent),
  };
}

export function walletReadFailed(wallet: WalletSnapshot, key: string): WalletSnapshot {
  const failed = <T>({ data }: WalletSection<T>): WalletSection<T> =>
    data === undefined ? { state: 'error' } : { state: 'error', data };
  return {
    balance: failed(wallet.balance),
    month: wallet.month.data?.month === key ? failed(wallet.month) : { state: 'error' },
    cards: failed(wallet.cards),
    autoRefill: failed(wallet.autoRefill),
    recent: failed(wallet.recent),
  };
}

/** A read that failed in part: what was known of that part stays. */
export function walletRead(wallet: WalletSnapshot, next: WalletSnapshot, key: string): WalletSnapshot {
  const known = walletReadFailed(wallet, key);
  const read = <T>(section: WalletSection<T>, before: WalletSection<T>): WalletSection<T> =>
    section.state === 'error' && section.data === undefined ? before : section;
  return {
    balance: read(next.balance, known.balance),
    month: read(next.month, known.month),
    cards: read(next.cards, known.cards),
    autoRefill: read(next.autoRefill, known.autoRefill),
    recent: read(next.recent, known.recent),
  };
}

/** The month of an instant in South Africa, such as 2027-01: these sort in order of time. */
export const walletMonthKey = (time?: number): string => johannesburgDay(time).slice(0, 7);
export const walletMonthLabel = monthLabel;
