import * as v from 'valibot';
import { number, text } from '../../core/answers';
import { validWalletCents, walletMoney } from '../../ui/formats/money';
import { southAfrican } from '../../ui/formats/times';
import { validWalletCards, type WalletCard } from '../cards/savedCards';
import { type WalletSnapshot, walletClosingCents } from './walletSnapshot';

/** What a control of the wallet's page asks for. */
export type WalletAction =
  | 'funds'
  | 'refill'
  | 'cards'
  | 'card'
  | 'cash'
  | 'add-card'
  | 'personal'
  | 'business'
  | 'add-business'
  | 'shared';
export type OnWalletAction = (action: WalletAction, card?: WalletCard) => void;

/** What of a wallet can be shown. Whatever can't be relied on isn't, and counts as a failed read. */
export function readableWallet(wallet: WalletSnapshot, month: string) {
  const { balance, cards, autoRefill } = wallet;
  const cents = balance.data?.currency === 'ZAR' ? balance.data.balanceCents : null;
  const balanceCents = validWalletCents(cents) ? cents : null;

  const summary = wallet.month.data;
  const monthState = summary && summary.month !== month ? 'loading' : wallet.month.state;
  const closingCents = summary ? walletClosingCents(summary, month) : null;

  // One card that can't be read hides them all: the others would pass for the whole list.
  const shownCards: WalletCard[] | null = validWalletCards(cards.data) ? cards.data : null;

  const sections = Object.values(wallet);
  return {
    balanceCents,
    monthState,
    month: summary && closingCents !== null ? { ...summary, closingCents } : null,
    cards: shownCards,
    refill: refillStatus(autoRefill),
    failed:
      sections.some(({ state }) => state === 'error') ||
      (balance.state === 'ready' && balanceCents === null) ||
      (monthState === 'ready' && closingCents === null) ||
      (cards.state === 'ready' && !shownCards),
    incomplete: sections.some(({ state }) => state === 'unavailable'),
  };
}

function refillStatus({ state, data }: WalletSnapshot['autoRefill']) {
  if (typeof data?.enabled === 'boolean') return data.enabled ? 'On' : 'Off';
  return state === 'loading' ? 'Loading…' : 'Unavailable';
}

const entrySchema = v.fallback(
  v.looseObject({ id: text, entry_type: text, description: text, created_at: text, amount_cents: number }),
  {},
);
const titles: Readonly<Record<string, string>> = {
  CARD_SETUP_CREDIT: 'Card setup credit',
  FINAL_FARE_DECREASE: 'Final fare difference',
  RIDER_CANCELLATION_FEE: 'Cancellation fee',
};

const moment = southAfrican({
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});

/** A movement of the wallet, as a row says it. */
export function ledgerRow(entry: unknown) {
  const { id, entry_type: type, description, created_at, amount_cents: cents } = v.parse(entrySchema, entry);
  const at = Date.parse(created_at ?? '');
  return {
    id,
    title:
      titles[type ?? ''] ?? (description || type?.toLowerCase().replaceAll('_', ' ') || 'Wallet activity'),
    detail: Number.isFinite(at) ? `${moment.format(at)} SAST` : 'Date unavailable',
    amount: validWalletCents(cents) ? `${cents > 0 ? '+' : ''}${walletMoney(cents)}` : '—',
    isDebit: validWalletCents(cents) && cents < 0,
  };
}
