import { randomUUID } from 'node:crypto';
import { ask, book as bookParcel } from '../e2e/service/parcelCourse.ts';
import {
  cancelling,
  door,
  driverAt,
  faults as faultsOfRide,
  goOn,
  order,
  person,
  refusal,
  way,
} from '../e2e/service/rideCourse.ts';
import { faultsOfMoney } from '../e2e/service/rideMoney.ts';
import { setClock } from '../service/core/clock.ts';
import { forgetAll } from '../service/core/store.ts';
import { reportBreakdown } from '../service/courier/breakdown.ts';
import { type Delivery, deliveries, duesOf } from '../service/courier/deliveries.ts';
import { carryOn, collectLate, sendOn, setTurn, type Turn } from '../service/courier/locals.ts';
import { agreeAgain, payAdjustment, rideTerms, settlementOf } from '../service/money/cardRide.ts';
import { payingCardsOf, saveCard } from '../service/money/cards.ts';
import { answerNext } from '../service/money/charges.ts';
import { creditsOf } from '../service/money/earnings.ts';
import { balanceOf, cardAccount, faultsInBooks, walletOf } from '../service/money/ledger.ts';
import { approve, reject } from '../service/reviews.ts';
import { arriveAtShareStop, completeShareStop, journeyFor } from '../service/rideShare/journeys.ts';
import { acceptShare, declineShare, shareOffersOf } from '../service/rideShare/offers.ts';
import { journeyOf, nextShareStop, requests, shareOf } from '../service/rideShare/records.ts';
import { cancelRequest, requestShare } from '../service/rideShare/requests.ts';
import { book } from '../service/trip/booking.ts';
import { accept, decline, offersOf, search } from '../service/trip/dispatch.ts';
import { pinOf } from '../service/trip/driving.ts';
import { breakAfterRide, goOffline, goOnline, report, rideOf } from '../service/trip/duty.ts';
import { cancelByRider, endEarly, previewEnding, release } from '../service/trip/ending.ts';
import { hurry } from '../service/trip/hurry.ts';
import { paymentOf } from '../service/trip/payment.ts';
import { reportMismatch } from '../service/trip/pickup.ts';
import { makeQuote } from '../service/trip/quotes.ts';
import { passTime } from '../service/trip/time.ts';
import { isActive, type Job, jobs, type User, users } from '../service/world.ts';
import { skip, startAnew } from './time.ts';

// Some days of two riders and two drivers, with the bank and the desk, by the service's rules alone.

type Acts = Record<string, (person: User) => unknown>;

const consent = (rider: User, payment_terms_version = rideTerms) => ({
  payment_card_id: payingCardsOf(rider)[0]?.id,
  payment_request_key: randomUUID(),
  payment_accepted: true,
  payment_terms_version,
});
/** So far that whoever gets out on the way pays less than was agreed. */
const far = { dropoff_lat: -25.7826, dropoff_lng: 28.2757 };
const tripsOf = (rider: User) => [...jobs.values()].filter((job) => job.rider_user_id === rider.id);
const running = (rider: User) => tripsOf(rider).filter(isActive);
/** Tries it with every item, also after one was refused. */
function each<Item>(items: readonly Item[], act: (item: Item) => unknown) {
  for (const item of items) refusal(() => act(item));
}
const getOut = (rider: User, reason_code: string) =>
  each(running(rider), (job) => endEarly(job, previewEnding(job, { reason_code }).id));

const ofRiders = {
  'orders a ride': (rider) => order(rider),
  'orders a ride by card': (rider) => order(rider, far, { payment_method: 'CARD', ...consent(rider) }),
  'orders a ride for later': (rider) =>
    book(rider, {
      ...{ quote_id: makeQuote(rider, way).id, payment_method: 'CASH' },
      scheduled_pickup_at: new Date(Date.now() + 45 * 60_000).toISOString(),
    }),
  'shares a ride': (rider) =>
    requestShare(rider, makeQuote(rider, { ...way, passenger_count: 1, ride_share: true }).id),
  'sends a parcel': (rider) => bookParcel(rider, 'SENDER'),
  'sends a parcel to be paid there': (rider) => bookParcel(rider, 'RECIPIENT'),
  'calls it off'(rider) {
    each(running(rider), (job) => cancelByRider(rider, job, cancelling(job)));
    const shared = shareOf(rider);
    if (shared) cancelRequest(shared);
  },
  'gets out': (rider) => getOut(rider, 'RIDER_REQUEST'),
  'gets out in fear': (rider) => getOut(rider, 'SAFETY_CONCERN'),
  'sees another car': (rider) => each(running(rider), reportMismatch),
  'pays the rest': (rider) =>
    each(tripsOf(rider), (job) => payAdjustment(job, consent(rider, 'VURO_TRIP_FARE_ADJUSTMENT_1'))),
  'tries the card again': (rider) =>
    each(running(rider), (job) => agreeAgain(job, consent(rider)) && search(job)),
  'lets the driver wait': (rider) => hurry(rider, 'wait'),
  'has no money': (rider) => answerNext(rider, 'decline'),
  'has a slow bank': (rider) => answerNext(rider, 'delay'),
  'has to answer the bank': (rider) => answerNext(rider, 'action'),
  'is charged for the way': (rider) => approve(rider, 'fare'),
  'is charged nothing': (rider) => reject(rider, 'fare'),
  'has support end it'(rider) {
    each(running(rider), ({ id }) => ask(rider, 'POST parcels/:id/end', id));
    const group = shareOf(rider)?.group_id;
    if (group) ask(rider, 'POST ride-share/groups/:id/end', group);
  },
  'settles it with support': (rider) =>
    each(duesOf(rider), ({ job_id }) => ask(rider, 'POST parcels/:id/settle', job_id)),
} satisfies Acts;

