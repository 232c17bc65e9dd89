import { randomUUID } from 'node:crypto';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { afterStep } from '../trip/machine.ts';
import { type Job, type User, users } from '../world.ts';
import { type Charge, charge, isOpen, readConsent, settle } from './charges.ts';
import { balanceOf, cardAccount, entriesOf, move, walletOf } from './ledger.ts';

// What a ride costs its rider's card: one charge once a driver accepts, and what the end of the ride makes of it.

export const rideTerms = 'VURO_TRIP_CHARGE_ON_ACCEPT_1';
const adjustmentTerms = 'VURO_TRIP_FARE_ADJUSTMENT_1';

type CardRide = {
  /** The card that the rider agreed to have charged next. */
  card: string;
  /** A released ride waits for a new consent, and one with a pending charge for the bank. */
  status: 'READY' | 'CHARGE_PENDING' | 'RELEASED';
  fare: Charge | null;
  adjustment: Charge | null;
  refund: { id: string; amount_cents: number } | null;
};

const rides = table<CardRide>('card rides');
const accountOf = (job: Job) => `ride ${job.id}`;
const riderOf = (job: Job) => users.get(job.rider_user_id) as User;

export function cardRideOf(job: Job): CardRide {
  const ride = rides.get(job.id);
  if (!ride) throw new Refusal(404, 'PAYSTACK_TRIP_LIVE_NOT_FOUND');
  return ride;
}

export function agreeToCard(job: Job, card: string) {
  rides.set(job.id, { card, status: 'READY', fare: null, adjustment: null, refund: null });
}

/**
 * Whether the driver may stay: the ride is paid as agreed, or the bank still thinks about it. What was paid for an earlier
 * driver holds for the next one, too.
 */
export function payOnAcceptance(job: Job): boolean {
  const ride = rides.get(job.id);
  if (!ride || ride.fare?.state === 'PAID') return true;
  const reason = { entry_type: 'RIDE_FARE', description: 'Ride fare' };
  ride.fare = charge(riderOf(job), ride.card, job.quoted_total_cents, accountOf(job), reason);
  return follow(ride, ride.fare);
}

/** Tells whether the ride can go on. */
function follow(ride: CardRide, fare: Charge): boolean {
  ride.status = isOpen(fare) ? 'CHARGE_PENDING' : fare.state === 'PAID' ? 'READY' : 'RELEASED';
  return ride.status !== 'RELEASED';
}

/** The charge for which the bank still has to say something: for the fare, before which no ride starts, or the rest. */
export function openCharge(job: Job): Charge | undefined {
  const { fare, adjustment } = rides.get(job.id) ?? {};
  return [fare, adjustment].find(isOpen) ?? undefined;
}

/** The bank has decided. Tells whether the ride can go on. */
export function decideCharge(job: Job, outcome: { paid: boolean }): boolean {
  const charge = openCharge(job);
  if (!charge) return true;
  settle(charge, outcome);
  const ride = cardRideOf(job);
  return charge !== ride.fare || follow(ride, charge);
}

/** A new consent for a ride whose charge failed. Tells whether it changed anything. */
export function agreeAgain(job: Job, json: Record<string, unknown>): boolean {
  const ride = cardRideOf(job);
  const { card, repeated } = readConsent(riderOf(job), json, rideTerms, `retry ${job.id}`);
  if (repeated) return false;
  if (ride.status !== 'RELEASED' || job.job_status !== 'SEARCHING')
    throw new Refusal(409, 'PAYSTACK_TRIP_LIVE_NOT_RETRYABLE');
  Object.assign(ride, { card, status: 'READY' });
  return true;
}

afterStep((job, step) => {
  // If the rider cancels before the bank has decided, nothing is taken. If the driver gives up, the next driver's
  // acceptance charges the card anew: the rider has agreed to that already.
  if (step === 'cancel') decideCharge(job, { paid: false });
  if (step === 'release' && openCharge(job)) Object.assign(cardRideOf(job), { fare: null, status: 'READY' });
  const fare = rides.get(job.id)?.fare;
  if (fare?.state !== 'PAID') return;
  if (step === 'complete' || step === 'endEarly') settleFare(job);
  if (step === 'cancel' || step === 'giveUp') giveBack(job, fare);
});

