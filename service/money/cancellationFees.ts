import { afterStep } from '../trip/machine.ts';
import type { Job } from '../world.ts';
import { paidAt } from './cardRide.ts';
import { entriesOf, move, walletOf } from './ledger.ts';

const accountOf = (job: Job) => `fee ${job.id}`;

/** What calling a ride off costs stands in its rider's wallet, where no card has paid it: also if that is then below zero. */
afterStep((job, step) => {
  const fee = job.cancellation_fee_cents ?? 0;
  if (step !== 'cancel' || fee === 0 || job.payment_method === 'FAMILY_WALLET' || paidAt(job, fee)) return;
  const reason = { entry_type: 'RIDER_CANCELLATION_FEE', description: 'Cancellation fee' };
  move(walletOf({ id: job.rider_user_id }), accountOf(job), fee, reason);
});

/** When the fee of a cancelled ride came into its rider's wallet; null if it never did. */
export const postedAt = (job: Job): string | null => entriesOf(accountOf(job))[0]?.created_at ?? null;
