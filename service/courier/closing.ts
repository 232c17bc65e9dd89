import { literal, number, object } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { complete } from '../trip/driving.ts';
import { isOnline, rideOf } from '../trip/duty.ts';
import { note } from '../trip/machine.ts';
import type { Job, User } from '../world.ts';
import { agree, allow, deliveryOf } from './cash.ts';
import { finalPrice, owed } from './deliveries.ts';

// Deliveries that end before they are paid, and the money that comes later.

const UnpaidDelivery = object({
  expected_unpaid_cents: number(),
  no_cash_received: literal(true),
  confirmation_version: literal('VURO_COURIER_UNPAID_DELIVERY_V1'),
});
const UnpaidReturn = object({
  expected_unpaid_cents: number(),
  no_additional_cash_received: literal(true),
  confirmation_version: literal('VURO_COURIER_UNPAID_RETURN_V1'),
});

/** The recipient has the parcel and paid nothing; the booker owes it from now on. */
export function closeUnpaidDelivery(driver: User, job: Job, json: Record<string, unknown>) {
  const { expected_unpaid_cents } = read(UnpaidDelivery, json);
  const delivery = deliveryOf(job);
  allow(job.job_status === 'IN_PROGRESS' && delivery.deliveredAt !== null && delivery.received === 0);
  closeUnpaid(driver, job, expected_unpaid_cents);
}

export function closeUnpaidReturn(driver: User, job: Job, json: Record<string, unknown>) {
  const { expected_unpaid_cents } = read(UnpaidReturn, json);
  allow(job.job_status === 'IN_PROGRESS' && deliveryOf(job).returnedAt !== null);
  closeUnpaid(driver, job, expected_unpaid_cents);
}

function closeUnpaid(driver: User, job: Job, expected: number) {
  const delivery = deliveryOf(job);
  allow(owed(delivery) > 0);
  agree(expected, owed(delivery));
  delivery.unpaid = true;
  complete(driver, job);
}

const debts = {
  delivery: 'VURO_COURIER_LATE_DELIVERY_CASH_V1',
  return: 'VURO_COURIER_LATE_CASH_V1',
} as const;

/** All that was owed, some days later; drivers see to it off duty. */
export function receiveLateCash(
  driver: User,
  job: Job,
  kind: keyof typeof debts,
  json: Record<string, unknown>,
) {
  const { expected_unpaid_cents } = read(
    object({
      expected_unpaid_cents: number(),
      cash_received: literal(true),
      confirmation_version: literal(debts[kind]),
    }),
    json,
  );
  const delivery = deliveryOf(job);
  allow(delivery.unpaid && (delivery.returnedAt !== null) === (kind === 'return'));
  if (isOnline(driver) || rideOf(driver)) throw new Refusal(409, 'COURIER_LATE_CASH_REQUIRES_OFF_DUTY');
  agree(expected_unpaid_cents, owed(delivery));
  delivery.received += expected_unpaid_cents;
  delivery.unpaid = false;
  note(job, finalPrice(delivery));
}
