/*
 * Plays whole rides through the service's rules, with a clock that moves only when a test waits.
 * Most tests order a ride, bring it to a certain status with goOn, do something unusual there and
 * look at the job, the offers or the refusal code. Areas named after the test keep its drivers
 * from being asked for the rides of others. One test takes random steps instead and checks after
 * each that rides, drivers and prices still agree. The last ones deal with rides for later and
 * with messages.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { now } from '../../service/core/clock.ts';
import { dice } from '../../service/map/ground.ts';
import '../../service/onboarding/decisions.ts';
import { approve, reject } from '../../service/reviews.ts';
import { book } from '../../service/trip/booking.ts';
import { accept, decline, offersOf, releaseUnpaid } from '../../service/trip/dispatch.ts';
import {
  arrive,
  checkPin,
  complete,
  farePreview,
  issuePin,
  setOut,
  start,
} from '../../service/trip/driving.ts';
import { breakAfterRide, goOffline, goOnline, isOnline, passDuty, report } from '../../service/trip/duty.ts';
import { cancelByRider, endEarly, previewEnding, release } from '../../service/trip/ending.ts';
import { hurry } from '../../service/trip/hurry.ts';
import { messagesOf, sendMessage, unreadBy } from '../../service/trip/messages.ts';
import { reportMismatch } from '../../service/trip/pickup.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { rate, ratingsFor } from '../../service/trip/ratings.ts';
import { reschedule } from '../../service/trip/schedule.ts';
import { liveMap } from '../../service/trip/tracking.ts';
import { equip, garageOf } from '../../service/trip/vehicles.ts';
import { isActive, type Job, type User, users } from '../../service/world.ts';
import {
  cancelling,
  door,
  driverAt,
  faults,
  goOn,
  offered,
  order,
  person,
  refusal,
  twice,
  wait,
  way,
} from './rideCourse.ts';

/** What a phone sends again when it never saw the answer. */
const repeat: Record<string, (driver: User, job: Job) => unknown> = {
  // The key is the status that a step leads to, and the function is that same step once more. Sent
  // again in that status, it must change nothing.
  DRIVER_EN_ROUTE: (_, job) => setOut(job),
  DRIVER_ARRIVED: (driver, job) => arrive(driver, job),
  IN_PROGRESS: (_, job) => start(job),
  COMPLETED: (driver, job) => complete(driver, job),
};

test('the nearest driver is asked first, then the next, and nobody twice', () => {
  // The driver elsewhere is the closest by far but belongs to another area, so distance alone
  // can't win the offer.
  const [far, near, elsewhere] = [driverAt('a', 3), driverAt('a', 1), driverAt('b', 0.1)];
  const job = order(person('RIDER', 'a'));
  expect(offered(far, near, elsewhere)).toEqual([0, 1, 0]);
  // Long enough for an unanswered offer to lapse and the next driver to be asked.
  wait(35);
  expect(offered(far, near, elsewhere)).toEqual([1, 0, 0]);
  decline(far, offersOf(far)[0]?.id ?? '');
  wait(35);
  expect(offered(far, near, elsewhere)).toEqual([0, 0, 0]);
  // Somebody who comes online during the search is still asked, although all the others have had
  // their turn.
  const late = driverAt('a', 5);
  wait(5);
  expect(offered(far, near, late)).toEqual([0, 0, 1]);
  // The search has given up at the latest 35 + 35 + 5 + 200 = 275 seconds after the order.
  wait(200);
  expect(job.job_status).toBe('NO_DRIVER_FOUND');
});

