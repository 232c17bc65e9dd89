// Before the service's rules, so that these leave the saved state alone.
import './inMemory.ts';
import { randomBytes } from 'node:crypto';
import { setClock } from '../../service/core/clock.ts';
import { Refusal } from '../../service/core/refusal.ts';
import { book } from '../../service/trip/booking.ts';
import { accept, offersOf } from '../../service/trip/dispatch.ts';
import {
  arrive,
  arriveAtStop,
  checkPin,
  complete,
  issuePin,
  leaveStop,
  pinOf,
  setOut,
  start,
} from '../../service/trip/driving.ts';
import { goOffline, goOnline, isOnline, report } from '../../service/trip/duty.ts';
import { cancellationPreview } from '../../service/trip/ending.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { passTime } from '../../service/trip/time.ts';
import { addUser, drawnPhoto, isActive, type Job, type User, users } from '../../service/world.ts';

// Whole rides by the service's rules alone: called as they are, with a clock that the tests turn.

let time = Date.parse('2027-03-01T10:00:00Z');
// From here on the service's time is this variable, which moves in wait alone. It is shared by
// whatever tests run in this process, so they must reckon from now and not from a fixed hour.
setClock(() => time);

/** Time passes in small steps, as it does for the service. */
export function wait(seconds: number) {
  // The end is fixed before the first step, and the last step is cut to fit: 12 seconds become 5,
  // 10 and 12, with passTime after each. Zero seconds do nothing at all, not even one pass.
  for (const end = time + seconds * 1000; time < end; passTime()) time = Math.min(end, time + 5000);
}

export const door = { lat: -25.7463, lng: 28.1881 };
export const way = {
  service_code: 'RIDE',
  vehicle_tier_code: 'ECONOMY',
  passenger_count: 2,
  pickup_lat: door.lat,
  pickup_lng: door.lng,
  pickup_address: 'Church Square',
  dropoff_lat: -25.7477,
  dropoff_lng: 28.1948,
  dropoff_address: 'State Theatre',
};

/**
 * People with the same area can meet, and tests use a word of their own to stay apart. Riders come
 * with an approved identity, so a test about unknown riders has to take it away again.
 */
export function person(role: User['role'], area: string | null): User {
  return addUser({
    role,
    area,
    email: `${randomBytes(8).toString('hex')}@vuro.test`,
    password: { salt: randomBytes(1), hash: randomBytes(1) },
    firstName: role,
    lastName: 'Test',
    photo: drawnPhoto(),
    anyDevice: true,
    identityApproved: true,
    driver:
      role === 'DRIVER'
        ? {
            status: 'ACTIVE',
            dateOfBirth: '1990-01-01',
            cityCode: 'PRETORIA',
            selfie: null,
            referredBy: null,
          }
        : null,
  });
}

/** A driver who waits so many kilometres north of the door. */
export function driverAt(area: string | null, kilometres: number): User {
  const driver = person('DRIVER', area);
  // A degree of latitude is about 111 kilometres, so 3 becomes roughly 0.027 degrees. Zero puts
  // the driver right at the door.
  goOnline(driver, { lat: door.lat + kilometres / 111, lng: door.lng, accuracy_meters: 5 });
  return driver;
}

/** For rides to which the service's own people come: files that ran before in this process leave drivers behind. */
export function sendDriversHome() {
  // Going through refusal keeps the loop running when the service won't let one of the drivers go.
  // That driver stays online.
  for (const driver of users.values()) if (isOnline(driver)) refusal(() => goOffline(driver));
}

/**
 * The extra fields override those of way, but another payment replaces the default as a whole and
 * so must name its own method.
 */
export const order = (rider: User, more: object = {}, payment: object = { payment_method: 'CASH' }) =>
  book(rider, { quote_id: makeQuote(rider, { ...way, ...more }).id, ...payment });

/**
 * Counts the open offers in the order in which the drivers are given: [0, 1, 0] means that the
 * second alone is being asked.
 */
export const offered = (...drivers: User[]) => drivers.map((driver) => offersOf(driver).length);

/**
 * Gives the code of a Refusal, or 'done' if there was none. Other errors are thrown on, so a
 * programming mistake can't pass for a rule of the service.
 */
export function refusal(act: () => unknown): string {
  try {
    act();
    return 'done';
  } catch (error) {
    if (error instanceof Refusal) return error.code;
    throw error;
  }
}

export const twice = [1, 2];
/**
 * The fee is read at the moment of the call, so this belongs directly before the cancelling, with
 * no wait between.
 */
export const cancelling = (job: Job) => ({
  reason_code: 'CHANGE_OF_PLANS',
  expected_fee_cents: cancellationPreview(job).cancellation_fee_cents,
});

/** The next step of a ride on which all goes well. */
export function goOn(job: Job) {
  // One call takes one step and lets no time pass, so tests decide alone how long anything lasts.
  const driver = users.get(job.driver_user_id ?? '');
  const stop = job.stops.find((each) => each.stop_status !== 'DEPARTED');
  if (!driver) {
    // The ride has no driver yet, so whoever holds an offer for it accepts. If nobody does, the
    // call changes nothing, and a loop around it would never end.
    const asked = users.values().find((user) => offersOf(user).some((offer) => offer.job === job.id));
    if (asked) accept(asked, offersOf(asked)[0]?.id ?? '');
    return;
  }
  const next = stop ?? { lat: job.dropoff_lat, lng: job.dropoff_lng };
  // The driver is put where the step needs them first, because arriving and completing depend on a
  // fresh position near the right place.
  report(driver, { ...(job.job_status === 'IN_PROGRESS' ? next : door), accuracy_meters: 5 });
  // The order of the branches matters: a ride in WAITING_FOR_VERIFICATION needs its PIN checked
  // before it can start, and only start_pin_verified_at tells the two steps apart.
  if (job.job_status === 'DRIVER_ASSIGNED') setOut(job);
  else if (job.job_status === 'DRIVER_EN_ROUTE') arrive(driver, job);
  else if (job.job_status === 'DRIVER_ARRIVED') issuePin(job);
  else if (job.start_pin_verified_at === null) checkPin(job, pinOf(job)?.code);
  else if (job.job_status === 'WAITING_FOR_VERIFICATION') start(job);
  else if (!stop) complete(driver, job);
  else if (stop.stop_status === 'PENDING') arriveAtStop(driver, job, stop.id);
  else leaveStop(job, stop.id);
}

/** What must never be true of a ride. */
export function faults(job: Job): string[] {
  const parts = [
    job.final_transport_fare_cents ?? 0,
    job.booking_fee_cents,
    job.priority_surcharge_cents,
    job.waiting_fee_cents,
    job.stop_wait_fee_cents,
    job.actual_tolls_cents,
    job.fare_adjustment_cents,
  ].reduce((sum, cents) => sum + cents, 0);
  const driver = users.get(job.driver_user_id ?? '');
  const done = job.job_status === 'COMPLETED';
  const waited = job.waiting_fee_cents + job.stop_wait_fee_cents;
  // An active ride lacks a driver exactly while it is SEARCHING. A completed one is summed twice,
  // once from the agreed price plus waiting and once from its parts, so that neither way of
  // reckoning can drift unseen.
  return [
    ...(isActive(job) && (job.driver_user_id === null) !== (job.job_status === 'SEARCHING')
      ? ['driver']
      : []),
    ...(isActive(job) && driver && !isOnline(driver) ? ['offline'] : []),
    ...(done && job.final_total_cents !== job.quoted_total_cents + waited ? ['price'] : []),
    ...(done && job.final_total_cents !== parts ? ['sum'] : []),
  ];
}
