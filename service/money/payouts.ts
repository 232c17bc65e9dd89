import { randomUUID } from 'node:crypto';
import { timestamp } from '../core/clock.ts';
import { table } from '../core/store.ts';
import { notifyDriver, writeToInbox } from '../notices.ts';
import { onFile } from '../onboarding/onFile.ts';
import type { User } from '../world.ts';
import { creditsOf } from './earnings.ts';

/** What a payout comes from. Cash is with the driver already, and so are the service's fees in it: they come off the rest. */
type Basis = { earned_beyond_cash_cents: number; cash_fees_cents: number };

type Payout = Basis & {
  id: string;
  driver: string;
  amount_cents: number;
  requested_at: string;
  payout_status: 'PROCESSING' | 'PAID';
  account_last4: string;
  reference: string;
  /** The credits that it settles, those of cash rides too, whose fee it holds back. */
  settlement_ids: string[];
};

const payouts = table<Payout>('payouts');

/** The latest first. */
export const payoutsOf = (driver: User) =>
  [...payouts.values()].filter((payout) => payout.driver === driver.id).reverse();

/** What the driver has earned and not received. */
function due(driver: User) {
  const paid = payoutsOf(driver);
  const settled = new Set(paid.flatMap(({ settlement_ids }) => settlement_ids));
  const credits = Map.groupBy(creditsOf(driver), ({ id }) => (settled.has(id) ? 'settled' : 'open'));
  const open = credits.get('open') ?? [];
  // Cash that comes late changes what a trip has earned, even after its payout.
  const late = sum((credits.get('settled') ?? []).map(beyondCash)) - sum(paid.map(cents));
  const parts = [...open.map(beyondCash), late];
  const basis: Basis = {
    earned_beyond_cash_cents: sum(parts.filter((part) => part > 0)),
    cash_fees_cents: sum(parts.filter((part) => part < 0).map((part) => -part)),
  };
  return { open, basis, cents: sum(parts) };
}

const cents = ({ amount_cents }: { amount_cents: number }) => amount_cents;
const beyondCash = (credit: { amount_cents: number; cash_cents: number }) =>
  credit.amount_cents - credit.cash_cents;
const sum = (all: number[]) => all.reduce((total, each) => total + each, 0);

const lastDigits = (driver: User) => onFile(driver).payout?.account_number.slice(-4);

export function payoutRecord(driver: User) {
  const all = payoutsOf(driver);
  const digits = lastDigits(driver);
  const { basis, cents: available } = due(driver);
  return {
    available_balance_verified: true,
    available_for_payout_cents: Math.max(0, available),
    ...basis,
    processing_cents: sum(all.filter(({ payout_status }) => payout_status === 'PROCESSING').map(cents)),
    pending_clearance_cents: 0,
    accounts: digits ? [{ is_default: true, account_number_last4: digits }] : [],
    payouts: all,
  };
}

/**
 * Pays what is due, be it nothing. A payout that the bank still works on is finished first. A driver without a bank
 * account on file gets none.
 */
export function payOut(driver: User, status: Payout['payout_status']): Payout | null {
  const waiting = payoutsOf(driver).find(({ payout_status }) => payout_status === 'PROCESSING');
  if (waiting && status === 'PAID') {
    waiting.payout_status = 'PAID';
    return tell(driver, waiting);
  }
  const { open, basis, cents } = due(driver);
  const account_last4 = lastDigits(driver);
  if (!account_last4) return null;
  const id = randomUUID();
  const payout: Payout = {
    id,
    driver: driver.id,
    amount_cents: Math.max(0, cents),
    ...basis,
    requested_at: timestamp(),
    payout_status: status,
    account_last4,
    reference: `VURO-${id.slice(0, 8).toUpperCase()}`,
    // The fees of cash rides that nothing covers yet are held back from a later one.
    settlement_ids: cents < 0 ? [] : open.map((credit) => credit.id),
  };
  payouts.set(id, payout);
  return tell(driver, payout);
}

function tell(driver: User, payout: Payout): Payout {
  const sent = payout.payout_status === 'PAID' ? 'Your earnings were paid out' : 'Your payout is on its way';
  const title = payout.amount_cents ? sent : 'Nothing was due to be paid out';
  const body = explain(payout);
  writeToInbox(driver, { kind: 'UPDATES', title, body, target_kind: 'PAYOUT', target_id: payout.id });
  notifyDriver(driver, { category: 'PAYMENT', title, body, target_kind: 'PAYOUT' });
  return payout;
}

const rand = (cents: number) => `R${(cents / 100).toFixed(2)}`;

function explain({ amount_cents, account_last4, ...basis }: Payout): string {
  const { earned_beyond_cash_cents: earned, cash_fees_cents: fees } = basis;
  const sent = amount_cents ? `${rand(amount_cents)} to your bank account ending in ${account_last4}.` : '';
  if (!fees) return sent || 'No earnings are waiting to be paid out.';
  const why = `Apart from cash you earned ${rand(earned)}. Fees from your cash trips come to ${rand(fees)}.`;
  const later = fees > earned ? `${rand(fees - earned)} comes off your next payout.` : '';
  return [sent, why, later].filter(Boolean).join(' ');
}