const partings: [string, Job['job_status'], (job: Job, rider: User, driver: User) => unknown][] = [
  ['sent a wrong car away', 'DRIVER_ARRIVED', reportMismatch],
  [
    'cancelled in fear',
    'DRIVER_EN_ROUTE',
    (job, rider) => cancelByRider(rider, job, { ...cancelling(job), reason_code: 'SAFETY_CONCERN' }),
  ],
  [
    'was given up by a driver in fear',
    'DRIVER_ARRIVED',
    (job, rider, driver) => {
      // After the driver gives up, the ride still looks for another one, so the rider has to
      // cancel before ordering again.
      release(driver, job, { reason_code: 'RIDER_SAFETY_CONCERN' });
      cancelByRider(rider, job, cancelling(job));
    },
  ],
  [
    'got out in fear',
    'IN_PROGRESS',
    (job) => endEarly(job, previewEnding(job, { reason_code: 'SAFETY_CONCERN' }).id),
  ],
];
for (const [parting, status, part] of partings)
  test(`a rider who ${parting} isn’t given the same driver again`, () => {
    // The feared driver is nearer, 1 kilometre against 3, and would be asked first if nothing
    // stood between the two.
    const [rider, feared, other] = [person('RIDER', parting), driverAt(parting, 1), driverAt(parting, 3)];
    const job = order(rider);
    while (job.job_status !== status) goOn(job);
    expect(job.driver_user_id).toBe(feared.id);
    part(job, rider, feared);
    order(rider);
    expect(offered(feared, other)).toEqual([0, 1]);
    // Another rider in the same place does get the feared driver. The bar is between two people
    // and doesn't take the driver off the road.
    order(person('RIDER', parting));
    expect(offered(feared, other)).toEqual([1, 1]);
  });

test('who comes second changes nothing, and neither does an answer that got lost', () => {
  const [first, second] = [driverAt('races', 1), driverAt('races', 2)];
  const rider = person('RIDER', 'races');
  const quote = makeQuote(rider, way);
  const request = () => book(rider, { quote_id: quote.id, payment_method: 'CASH' });
  const job = request();
  // Kept until after it has lapsed, so that the first driver's answer comes too late.
  const [early] = offersOf(first);
  wait(35);
  const [late] = offersOf(second);
  expect(refusal(() => accept(first, early?.id ?? ''))).toBe('JOB_NOT_IN_PROGRESS');
  for (const _ of twice) expect(accept(second, late?.id ?? '')).toBe(job);
  expect(refusal(() => accept(first, late?.id ?? ''))).toBe('JOB_NOT_IN_PROGRESS');
  // Ten minutes later the same quote still leads to the same job object. A repeated booking must
  // not make a second ride.
  wait(600);
  expect(request()).toBe(job);

  for (const status of ['DRIVER_EN_ROUTE', 'DRIVER_ARRIVED', 'IN_PROGRESS', 'COMPLETED']) {
    while (job.job_status !== status) goOn(job);
    // The service changes the job in place, so a copy is needed to compare with. The second that
    // passes next would show up in a time stamp written anew.
    const before = structuredClone(job);
    wait(1);
    repeat[status]?.(second, job);
    expect(job).toEqual(before);
  }
  expect(refusal(() => cancelByRider(rider, job, cancelling(job)))).toBe('JOB_NOT_IN_PROGRESS');

  const cancelled = order(rider);
  // The second driver finished at the drop-off, some 700 metres from the door, and is now nearer
  // than the first at 1 kilometre.
  const [offer] = offersOf(second);
  expect(offer).toBeTruthy();
  // The second cancelling finds the ride cancelled already and must be accepted quietly, without
  // adding a fee.
  for (const _ of twice) cancelByRider(rider, cancelled, cancelling(cancelled));
  expect(refusal(() => accept(second, offer?.id ?? ''))).toBe('JOB_NOT_IN_PROGRESS');
  expect(cancelled).toMatchObject({ job_status: 'CANCELLED', cancellation_fee_cents: 0 });
});

test('one price in every view, with what the waiting adds', () => {
  const driver = driverAt('price', 1);
  const stop = { lat: -25.75, lng: 28.19, address: 'Jubilee Square' };
  const job = order(person('RIDER', 'price'), { stops: [stop], pet_friendly: true });
  const agreed = job.quoted_total_cents;
  while (job.job_status !== 'DRIVER_ARRIVED') goOn(job);
  // These 310 seconds at the door come to 200 cents, and the 90 at the stop to 50, which makes the
  // 250 on top of the agreed price.
  wait(180 + 130);
  while (job.stops[0]?.stop_status !== 'ARRIVED') goOn(job);
  expect(refusal(() => complete(driver, job))).toBe('JOB_UNFINISHED_STOPS');
  wait(90);
  goOn(job);
  // Taken before the last stretch. It must equal the final total, so the 300 seconds of driving
  // that follow may not add anything.
  const preview = farePreview(job);
  wait(300);
  // The three tries go through the rules one by one: first the position is too old, then it is
  // fresh but at the door, and at last goOn reports from the drop-off.
  expect(refusal(() => complete(driver, job))).toBe('DRIVER_LOCATION_STALE');
  report(driver, { ...door, accuracy_meters: 5 });
  expect(refusal(() => complete(driver, job))).toBe('DRIVER_TOO_FAR_FROM_STOP');
  goOn(job);
  expect(job).toMatchObject({
    final_total_cents: agreed + 250,
    waiting_fee_cents: 200,
    stop_wait_fee_cents: 50,
  });
  expect(preview.final_total_cents).toBe(job.final_total_cents);
  expect(faults(job)).toEqual([]);
});

