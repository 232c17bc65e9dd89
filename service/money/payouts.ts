import { randomUUID } from 'node:crypto';
import { timestamp } from '../core/clock.ts';
import { table } from '../core/store.ts';
import { notifyDriver, writeToInbox } from '../notices.ts';
import { onFile } from '../onboarding/onFile.ts';
import type { User } from '../world.ts';
import { creditsOf } from './earnings.ts';

type Payout = {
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

/**
 * What the driver has earned and not received. Cash from riders is with the driver already, and so are the service's
 * fees in it. Cash that comes late changes what a trip has earned, even after its payout.
 */
function due(driver: User) {
  const paid = payoutsOf(driver);
  const settled = new Set(paid.flatMap(({ settlement_ids }) => settlement_ids));
  const credits = creditsOf(driver);
  const earned = credits.reduce((sum, { amount_cents, cash_cents }) => sum + amount_cents - cash_cents, 0);
  return {
    open: credits.filter(({ id }) => !settled.has(id)),
    cents: paid.reduce((rest, { amount_cents }) => rest - amount_cents, earned),
  };
}

const lastDigits = (driver: User) => onFile(driver).payout?.account_number.slice(-4);

export function payoutRecord(driver: User) {
  const all = payoutsOf(driver);
  const digits = lastDigits(driver);
  return {
    available_balance_verified: true,
    available_for_payout_cents: Math.max(0, due(driver).cents),
    processing_cents: all
      .filter(({ payout_status }) => payout_status === 'PROCESSING')
      .reduce((sum, { amount_cents }) => sum + amount_cents, 0),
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
  const { open, cents } = due(driver);
  const account_last4 = lastDigits(driver);
  if (!account_last4) return null;
  const id = randomUUID();
  const payout: Payout = {
    id,
    driver: driver.id,
    amount_cents: Math.max(0, cents),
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
  const { amount_cents, payout_status, account_last4 } = payout;
  const sent = payout_status === 'PAID' ? 'Your earnings were paid out' : 'Your payout is on its way';
  const title = amount_cents ? sent : 'Nothing was due to be paid out';
  const body = `R${(amount_cents / 100).toFixed(2)} to your bank account ending in ${account_last4}.`;
  writeToInbox(driver, { kind: 'UPDATES', title, body, target_kind: 'PAYOUT', target_id: payout.id });
  notifyDriver(driver, { category: 'PAYMENT', title, body, target_kind: 'PAYOUT' });
  return payout;
}