/** If the ride cost less than the card has paid, the rider's wallet gets the rest once the final fare is known. */
export function settleFare(job: Job) {
  const fare = rides.get(job.id)?.fare;
  if (fare?.state !== 'PAID' || job.final_total_cents === null) return;
  const rest = fare.amount_cents - job.final_total_cents;
  if (rest <= 0) return;
  const reason = { entry_type: 'FINAL_FARE_DECREASE', description: 'Final fare difference' };
  move(accountOf(job), walletOf(riderOf(job)), rest, reason);
}

/** All but the fee goes back to the card. */
function giveBack(job: Job, { amount_cents, card }: Charge) {
  const rest = amount_cents - (job.cancellation_fee_cents ?? 0);
  if (rest <= 0) return;
  const reason = { entry_type: 'RIDE_REFUND', description: 'Refund of a cancelled ride' };
  move(accountOf(job), cardAccount(card), rest, reason);
  cardRideOf(job).refund = { id: randomUUID(), amount_cents: rest };
}

/** How the final fare and what was paid for it come together. */
export function settlementOf(job: Job) {
  const { fare, adjustment } = cardRideOf(job);
  if (!fare || !['COMPLETED', 'ENDED_EARLY'].includes(job.job_status))
    throw new Refusal(409, 'PAYSTACK_TRIP_LIVE_NOT_FINISHED');
  const missing = (job.final_total_cents ?? 0) - fare.amount_cents;
  const paid = adjustment?.state === 'PAID';
  const due = isOpen(adjustment) ? 'ADJUSTMENT_PENDING' : 'ADJUSTMENT_REQUIRED';
  const status =
    job.final_total_cents === null
      ? 'REVIEW_REQUIRED'
      : missing < 0
        ? 'WALLET_CREDITED'
        : missing === 0
          ? 'BALANCED'
          : paid
            ? 'ADJUSTMENT_PAID'
            : due;
  return {
    status,
    wallet_credit_cents: status === 'WALLET_CREDITED' ? -missing : 0,
    adjustment_due_cents: status === 'ADJUSTMENT_REQUIRED' ? missing : 0,
    adjustment_paid_cents: paid ? missing : 0,
  };
}

/** Charges the difference, with a consent of its own. */
export function payAdjustment(job: Job, json: Record<string, unknown>) {
  const ride = cardRideOf(job);
  const rider = riderOf(job);
  const { card, repeated } = readConsent(rider, json, adjustmentTerms, `adjust ${job.id}`);
  const { status, adjustment_due_cents: due } = settlementOf(job);
  if (!repeated) {
    if (status !== 'ADJUSTMENT_REQUIRED') throw new Refusal(409, 'PAYSTACK_TRIP_LIVE_NOTHING_DUE');
    const reason = { entry_type: 'FINAL_FARE_INCREASE', description: 'Final fare difference' };
    ride.adjustment = charge(rider, card, due, accountOf(job), reason);
  }
  if (ride.adjustment?.state === 'PAYMENT_FAILED') throw new Refusal(409, 'CARD_DECLINED');
}

export function refundOf(job: Job) {
  const { refund } = cardRideOf(job);
  if (!['CANCELLED', 'NO_DRIVER_FOUND'].includes(job.job_status))
    throw new Refusal(409, 'PAYSTACK_TRIP_LIVE_NOT_CANCELLED');
  return {
    state: refund ? 'PROCESSED' : 'NO_REFUND_DUE',
    needs_review: false,
    cancellation_fee_cents: job.cancellation_fee_cents ?? 0,
    refund_amount_cents: refund?.amount_cents ?? 0,
    provider_refund_id: refund?.id ?? null,
    create_attempts: refund ? 1 : 0,
  };
}

/** When the card had paid exactly this amount for the ride; nothing while it hasn't. */
export function paidAt(job: Job, cents: number | null): string | null {
  const account = accountOf(job);
  return cents && balanceOf(account) === cents ? (entriesOf(account)[0]?.created_at ?? null) : null;
}