test('who drives off without a word waits no more, and the way that was driven is what counts', () => {
  const driver = driverAt('detour', 1);
  const stop = { lat: -25.75, lng: 28.19, address: 'Jubilee Square' };
  const job = order(person('RIDER', 'detour'), {
    stops: [stop],
    dropoff_lat: -25.7826,
    dropoff_lng: 28.2757,
  });
  while (job.stops[0]?.stop_status !== 'ARRIVED') goOn(job);
  // The position is reported before the time passes, so that the next pass of the service already
  // sees the car there.
  const drive = (lat: number, lng: number) => {
    report(driver, { lat, lng, accuracy_meters: 5 });
    wait(5);
  };
  wait(60 + 60);
  // Nobody calls leaveStop here. The service has to conclude from the position that the car has
  // left.
  drive(-25.76, 28.2);
  expect(job.stops[0]).toMatchObject({ stop_status: 'DEPARTED', departed_at: expect.any(String) });
  // The preview of an early ending names the distance so far without ending the ride.
  const driven = () => Number(previewEnding(job, { reason_code: 'RIDER_REQUEST' }).fare?.distance_meters);
  const there = driven();
  // Back to the stop and out again: the place is the same, and the way isn't.
  drive(stop.lat, stop.lng);
  // The stop lies about 1.5 kilometres from this point in a straight line, so there and back adds
  // some 3 and clears the 2000 metres with room to spare. Measuring from the start to the present
  // place would add nothing.
  drive(-25.76, 28.2);
  expect(driven()).toBeGreaterThan(there + 2000);
});

test('a driver who asked for a break gets it however the ride ends, also when that was a moment ago', () => {
  const rider = person('RIDER', 'break');
  const cancel = (job: Job) => cancelByRider(rider, job, cancelling(job));
  const ends: ((driver: User, job: Job) => void)[] = [
    (driver, job) => {
      breakAfterRide(driver);
      cancel(job);
    },
    (driver, job) => {
      // Now the ride is gone before the break is asked for, so there is no later end that could
      // trigger it and it must take effect at once.
      cancel(job);
      breakAfterRide(driver);
    },
    // The rider's card was declined on the way.
    (driver, job) => {
      breakAfterRide(driver);
      releaseUnpaid(job);
      passDuty(driver);
    },
  ];
  for (const end of ends) {
    const driver = driverAt('break', 1);
    const job = order(rider);
    // One step is enough: the offer is accepted, and the driver has a ride from which to want a
    // break.
    goOn(job);
    end(driver, job);
    expect(isOnline(driver)).toBe(false);
  }
});

test('a suspended driver finishes the ride, and goes on if the suspension has ended by then and no break was wanted', () => {
  // A missing second value counts as no wish for a break. Of the three cases, the second alone
  // leaves the driver online: reinstated and not tired.
  for (const [ended, tired] of [[false], [true], [true, true]]) {
    const driver = driverAt('suspended', 1);
    const job = order(person('RIDER', 'suspended'));
    goOn(job);
    if (tired) breakAfterRide(driver);
    reject(driver, 'account');
    // Calling off a break lifts no suspension.
    if (!tired) breakAfterRide(driver, false);
    if (ended) approve(driver, 'account');
    while (job.job_status !== 'COMPLETED') goOn(job);
    expect(isOnline(driver)).toBe(ended && !tired);
  }
});

