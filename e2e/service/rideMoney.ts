/*
 * Compares what different records say about the money of one finished trip, and returns a sentence
 * for each disagreement. The first function sets the rider's receipt and the ledger against the
 * payment record, then hands the job and its cost on to the second, which does the same for the
 * driver's earnings, fee and cash. Both read the job through the app's own functions as well as
 * the service's, so a difference between the two sides shows. An empty list means that all agree.
 */
import { deliveries, keptCash } from '../../service/courier/deliveries.ts';
import { paymentsOf } from '../../service/money/driverPayments.ts';
import { creditsOf, tripEarnings } from '../../service/money/earnings.ts';
import { balanceOf } from '../../service/money/ledger.ts';
import '../../service/money/walletDues.ts';
import { endings } from '../../service/trip/ending.ts';
import { paymentOf } from '../../service/trip/payment.ts';
import { isActive, type Job, users } from '../../service/world.ts';
import type { Job as Told } from '../../src/core/records/trip.ts';
import { cashToCollect, rideOutcome } from '../../src/driver/trip/outcome.ts';
import { journeyFare, journeyFareLines } from '../../src/trip/journey.ts';

/** Where two pages would name different amounts for this trip, or money would be asked for twice or never. */
export function faultsOfMoney(job: Job): string[] {
  if (isActive(job)) return [];
  const { amount_cents: cost } = paymentOf(job);
  // The same object under the app's type: nothing is converted, so the app's functions read
  // exactly what the service holds.
  const told = job as unknown as Told;
  const paid = balanceOf(`ride ${job.id}`) + balanceOf(`fee ${job.id}`);
  const reviewed = job.payment_method === 'CASH' && endings.get(job.id)?.disposition === 'REVIEW_PENDING';
  // Null means that no exact charge is demanded. A cancelled ride outside the family wallet, or a
  // cash ride under review, must have been charged its full cost. For the rest it is enough that
  // no more than the cost was paid.
  const afterwards =
    (job.job_status === 'CANCELLED' && job.payment_method !== 'FAMILY_WALLET') || reviewed ? cost : null;
  return [
    ...(journeyFare(told) === cost ? [] : ['the receipt names another amount than the payment record']),
    ...(cost === null || job.job_status === 'CANCELLED' || journeyFareLines(told)
      ? []
      : ['the lines of the receipt don’t add up']),
    ...(cost === null || paid <= cost ? [] : ['more was paid than the trip cost']),
    ...(afterwards === null || paid === afterwards ? [] : ['what became due afterwards wasn’t charged']),
    ...faultsOfEarnings(job, told, cost),
  ];
}

function faultsOfEarnings(job: Job, told: Told, cost: number | null): string[] {
  const driver = users.get(job.driver_user_id ?? '');
  const { total_credited_cents, breakdown } = tripEarnings(job);
  if (!driver || !breakdown) return [];
  const ofTrip = creditsOf(driver).filter(({ job_id }) => job_id === job.id);
  const listed = ofTrip.reduce((sum, { amount_cents }) => sum + amount_cents, 0);
  // A trip missing from the history counts as a fee of 0, which is right only if the commission is
  // 0 too.
  const charged = paymentsOf(driver, '').find(({ id }) => id === job.id)?.amount_cents ?? 0;
  const inHand = ofTrip.reduce((sum, { cash_cents }) => sum + cash_cents, 0);
  const ending = endings.get(job.id);
  const parcel = deliveries.get(job.id);
  // Because of ??, a parcel for which 0 cents were kept stays at 0. The rule for rides steps in
  // when there is no parcel or keptCash has no answer.
  const collected =
    (parcel && keptCash(parcel)) ??
    cashToCollect(told, rideOutcome(told), ending as Parameters<typeof cashToCollect>[2]);
  return [
    ...(listed === total_credited_cents ? [] : ['the list of earnings has another amount than the trip']),
    ...(charged === breakdown.commission_cents ? [] : ['the payment history has another service fee']),
    ...(parcel || breakdown.fare_cents === cost ? [] : ['the driver reads another fare']),
    ...(inHand === collected ? [] : ['the driver holds other cash than there was to collect']),
  ];
}
