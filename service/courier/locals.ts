import { randomInt, randomUUID } from 'node:crypto';
import type { Place } from '../map/ground.ts';
import { complete } from '../trip/driving.ts';
import { since } from '../trip/localPeople.ts';
import { note } from '../trip/machine.ts';
import { type Job, jobs, type User } from '../world.ts';
import { bookParcel } from './booking.ts';
import { closeBreakdown, confirmRefund, declareRefund, reportBreakdown } from './breakdown.ts';
import { deliveryOf, receiveCash, receiveReturnCash } from './cash.ts';
import { closeUnpaid, receiveLateCash } from './closing.ts';
import { type Delivery, deliveries, owed, priceOf } from './deliveries.ts';
import { consentVersion } from './fare.ts';
import { failDelivery, type Handover, handOver, isUnderWay, revealPin, standingPin } from './handover.ts';
import { fixPrice, previewParcel } from './quotes.ts';

// The service's own people carry parcels and send some, for whoever opens only one of the apps.

export const turns = ['absent', 'unpaid', 'breakdown'] as const;
export type Turn = (typeof turns)[number];
/** What somebody at the desk wants to happen to a parcel. */
const wanted = new Map<string, Turn>();
export const turnOf = (job: Job) => wanted.get(job.id);
export const setTurn = (job: Job, turn: Turn) =>
  wanted.get(job.id) === turn ? wanted.delete(job.id) : wanted.set(job.id, turn);

const handoverOf = ({ failure, breakdown }: Delivery): Handover =>
  breakdown ? 'breakdown' : failure ? 'return' : 'delivery';

/** One of the service's drivers takes the next step with a parcel. False where the next step is that of any ride. */
export function carryOn(driver: User, job: Job): boolean {
  const delivery = deliveryOf(job);
  const { deliveredAt, returnedAt, breakdown, received } = delivery;
  const due = owed(delivery);
  const turn = turnOf(job);
  const pin = standingPin(job, handoverOf(delivery));
  if (job.job_status !== 'IN_PROGRESS') {
    if (!job.start_pin_verified_at || delivery.parcel.cash_payer !== 'SENDER' || !due) return false;
    receiveCash(job, due);
  } else if (turn === 'breakdown' && isUnderWay(job, delivery)) {
    reportBreakdown(job);
  } else if (turn === 'absent' && isUnderWay(job, delivery)) {
    failDelivery(driver, job, 'RECIPIENT_UNAVAILABLE');
  } else if (pin) {
    // The booker needs a moment to pass the PIN on.
    if (since(job.updated_at) < 6000) return true;
    handOver(job, handoverOf(delivery), pin.code);
  } else if (breakdown?.returnedAt) {
    if (received && !breakdown.refundGiven) declareRefund(job, received);
    else closeBreakdown(driver, job);
  } else if ((deliveredAt || returnedAt) && due) {
    if (turn === 'unpaid') closeUnpaid(driver, job, returnedAt ? 'return' : 'delivery', due);
    else if (returnedAt) receiveReturnCash(job, priceOf(delivery), due);
    else receiveCash(job, due);
  } else if (deliveredAt || returnedAt) complete(driver, job);
  else return true;
  note(job, {});
  return true;
}

/** The money that somebody owed one of the service's drivers comes by itself, after a while. */
export function collectLate(driver: User): boolean {
  const late = jobs
    .values()
    .find(
      (job) =>
        job.driver_user_id === driver.id && deliveries.get(job.id)?.unpaid && since(job.updated_at) > 120_000,
    );
  const delivery = late && deliveryOf(late);
  if (!delivery) return false;
  receiveLateCash(driver, late, delivery.returnedAt ? 'return' : 'delivery', owed(delivery));
  return true;
}

/** One of the service's senders tells the driver at the door the PIN, or says that the refund has come. */
export function sendOn(job: Job, driverIsThere = true): boolean {
  const delivery = deliveryOf(job);
  const { breakdown, received } = delivery;
  if (breakdown?.refundGiven && !breakdown.refundConfirmed) confirmRefund(job, received);
  else if (
    !driverIsThere ||
    standingPin(job, handoverOf(delivery)) ||
    !revealPin(job, handoverOf(delivery)).pin
  )
    return false;
  note(job, {});
  return true;
}

/** Books a small parcel from one place to another. */
export function sendParcel(booker: User, from: Place & { address: string }, to: Place & { address: string }) {
  const preview = previewParcel(booker, {
    request_id: randomUUID(),
    cash_payer: randomInt(2) ? 'SENDER' : 'RECIPIENT',
    vehicle_tier_code: 'CAR_COURIER',
    accompanying_passengers: 0,
    pickup_lat: from.lat,
    pickup_lng: from.lng,
    pickup_address: from.address,
    dropoff_lat: to.lat,
    dropoff_lng: to.lng,
    dropoff_address: to.address,
    sender_name: `${booker.firstName} ${booker.lastName}`,
    sender_phone: booker.phone,
    recipient_name: 'Thabo Nkosi',
    recipient_phone: booker.phone,
    parcel_description: 'A box of home-made rusks',
    parcel_count: 1,
    total_weight_grams: 800,
  });
  const quote = fixPrice(booker, {
    preview_id: preview.id,
    expected_amount_cents: preview.fare.total_cents,
    expected_return_fee_cents: preview.fare.return_terms.return_fee_cents,
    consent_version: consentVersion,
  });
  bookParcel(booker, {
    fixed_quote_id: quote.id,
    request_id: randomUUID(),
    consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
  });
}