test('a ride that ends early costs what was driven, unless somebody has to look at it', () => {
  // Each case holds the reason, the seconds without a position, and what should come of it. Even
  // an ordinary request goes to review after 300 seconds of silence, because the way driven is no
  // longer known well enough.
  const cases = [
    [{ reason_code: 'RIDER_REQUEST' }, 0, 'CALCULATED'],
    [{ reason_code: 'RIDER_REQUEST', review_only: true }, 0, 'REVIEW_PENDING'],
    [{ reason_code: 'SAFETY_CONCERN' }, 0, 'REVIEW_PENDING'],
    [{ reason_code: 'RIDER_REQUEST' }, 300, 'REVIEW_PENDING'],
  ] as const;
  for (const [reason, silence, disposition] of cases) {
    const driver = driverAt('early', 1);
    const job = order(person('RIDER', 'early'), { dropoff_lat: -25.7826, dropoff_lng: 28.2757 });
    while (job.job_status !== 'IN_PROGRESS') goOn(job);
    // About 700 metres from the door, on a ride of more than 9 kilometres as the crow flies, so
    // the fare must be well under half of the quote.
    report(driver, { lat: -25.7477, lng: 28.1948, accuracy_meters: 5 });
    wait(silence);
    const { id } = previewEnding(job, reason);
    // The ending has to name the preview that was shown. With any other id it is refused, and the
    // ride goes on.
    expect(refusal(() => endEarly(job, 'another'))).toBe('ENDING_PREVIEW_STALE');
    for (const _ of twice) endEarly(job, id);
    expect(job).toMatchObject({ job_status: 'ENDED_EARLY', ending_disposition: disposition });
    if (disposition === 'CALCULATED') expect(job.final_total_cents).toBeLessThan(job.quoted_total_cents / 2);
    else expect(job.final_total_cents).toBeNull();
    // This driver now stands nearer to the door than the next one will, and would be asked for the
    // next case's ride if still online.
    goOffline(driver);
  }
});

test('a ride is rated once, by its rider, when it is over', () => {
  const driver = driverAt('rating', 1);
  const rider = person('RIDER', 'rating');
  const job = order(rider);
  while (job.job_status !== 'IN_PROGRESS') goOn(job);
  expect(refusal(() => rate(job, rider, { score: 5 }))).toBe('RATING_NOT_AVAILABLE');
  while (isActive(job)) goOn(job);
  // The job is over by now, so this refusal is about who is asking: the driver may not rate in the
  // rider's place.
  expect(refusal(() => rate(job, driver, { score: 5 }))).toBe('RATING_NOT_AVAILABLE');
  // A score is a whole number from 1 to 5. These lie just below, just above and between.
  for (const score of [0, 6, 4.5]) expect(refusal(() => rate(job, rider, { score }))).toBe('INVALID_RATING');
  expect(ratingsFor(job, rider)).toMatchObject({ can_rate: true, my_rating: null });
  rate(job, rider, { score: 4, tags: ['Comfort'], private_feedback: null });
  expect(refusal(() => rate(job, rider, { score: 1 }))).toBe('RATING_NOT_AVAILABLE');
  // The driver is new, so the single score of 4 is the whole public rating, with 1 completed job.
  expect(ratingsFor(job, rider)).toMatchObject({
    can_rate: false,
    my_rating: { score: 4, tags: ['Comfort'], rated_user_id: driver.id },
    counterparty_reputation: { public_rating: 4, completed_jobs: 1 },
  });
});

test('the car that a rider is told of is one of the driver’s, with its own plate', () => {
  const driver = driverAt('told', 1);
  equip(driver);
  const rider = person('RIDER', 'told');
  const job = order(rider);
  goOn(job);
  // Compares by content, so plate, model and whatever else the rider sees must all belong to one
  // and the same car of the garage.
  expect(garageOf(driver)).toContainEqual(liveMap(job, rider).driver?.vehicle);
});

test('somebody drives a rider who is alone, and asks a driver who is', () => {
  // Without an area, the service's own people take part. No driver of this test is needed for the
  // first ride.
  const rider = person('RIDER', null);
  const ride = order(rider);
  // The limit of 20 minutes turns a ride that gets stuck into a failed expectation instead of an
  // endless loop.
  for (let minute = 0; minute < 20 && isActive(ride); minute += 1) {
    wait(60);
    if (ride.job_status === 'DRIVER_ARRIVED') issuePin(ride);
  }
  expect(ride).toMatchObject({ job_status: 'COMPLETED', final_total_cents: ride.quoted_total_cents });

  const driver = driverAt(null, 1);
  wait(120);
  const left = order(rider);
  wait(60);
  expect(left.job_status).not.toBe('SEARCHING');
  cancelByRider(rider, left, cancelling(left));
  report(driver, { ...door, accuracy_meters: 5 });
  wait(15);
  // Nobody in this test has ordered this ride. The offer must come from a rider whom the service
  // plays.
  const job = accept(driver, offersOf(driver)[0]?.id ?? '');
  setOut(job);
  // The attempt is itself the condition: arriving is tried again a minute later until it isn't
  // refused, at most 20 times.
  for (let minute = 0; minute < 20 && refusal(() => arrive(driver, job)) !== 'done'; minute += 1) wait(60);
  wait(10);
  // The played rider tells the PIN through the contact name on the driver's map, the one place
  // from which this test can read it.
  const pin = /PIN (\d{4})/.exec(liveMap(job, driver).contact?.name ?? '')?.[1];
  checkPin(job, pin);
  expect(start(job).job_status).toBe('IN_PROGRESS');
});

