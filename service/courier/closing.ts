import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { complete } from '../trip/driving.ts';
import { isOnline, rideOf } from '../trip/duty.ts';
import { note, take } from '../trip/machine.ts';
import type { Job, User } from '../world.ts';
import { agree, allow, deliveryOf } from './cash.ts';
import { finalPrice, owed } from './deliveries.ts';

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

/** Nobody is there, it is the wrong parcel, or the car stands still: support sees to it, and both people are free. */
export function endBySupport(job: Job) {
  deliveryOf(job);
  take(job, 'settle', () => ({ cancelled_at: timestamp(), cancellation_fee_cents: 0 }));
}

/** All that was owed, some days later; drivers see to it off duty. */
export function receiveLateCash(driver: User, job: Job, kind: Kind, amount: number) {
  const delivery = deliveryOf(job);
  allow(delivery.unpaid && (delivery.returnedAt !== null) === (kind === 'return'));
  if (isOnline(driver) || rideOf(driver)) throw new Refusal(409, 'COURIER_LATE_CASH_REQUIRES_OFF_DUTY');
  agree(amount, owed(delivery));
  delivery.received += amount;
  delivery.unpaid = false;
  note(job, finalPrice(delivery));
}