const ofDrivers = {
  accepts(driver) {
    const [offer] = offersOf(driver);
    const [shared] = shareOffersOf(driver);
    if (offer) accept(driver, offer.id);
    else if (shared) journeyFor(acceptShare(driver, shared.id));
  },
  'lets it pass'(driver) {
    each(offersOf(driver), ({ id }) => decline(driver, id));
    each(shareOffersOf(driver), ({ id }) => declineShare(driver, id));
  },
  'drives on': driveOn,
  'drives to the end': driveAll,
  'gives up'(driver) {
    const job = rideOf(driver);
    if (!job) return;
    if (job.job_status !== 'IN_PROGRESS') release(driver, job, { reason_code: 'VEHICLE_ISSUE' });
    else if (deliveries.has(job.id)) reportBreakdown(job);
    else endEarly(job, previewEnding(job, { reason_code: 'VEHICLE_ISSUE' }).id);
  },
  'finds nobody there': (driver) => turn(driver, 'absent'),
  'is paid nothing': (driver) => turn(driver, 'unpaid'),
  'gets late cash': collectLate,
  'wants a break': (driver) => breakAfterRide(driver),
  'goes offline': goOffline,
  'goes online': (driver) => goOnline(driver, { ...door, accuracy_meters: 5 }),
  'is suspended': (driver) => reject(driver, 'account'),
  'may drive again'(driver) {
    approve(driver, 'account');
    approve(driver, 'broken-down-vehicle');
  },
} satisfies Acts;

const times = { 'half a minute': 35, 'ten minutes': 600, hours: 3 * 3600 };

export const dayActs = {
  riders: Object.keys(ofRiders) as (keyof typeof ofRiders)[],
  drivers: Object.keys(ofDrivers) as (keyof typeof ofDrivers)[],
  times: Object.keys(times) as (keyof typeof times)[],
};
export type DayEvent =
  | { rider: 0 | 1; act: keyof typeof ofRiders }
  | { driver: 0 | 1; act: keyof typeof ofDrivers }
  | { passes: keyof typeof times };

function turn(driver: User, what: Turn) {
  const job = rideOf(driver);
  if (job) setTurn(job, what);
}

/** The next step of whatever this driver has to do. */
function driveOn(driver: User) {
  const journey = journeyOf(driver);
  const stop = journey && nextShareStop(journey);
  const job = rideOf(driver);
  if (stop) {
    report(driver, { lat: stop.lat, lng: stop.lng, accuracy_meters: 5 });
    arriveAtShareStop(driver, journey, stop.id);
    completeShareStop(journey, stop.id);
  } else if (job && deliveries.has(job.id)) {
    if (job.job_status === 'IN_PROGRESS')
      report(driver, { lat: job.dropoff_lat, lng: job.dropoff_lng, accuracy_meters: 5 });
    if (!(job.job_status === 'IN_PROGRESS' && sendOn(job)) && !carryOn(driver, job)) goOn(job);
  } else if (job) goOn(job);
}

function driveAll(driver: User) {
  for (let step = 0; step < 15 && (rideOf(driver) ?? journeyOf(driver)); step += 1) {
    driveOn(driver);
    skip(10, passTime);
  }
}