test('whatever people do in whatever order, a ride has one driver and one price', () => {
  const random = dice(7);
  // An empty list gives undefined in spite of the type, so the job below is missing until a first
  // ride has been booked.
  const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)] as T;
  const seen = new Set<string>();

  for (let course = 0; course < 100; course += 1) {
    const area = `course ${course}`;
    const riders = [person('RIDER', area), person('RIDER', area)];
    const drivers = [driverAt(area, 1), driverAt(area, 2)];
    // Two quotes for each rider: the same one may be booked again, which should return the known
    // job, and the other one tries for a second ride at the same time.
    const quotes = riders.map((rider) => [makeQuote(rider, way).id, makeQuote(rider, way).id]);
    const rides: Job[] = [];
    const ended = new Map<Job, string>();
    for (let act = 0; act < 60; act += 1) {
      const [rider, driver, job] = [pick([0, 1]), pick(drivers), pick(rides)];
      const acts = [
        () => {
          const made = book(riders[rider] as User, {
            quote_id: pick(quotes[rider] ?? []),
            payment_method: 'CASH',
          });
          // Booking a used quote can return a job that is already listed. Listed twice, it would
          // look like two rides of the same people.
          if (!rides.includes(made)) rides.push(made);
        },
        () => accept(driver, pick(drivers.flatMap(offersOf))?.id ?? ''),
        () => decline(driver, offersOf(driver)[0]?.id ?? ''),
        () => goOffline(driver),
        () => goOnline(driver, { ...door, accuracy_meters: 5 }),
        () => wait(pick([1, 20, 200])),
      ];
      if (job) {
        const own = users.get(job.driver_user_id ?? '');
        // The rider is drawn without regard to whose ride it is, so strangers try to cancel as
        // well.
        acts.push(
          () => cancelByRider(riders[rider] as User, job, cancelling(job)),
          () => own && release(own, job, { reason_code: 'VEHICLE_ISSUE' }),
          () => own && pick(Object.values(repeat))(own, job),
        );
      }
      // Six times out of ten an existing ride simply goes on, or few would ever get to their end.
      // Refusals are expected and dropped, while any other error fails the test.
      refusal(job && random() < 0.6 ? () => goOn(job) : pick(acts));

      // Nobody may appear in two active rides. A ride without a driver puts in its own id, which
      // is unique, so that two searching rides don't seem to share one.
      const busy = rides
        .filter(isActive)
        .flatMap((each) => [each.rider_user_id, each.driver_user_id ?? each.id]);
      const revived = [...ended].filter(([each, status]) => each.job_status !== status);
      const wrong = [
        ...rides.flatMap(faults),
        ...revived,
        ...(new Set(busy).size < busy.length ? ['two rides'] : []),
      ];
      if (wrong.length) throw new Error(`Course ${course}, act ${act}: ${JSON.stringify(wrong)}`);
      // Written down after the checks, so the next act is measured against this state: a ride that
      // is over must keep the status it ended with.
      for (const each of rides) {
        seen.add(each.job_status);
        if (!isActive(each)) ended.set(each, each.job_status);
      }
    }
  }
  // The courses have led everywhere.
  expect([...seen].sort()).toEqual(
    ['CANCELLED', 'COMPLETED', 'DRIVER_ARRIVED', 'DRIVER_ASSIGNED', 'DRIVER_EN_ROUTE'].concat([
      'IN_PROGRESS',
      'NO_DRIVER_FOUND',
      'SEARCHING',
      'WAITING_FOR_VERIFICATION',
    ]),
  );
});

/** A ride ordered for later. */
const orderFor = (rider: User, scheduled_pickup_at: string, more: object = {}) =>
  book(rider, { quote_id: makeQuote(rider, way).id, payment_method: 'CASH', scheduled_pickup_at, ...more });
