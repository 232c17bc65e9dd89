import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { cardAccount, move, walletOf } from '../money/ledger.ts';
import { writeToInbox } from '../notices.ts';
import { tellRider } from '../riderNews.ts';
import { complete } from '../trip/driving.ts';
import { isOnline, rideOf } from '../trip/duty.ts';
import { note, take } from '../trip/machine.ts';
import { type Job, type User, users } from '../world.ts';
import { agree, allow, deliveryOf } from './cash.ts';
import { canEnd, type Delivery, finalPrice, isThere, keptCash, owed } from './deliveries.ts';

// Deliveries that end before they are paid, and the money that comes later.

type Kind = 'delivery' | 'return';

/** Nobody pays what is owed. The parcel stays where it is, and the booker owes the money from now on. */
export function closeUnpaid(driver: User, job: Job, kind: Kind, amount: number) {
  const delivery = deliveryOf(job);
  const { deliveredAt, returnedAt } = delivery;
  allow(job.job_status === 'IN_PROGRESS' && (kind === 'delivery' ? deliveredAt : returnedAt) !== null);
  allow(owed(delivery) > 0);
  agree(amount, owed(delivery));
  delivery.unpaid = true;
  complete(driver, job);
}

/**
 * Support ends a delivery that is stuck: nobody is at the door, it is the wrong parcel, or the car won't go on. Booker
 * and driver are free again, and the booker pays nothing: cash that the driver was given comes back into the booker's
 * wallet, and off the driver's next payout. Only a parcel that is in the right hands has to be paid for. What was paid
 * counts, also the `part` that the driver couldn't enter in the app, and the booker owes the rest.
 */
export function endBySupport(job: Job, part = 0) {
  const delivery = deliveryOf(job);
  const driver = users.get(job.driver_user_id ?? '');
  if (driver && job.job_status === 'IN_PROGRESS') {
    if (isThere(delivery)) {
      allow(part <= owed(delivery));
      delivery.received += part;
      delivery.unpaid = owed(delivery) > 0;
    }
    // Only the driver's last press is missing.
    if (canEnd(delivery)) return void complete(driver, job);
  }
  const cash = keptCash(delivery);
  take(job, 'settle', () => ({
    cancelled_at: timestamp(),
    cancellation_fee_cents: 0,
    final_driver_earnings_cents: cash ? 0 : null,
  }));
  tellRider('endDelivery', job.rider_user_id, null, { job_id: job.id });
  if (!driver || !cash) return;
  const reason = { entry_type: 'PARCEL_REFUND', description: 'Refund of a cancelled delivery' };
  move(cardAccount(`of ${driver.id}`), walletOf({ id: job.rider_user_id }), cash, reason);
  writeToInbox(driver, {
    kind: 'UPDATES',
    title: 'Support ended a delivery',
    body: `Keep the R${(cash / 100).toFixed(2)} in cash that you were given for it: VURO has paid the sender back, and takes the same amount off your next payout.`,
  });
}

/** The booker pays all that was owed, some days later. Drivers record it while they are offline. */
export function receiveLateCash(driver: User, job: Job, kind: Kind, amount: number) {
  const delivery = deliveryOf(job);
  allow(delivery.unpaid && (delivery.returnedAt !== null) === (kind === 'return'));
  if (isOnline(driver) || rideOf(driver)) throw new Refusal(409, 'COURIER_LATE_CASH_REQUIRES_OFF_DUTY');
  agree(amount, owed(delivery));
  receiveRest(job, delivery);
}

/** The booker pays VURO what is still owed, since the driver can't be met any more: both have what is theirs. */
export function settleBySupport(job: Job) {
  const delivery = deliveryOf(job);
  allow(delivery.unpaid);
  delivery.toVuro = owed(delivery);
  receiveRest(job, delivery);
}

function receiveRest(job: Job, delivery: Delivery) {
  delivery.received += owed(delivery);
  delivery.unpaid = false;
  note(job, finalPrice(delivery));
}
