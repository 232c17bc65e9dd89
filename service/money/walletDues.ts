import { afterStep } from '../trip/machine.ts';
import type { Job } from '../world.ts';
import { paidAt } from './cardRide.ts';
import { type Entry, entriesOf, move, walletOf } from './ledger.ts';

const accountOf = (job: Job) => `fee ${job.id}`;

/**
 * For money that is due once rider and driver have parted, such as the fee of a cancelled ride. If no card has paid it,
 * it comes from the rider's wallet, which may fall below zero by it.
 */
export function takeFromWallet(job: Job, cents: number, reason: Pick<Entry, 'entry_type' | 'description'>) {
  if (cents === 0 || job.payment_method === 'FAMILY_WALLET' || paidAt(job, cents)) return;
  move(walletOf({ id: job.rider_user_id }), accountOf(job), cents, reason);
}

afterStep((job, step) => {
  const reason = { entry_type: 'RIDER_CANCELLATION_FEE', description: 'Cancellation fee' };
  if (step === 'cancel') takeFromWallet(job, job.cancellation_fee_cents ?? 0, reason);
});

/** When the fee of a cancelled ride came into its rider's wallet; null if it never did. */
export const postedAt = (job: Job): string | null => entriesOf(accountOf(job))[0]?.created_at ?? null;