/**
 * Reckons from the service's clock, not from the real time.
 */
const inMinutes = (minutes: number) => new Date(now() + minutes * 60_000).toISOString();

test('a ride for later waits for its time, which can be moved, and blocks nothing meanwhile', () => {
  const rider = person('RIDER', 'later');
  // The limits from both sides: 29 minutes is too soon while the 30 below are accepted, and 30
  // days are passed by a single minute.
  const refused = [
    [inMinutes(29), 'SCHEDULED_PICKUP_TOO_SOON'],
    [inMinutes(30 * 24 * 60 + 1), 'SCHEDULED_PICKUP_TOO_FAR'],
    // A time without its zone.
    [inMinutes(60).slice(0, -1), 'INVALID_REQUEST'],
  ] as const;
  for (const [at, code] of refused) expect(refusal(() => orderFor(rider, at))).toBe(code);

  const job = orderFor(rider, inMinutes(30));
  const moved = inMinutes(60);
  // The same moment written with another offset. It is stored in the form with Z, and the
  // repetition doesn't count as a second change.
  for (const _ of twice) reschedule(job, moved.replace('Z', '+00:00'));
  expect(job).toMatchObject({ scheduled_pickup_at: moved, schedule_change_count: 1 });
  // This name hides the imported clock function for the rest of the test. inMinutes stands outside
  // and still reads the clock.
  const now = order(rider);
  cancelByRider(rider, now, cancelling(now));

  // The pickup is 60 minutes away. After 44 and a half minutes nobody is asked yet, and at 45, a
  // quarter of an hour before the pickup, the driver is.
  wait(44 * 60);
  const driver = driverAt('later', 1);
  wait(30);
  expect(offered(driver)).toEqual([0]);
  expect(job).toMatchObject({ dispatch_paused: true, dispatch_pause_reason: 'SCHEDULED_WAIT' });
  wait(30);
  expect(offered(driver)).toEqual([1]);
  expect(refusal(() => reschedule(job, inMinutes(90)))).toBe('JOB_NOT_IN_PROGRESS');

  // The driver comes ten minutes early, which costs the rider nothing.
  for (const status of ['DRIVER_ARRIVED', 'COMPLETED']) {
    while (job.job_status !== status) goOn(job);
    // The first of these waits runs from minute 45 to minute 60, up to the agreed time, so no
    // waiting is charged for it.
    wait(15 * 60);
  }
  expect(job.final_total_cents).toBe(job.quoted_total_cents);
});

test('a ride for later waits as long for another driver as for the first', () => {
  const rider = person('RIDER', 'given up');
  const job = orderFor(rider, inMinutes(30));
  wait(15 * 60);
  const first = driverAt('given up', 1);
  wait(5);
  goOn(job);
  release(first, job, { reason_code: 'VEHICLE_ISSUE' });
  // Ten minutes is more than twice the 275 seconds after which the ordinary search in the first
  // test is over. A ride for later must still be looking.
  wait(10 * 60);
  const next = driverAt('given up', 1);
  wait(5);
  expect(offered(next)).toEqual([1]);
});

test('a ride for later without a driver at first says so, and is offered to who comes online', () => {
  const rider = person('RIDER', 'late');
  const job = orderFor(rider, inMinutes(60));
  // No time has passed, yet the reason is no longer the wait for the hour but the wait for another
  // try: the search has begun and found nobody.
  hurry(rider, 'pickup');
  expect(job).toMatchObject({ dispatch_paused: true, dispatch_pause_reason: 'SCHEDULED_RETRY_WAIT' });
  const driver = driverAt('late', 1);
  wait(5);
  expect(offered(driver)).toEqual([1]);
  expect(job).toMatchObject({ dispatch_paused: false, dispatch_pause_reason: null });
});

