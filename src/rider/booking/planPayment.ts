import { timeZA } from '../../ui/formats/times';
import { cashRidePayment, ridePaymentLabel } from '../payments/ridePayment';
import type { Plan, PlanChange } from './plan';
import { type Offer, pickupAt } from './rideQuote';
import type { Planner } from './useBooking';

/** A family's ride takes no card of the rider's; what they chose for a ride of their own is kept. */
export const paymentOf = ({ family, payment }: Plan) => (family.id ? cashRidePayment() : payment);

/** What the choice of a ride calls it. */
export const paymentLabel = (plan: Plan) =>
  paidBy(plan) === 'FAMILY_WALLET' ? 'Family wallet' : ridePaymentLabel(paymentOf(plan));

/** What the foot of the review says of the payment; nothing while the rider still has to choose it. */
export function paidBy({ family, payment, quote, cardOffered }: Plan) {
  if (family.id) return family.payment;
  const open = payment.method === 'CARD' && (!payment.cardId || (quote !== null && !cardOffered));
  return open ? null : payment.method;
}

/** What chooses how the planned ride is paid. */
export const ridePaymentProps = ({ api, owner, plan, busy, change, note, quote }: Planner) => ({
  api,
  owner,
  disabled: busy,
  cardAvailable: plan.family.id ? false : plan.quote ? plan.cardOffered : undefined,
  value: paymentOf(plan),
  onChange: (payment: Plan['payment']) => change(plan.family.id ? {} : { payment }),
  onNote: (payment: Plan['payment']) => note({ payment }),
  onFirstCard: () => void (plan.quote && !plan.family.id && quote(plan.tierCode, plan.step)),
});

const price = ({ quote, queue }: Plan) =>
  quote && (queue === 'PRIORITY' ? quote.priority_total_cents : quote.standard_total_cents);

/** A rider who agreed to have a card charged did so for the price on show: another one is agreed to anew. */
export const keepConsent = (before: Plan, next: Plan): PlanChange =>
  next.payment.accepted && next.payment === before.payment && price(next) !== price(before)
    ? { payment: { ...next.payment, accepted: false } }
    : {};

/** When a ride that takes so long would be over, as the clock shows it there. */
export function dropoffTime(
  plan: Plan,
  { policy }: Offer,
  now: number,
  seconds: number | null | undefined,
): string | null {
  if (typeof seconds !== 'number') return null;
  try {
    const from = Date.parse(pickupAt(plan, policy, now) ?? '') || now;
    return timeZA(new Date(from + seconds * 1000).toISOString());
  } catch {
    return null;
  }
}
