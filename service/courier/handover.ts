import { randomInt } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { tellRider } from '../riderNews.ts';
import { beAt } from '../trip/driving.ts';
import type { Job, User } from '../world.ts';
import { allow, deliveryOf } from './cash.ts';
import type { Delivery } from './deliveries.ts';

/** A PIN that was passed on holds as long as the parcel is on its way, which may take a working day. */
const pinHours = 24;
const mostGuesses = 5;

type Pin = { code: string; until: number; wrong: number };

/** Only in memory: after a restart the booker looks them up again, and no file tells them. */
const pins = new Map<string, Pin>();

/** Whether the parcel is on its way to the recipient. */
export const isUnderWay = (job: Job, { deliveredAt, failure, breakdown }: Delivery) =>
  job.job_status === 'IN_PROGRESS' && !deliveredAt && !failure && !breakdown;

/** Whether it is on its way back, without or after a breakdown. */
const comesBack = (job: Job, { failure, returnedAt }: Delivery) =>
  job.job_status === 'IN_PROGRESS' && failure !== null && !returnedAt;
const comesBackBroken = (job: Job, { breakdown }: Delivery) =>
  job.job_status === 'IN_PROGRESS' && breakdown !== null && !breakdown.returnedAt;

const stages = { delivery: isUnderWay, return: comesBack, breakdown: comesBackBroken };
export type Handover = keyof typeof stages;

/** The PIN that stands. Its booker may have passed it on already, so looking again changes nothing. */
export function standingPin(job: Job, handover: Handover): Pin | undefined {
  const pin = pins.get(`${job.id} ${handover}`);
  const stands = pin && pin.until > now() && pin.wrong < mostGuesses;
  return stands && stages[handover](job, deliveryOf(job)) ? pin : undefined;
}

/** For the booker, who passes it on to whoever takes the parcel; none once it has served. */
export function revealPin(job: Job, handover: Handover) {
  if (!stages[handover](job, deliveryOf(job))) return { pin: null, expires_at: null };
  const known = standingPin(job, handover);
  const code = known?.code ?? String(randomInt(1_000_000)).padStart(6, '0');
  const pin = { code, until: now() + pinHours * 3_600_000, wrong: known?.wrong ?? 0 };
  pins.set(`${job.id} ${handover}`, pin);
  return { pin: pin.code, expires_at: timestamp(pin.until) };
}

/** Whoever says the PIN holds the parcel now. */
export function handOver(job: Job, handover: Handover, typed: unknown) {
  const delivery = deliveryOf(job);
  if (isHandedOver(delivery, handover)) return;
  allow(stages[handover](job, delivery));
  const pin = standingPin(job, handover);
  if (!pin) throw new Refusal(409, 'NEW_TRIP_PIN_REQUIRED');
  if (typed !== pin.code) {
    pin.wrong += 1;
    throw new Refusal(400, 'TRIP_PIN_INCORRECT');
  }
  pins.delete(`${job.id} ${handover}`);
  if (handover === 'delivery') {
    delivery.deliveredAt = timestamp();
    tellRider('handOver', job.rider_user_id, null, { job_id: job.id });
  } else if (handover === 'return') delivery.returnedAt = timestamp();
  else if (delivery.breakdown) delivery.breakdown.returnedAt = timestamp();
}

/** The answer to the right PIN may get lost, and the phone asks again. */
const isHandedOver = ({ deliveredAt, returnedAt, breakdown }: Delivery, handover: Handover) =>
  Boolean({ delivery: deliveredAt, return: returnedAt, breakdown: breakdown?.returnedAt }[handover]);

export const failures = [
  'RECIPIENT_UNAVAILABLE',
  'RECIPIENT_REFUSED_PARCEL',
  'RECIPIENT_REFUSED_CASH',
] as const;

/** At the door nobody takes the parcel, or pays for it: it goes back. */
export function failDelivery(driver: User, job: Job, reason: (typeof failures)[number]) {
  const delivery = deliveryOf(job);
  allow(isUnderWay(job, delivery));
  allow(reason !== 'RECIPIENT_REFUSED_CASH' || delivery.parcel.cash_payer === 'RECIPIENT');
  beAt(driver, { lat: job.dropoff_lat, lng: job.dropoff_lng });
  delivery.failure = reason;
  tellRider('failDelivery', job.rider_user_id, driver.id, { job_id: job.id });
}