test('a ride moved into the night finds no driver until the rider is known', () => {
  const rider = person('RIDER', 'night');
  rider.identityApproved = false;
  const tomorrow = new Date(now() + 86_400_000).toISOString().slice(0, 10);
  // The night begins at 18:00 sharp for a rider whose identity isn't approved. One minute earlier
  // the same order goes through.
  expect(refusal(() => orderFor(rider, `${tomorrow}T18:00:00+02:00`))).toBe(
    'RIDER_SECURITY_VERIFICATION_REQUIRED',
  );
  const job = orderFor(rider, `${tomorrow}T17:59:00+02:00`);
  // Moving the ride isn't refused as ordering was. The rule takes hold later, when the search
  // finds the driver but makes no offer.
  reschedule(job, `${tomorrow}T18:00:00+02:00`);
  const driver = driverAt('night', 1);
  hurry(rider, 'pickup');
  wait(10);
  expect(offered(driver)).toEqual([0]);
  reschedule(job, `${tomorrow}T12:00:00+02:00`);
  expect(job).toMatchObject({ dispatch_pause_reason: 'SCHEDULED_WAIT' });
  reschedule(job, `${tomorrow}T18:00:00+02:00`);
  hurry(rider, 'pickup');
  // The approval alone sets the search free. Nothing else is called before the driver is asked.
  rider.identityApproved = true;
  wait(5);
  expect(offered(driver)).toEqual([1]);
});

test('rider and driver read the same messages, each once, until the ride starts', () => {
  driverAt('chat', 1);
  const rider = person('RIDER', 'chat');
  const job = order(rider);
  const until = (status: Job['job_status']) => {
    while (job.job_status !== status) goOn(job);
  };
  const read = (user: User, query = '') => messagesOf(job, user, new URLSearchParams(query));
  const texts = (page: ReturnType<typeof read>) => page.messages.map(({ body }) => body);
  expect(refusal(() => read(rider))).toBe('RIDE_MESSAGE_UNAVAILABLE');
  until('DRIVER_EN_ROUTE');
  const driver = users.get(job.driver_user_id ?? '') as User;

  // Sends everything twice under one client_id, as a phone does that got no answer. The counts
  // below would double if the repetition were stored. What was sent is returned, so that it can be
  // sent again later.
  const write = (user: User, body: string, client_id: string = randomUUID()) => {
    const sent = { client_id, assignment_driver_id: driver.id, body };
    for (const _ of twice)
      expect(sendMessage(job, user, sent).message).toMatchObject({ body, sender: 'self' });
    return sent;
  };
  const said = Array.from({ length: 60 }, (_, at) => `Message ${at + 1}`);
  for (const [at, text] of said.entries()) {
    wait(5);
    write(at % 3 ? rider : driver, text);
  }
  const unread = () => [rider, driver].map((user) => unreadBy(job, user));
  // Of the 60 messages, those at 0, 3, 6 and so on are the driver's. That makes 20 for the rider
  // to read and 40 for the driver.
  expect(unread()).toEqual([20, 40]);
  // Without a query the newest 50 come back, here messages 11 to 60.
  expect(texts(read(rider))).toEqual(said.slice(10));
  // These answers may have been lost. What a phone goes on from has arrived.
  expect(unread()).toEqual([20, 40]);
  read(rider, 'after=60');
  // Asking for what follows 10 confirms the first ten. Of the 50 after them 16 are the driver's
  // own, which leaves 34 unread.
  read(driver, 'after=10');
  expect(unread()).toEqual([0, 34]);
  expect(read(driver)).toMatchObject({ more: true, direction: 'older', viewer_role: 'driver' });
  expect(texts(read(driver, 'before=11'))).toEqual(said.slice(0, 10));
  expect(texts(read(driver, 'after=58'))).toEqual(said.slice(58));
  expect(read(driver, 'after=1')).toMatchObject({ more: true, direction: 'newer' });

  const last = write(rider, 'Blue gate');
  const send = (changes: object) => refusal(() => sendMessage(job, rider, { ...last, ...changes }));
  expect(send({ body: ' ' })).toBe('RIDE_MESSAGE_INVALID');
  // A client_id stands for one text. The same id with other words is a mistake, not a repetition.
  expect(send({ body: 'Green gate' })).toBe('RIDE_MESSAGE_INVALID');
  expect(send({ assignment_driver_id: rider.id })).toBe('RIDE_MESSAGE_ASSIGNMENT_CHANGED');
  until('IN_PROGRESS');
  // Once the ride has started, a message that had already arrived is still confirmed, so the phone
  // can stop sending it. A new one is turned away, though the old ones stay readable.
  expect(send({})).toBe('done');
  expect(send({ client_id: randomUUID() })).toBe('RIDE_MESSAGE_UNAVAILABLE');
  expect(texts(read(driver)).at(-1)).toBe('Blue gate');
});