/** Plays one course of such events, and fails with what must never be so. */
export function playDays(events: readonly DayEvent[]) {
  startAnew();
  // `rideCourse.ts` has set a clock of its own; here, `time.ts` turns it.
  setClock(() => Date.now());
  forgetAll();
  const riders = [person('RIDER', 'here'), person('RIDER', 'here')];
  const drivers = [driverAt('here', 1), driverAt('here', 2)];
  for (const rider of riders) saveCard(rider.id, { brand: 'VISA', last4: '4081' });
  const over = new Map<Job, string>();

  for (const event of events) {
    refusal(() => {
      if ('rider' in event) ofRiders[event.act](riders[event.rider] as User);
      else if ('driver' in event) ofDrivers[event.act](drivers[event.driver] as User);
    });
    if ('passes' in event) skip(times[event.passes], passTime, times[event.passes] / 20);
    else skip(3, passTime);
    check();
  }

  // Nobody does anything for a day; then everybody wants to go on, and asks the desk for what only that can do.
  skip(24 * 3600, passTime, 600);
  check();
  const free = [() => each(riders, orderAgain), () => each(drivers, workAgain)];
  for (const people of events.length % 2 ? free : free.reverse()) people();
  check();

  function check() {
    const wrong = [
      ...faultsInBooks(),
      ...[...jobs.values()].flatMap((job) => [...faultsOfTrip(job), ...faultsOfMoney(job)]),
      ...riders.flatMap(faultsOfPayment),
      ...[...riders, ...drivers].filter(hasTwoRides).map(() => 'two rides at once'),
      ...[...over]
        .filter(([job, status]) => job.job_status !== status)
        .map(() => 'a trip that was over goes on'),
    ];
    if (wrong.length) throw new Error(wrong.join('; '));
    for (const job of jobs.values()) if (!isActive(job)) over.set(job, job.job_status);
  }
}

/** To whom each PIN was revealed. */
const told = new WeakMap<object, string>();

function faultsOfTrip(job: Job): string[] {
  // What a parcel costs in the end depends on where it is.
  const wrong = faultsOfRide(job).filter((fault) => !deliveries.has(job.id) || fault !== 'price');
  const pin = pinOf(job);
  if (!pin || !job.driver_user_id) return wrong;
  const driver = told.get(pin) ?? job.driver_user_id;
  told.set(pin, driver);
  return [...wrong, ...(driver === job.driver_user_id ? [] : ['a PIN that was told to another driver'])];
}

/** One that was booked ahead may fall due while its rider is still on another. */
const isOrderedNow = ({ service_code, booking_mode }: Job) =>
  service_code === 'RIDE' && booking_mode !== 'SCHEDULED';
const hasTwoRides = (user: User) =>
  [...running(user).filter(isOrderedNow), shareOf(user), rideOf(user), journeyOf(user)].filter(Boolean)
    .length > 1;

/** What somebody has paid, and what they are still asked for, is what their trips cost: no rand more, and none less. */
function faultsOfPayment(rider: User): string[] {
  const cards = payingCardsOf(rider).map(({ id }) => cardAccount(id));
  const booked = [walletOf(rider), ...cards].reduce((sum, account) => sum - balanceOf(account), 0);
  const trips = tripsOf(rider);
  const paid = trips.reduce((sum, job) => sum + cashFor(job), booked);
  const cost = trips.reduce((sum, job) => sum + settledFor(job), 0);
  return paid === cost ? [] : [`${paid} cents were paid for what cost ${cost}`];
}

/** The cash that was paid for a parcel, unless its booker has it back after a breakdown. */
const handedOver = ({ received, breakdown }: Delivery) => (breakdown?.refundConfirmed ? 0 : received);

function cashFor(job: Job): number {
  const parcel = deliveries.get(job.id);
  if (parcel) return handedOver(parcel);
  const driver = users.get(job.driver_user_id ?? '');
  return (driver && creditsOf(driver).find(({ id }) => id === job.id)?.cash_cents) ?? 0;
}

/** What a trip costs, less what its rider is still asked for. */
function settledFor(job: Job): number {
  const parcel = deliveries.get(job.id);
  const { amount_cents: cost, payment_method } = paymentOf(job);
  if (isActive(job) || cost === null) return parcel ? handedOver(parcel) : balanceOf(`ride ${job.id}`);
  // Nobody is asked to pay a shared ride yet.
  if (requests.has(job.id)) return 0;
  const due = duesOf({ id: job.rider_user_id } as User).find(({ job_id }) => job_id === job.id);
  if (due) return cost - due.amount_cents;
  if (payment_method !== 'CARD' || job.job_status === 'CANCELLED') return cost;
  return settlementOf(job).status.startsWith('ADJUSTMENT_') ? balanceOf(`ride ${job.id}`) : cost;
}

function orderAgain(rider: User) {
  for (const way of ['calls it off', 'gets out', 'has support end it', 'settles it with support'] as const)
    refusal(() => ofRiders[way](rider));
  const said = refusal(() => order(rider));
  if (said !== 'done') throw new Error(`A rider can’t order any more: ${said}`);
  ofRiders['calls it off'](rider);
}

function workAgain(driver: User) {
  for (const way of ['gives up', 'drives to the end', 'goes offline', 'may drive again'] as const)
    refusal(() => ofDrivers[way](driver));
  // A driver who had a rider in the car for that whole day has no hours left at the wheel, and rests for six first.
  skip(6 * 3600, passTime, 600);
  const said = refusal(() => ofDrivers['goes online'](driver));
  if (said !== 'done') throw new Error(`A driver can’t go online any more: ${said}`);
  ofDrivers['goes offline'](driver);
}
