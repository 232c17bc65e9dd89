/*
 * Drives the shared-ride service through direct function calls, with no browser page involved.
 * Most tests take the same path: `share` turns a new quote into a request, two requests that fit
 * form a group, a driver accepts the group's offer, and `journeyFor` gives the journey whose stops
 * are then worked off in order. Requests, jobs and simulated time are shared state, so tests place
 * their people and drivers in areas named after the test to keep them from being matched with each
 * other. `refusal` gives the error code of a failed call, or 'done' when the call went through.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { creditExtra, endedTrips } from '../../service/money/earnings.ts';
import { payoutRecord } from '../../service/money/payouts.ts';
import { notificationsOf } from '../../service/notices.ts';
import {
  arriveAtShareStop,
  completeShareStop,
  journeyFor,
  lockFares,
  showJourney,
  showRequest,
} from '../../service/rideShare/journeys.ts';
import { rideAlong } from '../../service/rideShare/locals.ts';
import {
  acceptShare,
  askAgain,
  declineShare,
  ownGroup,
  shareOffersOf,
} from '../../service/rideShare/offers.ts';
import { nextShareStop, type ShareRequest, type ShareStop } from '../../service/rideShare/records.ts';
import { cancelRequest, requestShare } from '../../service/rideShare/requests.ts';
import { activeCheckin, openCheckin } from '../../service/safety/checkins.ts';
import { isRiding } from '../../service/trip/booking.ts';
import { goOffline, isFree, report } from '../../service/trip/duty.ts';
import { cancelByRider } from '../../service/trip/ending.ts';
import { makeQuote } from '../../service/trip/quotes.ts';
import { drivenTogether } from '../../service/trip/rides.ts';
import { vehicleOf } from '../../service/trip/vehicles.ts';
import { type Job, jobs, type User } from '../../service/world.ts';
import { ask, pushesTo } from './parcelCourse.ts';
import { cancelling, driverAt, goOn, order, person, refusal, twice, wait, way } from './rideCourse.ts';
import { faultsOfMoney } from './rideMoney.ts';

/**
 * Makes a new quote for each call, so one rider can ask again after cancelling. `more` is spread
 * last and therefore overrides the route, the single passenger or other defaults.
 */
const share = (rider: User, more: object = {}) =>
  requestShare(rider, makeQuote(rider, { ...way, passenger_count: 1, ride_share: true, ...more }).id);
/** Half a kilometre further at both ends. */
const nearby = { pickup_lat: way.pickup_lat + 0.004, dropoff_lat: way.dropoff_lat + 0.004 };

test('people of one area who go the same way share a ride, if a car takes them all', () => {
  // Each row holds a label, what the second rider asks for differently, the second half of their
  // area name, and whether a match is expected. Apart from the first row, each breaks one
  // condition, so a failure points to the condition that no longer holds.
  const cases: [string, object, string, boolean][] = [
    ['the same way', nearby, 'here', true],
    ['somewhere else', { dropoff_lat: way.pickup_lat + 0.1 }, 'here', false],
    ['from far away', { pickup_lat: way.pickup_lat + 0.1 }, 'here', false],
    ['in another area', nearby, 'there', false],
    ['in a car of another kind', { ...nearby, vehicle_tier_code: 'XL' }, 'here', false],
    ['with too many', { ...nearby, vehicle_tier_code: 'COMFORT', passenger_count: 3 }, 'here', false],
  ];
  for (const [who, more, place, together] of cases) {
    // The first rider brings two people. With the usual single passenger beside them that makes 3
    // seats, which fits; in the last row it is 2 + 3 = 5, which doesn't.
    const first = share(person('RIDER', `${who} here`), { passenger_count: 2 });
    const second = share(person('RIDER', `${who} ${place}`), more);
    expect([first.status, second.status], who).toEqual(Array(2).fill(together ? 'MATCHED' : 'WAITING'));
    // Two requests without a group both have null here and would count as equal. The second half
    // of the expectation allows for that, so unmatched riders pass either with no group or with
    // different ones.
    expect(first.group_id === second.group_id, who).toBe(together || first.group_id === null);
  }
});

test('a shared ride from the search for others to its locked fares', () => {
  const driver = driverAt('share', 1);
  const riders = [person('RIDER', 'share'), person('RIDER', 'share')] as const;
  const first = share(riders[0]);
  // A request that still waits for company already counts as a ride, so an ordinary order is
  // refused beside it. Cancelling it frees the rider, which is why the same person can ask again
  // two lines further on.
  expect(refusal(() => order(riders[0]))).toBe('ACTIVE_RIDE_EXISTS');
  expect(refusal(() => cancelRequest(first))).toBe('done');
  const requests = [share(riders[0]), share(riders[1], nearby)] as const;
  // Once matched, a request can't be withdrawn this way any more, because somebody else's ride now
  // depends on it.
  expect(refusal(() => cancelRequest(requests[0]))).toBe('JOB_NOT_IN_PROGRESS');

  const group = ownGroup(riders[1], requests[0].group_id ?? '');
  // An outsider gets the same answer as for a group that doesn't exist, so the refusal doesn't
  // tell them that there is one.
  expect(refusal(() => ownGroup(person('RIDER', 'share'), group.id))).toBe('RIDE_SHARE_REQUEST_NOT_FOUND');
  for (const _ of twice) askAgain(group);
  const [offer] = shareOffersOf(driver);
  // The capacity is the sum over the group: 1 + 1 passengers make 2.
  expect(offer).toMatchObject({ required_passenger_capacity: 2, requested_tiers: ['ECONOMY'] });
  // Accepting twice must lead to the very same journey object, as `toBe` compares identity. A
  // repeated tap may not create a second journey.
  const [journey, again] = twice.map(() => journeyFor(acceptShare(driver, offer?.id ?? '')));
  if (!journey) throw new Error('Nobody drives them.');
  expect(again).toBe(journey);
  expect(showJourney(journey)).toMatchObject({
    journey_status: 'READY',
    peak_projected_onboard_passengers: 2,
  });
  const { registration_number } = vehicleOf(driver);
  for (const request of requests)
    expect(showRequest(request).driver).toMatchObject({ vehicle: { registration_number } });

  // Stops have a fixed order. The second one is refused because the first is open, and the first
  // because the driver isn't there yet, so the two codes come from different checks.
  const [pickup, second] = journey.stops;
  expect(refusal(() => arriveAtShareStop(driver, journey, second?.id ?? ''))).toBe('STOPS_NOT_COMPLETED');
  expect(refusal(() => arriveAtShareStop(driver, journey, pickup?.id ?? ''))).toBe(
    'DRIVER_TOO_FAR_FROM_STOP',
  );
  const aboard: number[] = [];
  const free: number[] = [];
  // The loop asks for the next stop anew after each round and ends when none is left. The three
  // refusals at its top hold at every stop: no locking of fares, no going offline, and no
  // completing before arriving.
  for (let stop = nextShareStop(journey); stop; stop = nextShareStop(journey)) {
    const { id, lat, lng } = stop;
    expect(refusal(() => lockFares(journey))).toBe('STOPS_NOT_COMPLETED');
    expect(refusal(() => goOffline(driver))).toBe('DRIVER_HAS_ACTIVE_JOB');
    expect(refusal(() => completeShareStop(journey, id))).toBe('STOPS_NOT_COMPLETED');
    wait(60);
    report(driver, { lat, lng, accuracy_meters: 5 });
    // Arriving and completing are each sent twice, as after a lost reply. The passenger counts
    // below would be off if a repeat counted again.
    for (const _ of twice) arriveAtShareStop(driver, journey, id);
    for (const _ of twice) completeShareStop(journey, id);
    aboard.push(showJourney(journey).current_onboard_passengers);
    // A rider who has arrived may take the next ride, though the others are still on the way.
    free.push(riders.filter((rider) => !isRiding(rider)).length);
  }
  // Both pickups come before the first drop-off, so the car holds 1, 2, 1 and 0 people after the
  // four stops. The first rider to get out is free after the third stop, the other after the
  // fourth.
  expect(aboard).toEqual([1, 2, 1, 0]);
  expect(free).toEqual([0, 0, 1, 2]);

  // The finished journey no longer shows its driver. `toMatchObject` also compares the length of
  // arrays, so the single entry means that a rider sees their own membership and not the other's.
  expect(showRequest(requests[0])).toMatchObject({
    driver: null,
    journey: { journey_status: 'COMPLETED', members: [{ member_status: 'DROPPED_OFF' }] },
  });
  // The locked total must be exactly the sum of what the riders pay, with no cent lost or added in
  // the split.
  const { locked_rider_total_cents: total } = lockFares(journey);
  const fares = requests.map((request) => showRequest(request).settlement?.members[0]);
  expect(fares.reduce((sum, fare) => sum + (fare?.rider_total_cents ?? 0), 0)).toBe(total);
  // Each rider pays 70 percent of what the ride alone would have cost: 1000 cents become 700. The
  // comparison is exact, so a different discount or rounding shows up here.
  for (const fare of fares)
    expect(fare?.rider_total_cents).toBe((fare?.original_standard_total_cents ?? 0) * 0.7);
  // Exactly one job per rider may exist at the end. The request that was cancelled at the
  // beginning and the order that was refused must have left none behind.
  for (const [index, rider] of riders.entries())
    expect([...jobs.values()].filter(({ rider_user_id }) => rider_user_id === rider.id)).toEqual([
      expect.objectContaining({
        job_status: 'COMPLETED',
        driver_user_id: driver.id,
        final_total_cents: fares[index]?.rider_total_cents,
      }),
    ]);
  // From the first who got in to the last who got out, whoever sat beside them.
  expect(drivenTogether(endedTrips(driver))).toBe(180);
  expect(isFree(driver)).toBe(true);
  expect(order(riders[0]).job_status).toBe('SEARCHING');
});

test('no driver is asked for a shared ride with somebody who has just fled from them', () => {
  const [feared, other] = [driverAt('fled', 1), driverAt('fled', 3)];
  const riders = [person('RIDER', 'fled'), person('RIDER', 'fled')] as const;
  const job = order(riders[1]);
  // The job needs an assigned driver before the rider cancels, or there would be nobody for the
  // safety concern to be held against.
  while (job.job_status !== 'DRIVER_EN_ROUTE') goOn(job);
  cancelByRider(riders[1], job, { ...cancelling(job), reason_code: 'SAFETY_CONCERN' });
  // Only one of the two had trouble with the driver, yet the offer goes to the group as a whole.
  // One rider's concern is thus enough to keep the driver from the shared ride.
  for (const rider of riders) share(rider);
  wait(5);
  expect([feared, other].map((driver) => shareOffersOf(driver).length)).toEqual([0, 1]);
});

test('a driver who is asked on a shared ride whether all is well is asked about that ride', () => {
  const driver = driverAt('asked', 1);
  for (const _ of twice) share(person('RIDER', 'asked'));
  // Nobody calls `askAgain` here: after a few seconds the offer reaches the driver without it.
  // Reading the offers straight away could find none.
  wait(5);
  const journey = journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
  // The default only satisfies the type checker, for which the first stop may be undefined.
  const [{ id, lat, lng } = { id: '', lat: 0, lng: 0 }] = journey.stops;
  wait(60);
  report(driver, { lat, lng, accuracy_meters: 5 });
  arriveAtShareStop(driver, journey, id);
  openCheckin(driver);
  // The check-in must carry the id of the journey, not of a rider's request or job. Having arrived
  // at the first stop is enough for the trip to count as in progress.
  expect(activeCheckin(driver)?.trip).toMatchObject({
    id: journey.id,
    status: 'IN_PROGRESS',
    pickup: 'Church Square',
    destination: 'State Theatre',
  });
});

test('a shared ride whose driver never comes keeps nobody from riding for good', () => {
  const driver = driverAt('left waiting', 1);
  const riders = twice.map(() => person('RIDER', 'left waiting'));
  for (const rider of riders) share(rider);
  wait(5);
  journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
  // The driver accepted but never reports or arrives. After these four hours both riders must be
  // able to order again without anybody having cancelled.
  wait(4 * 3600);
  expect(riders.map((rider) => refusal(() => order(rider)))).toEqual(['done', 'done']);
});

test('a car breaks down with one rider still in it: support ends the ride, and everybody is free', () => {
  const driver = driverAt('broken down', 1);
  const riders = twice.map(() => person('RIDER', 'broken down'));
  const requests = riders.map((rider) => share(rider));
  wait(5);
  const journey = journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
  // Two pickups and one drop-off are served, which leaves one rider in the car and the fourth stop
  // open.
  for (const { id, lat, lng } of journey.stops.slice(0, 3)) {
    report(driver, { lat, lng, accuracy_meters: 5 });
    arriveAtShareStop(driver, journey, id);
    completeShareStop(journey, id);
  }
  // The third stop is the first drop-off, so this is the request of the rider who has arrived.
  // Jobs are looked up by request id: the arrived rider has a completed one, the other has none
  // yet.
  const there = journey.stops[2]?.request_id;
  // Who has arrived can report what they left in the car, while the others ride on.
  expect(requests.map(({ id }) => jobs.get(id)?.job_status)).toEqual(
    requests.map(({ id }) => (id === there ? 'COMPLETED' : undefined)),
  );
  // Ending is sent twice, and the second call must change nothing. The single notification
  // expected below would otherwise become two.
  for (const _ of twice) ask(driver, 'POST ride-share/groups/:id/end', journey.group_id);
  expect(refusal(() => lockFares(journey))).toBe('STOPS_NOT_COMPLETED');
  expect(refusal(() => arriveAtShareStop(driver, journey, journey.stops[3]?.id ?? ''))).toBe(
    'JOB_NOT_IN_PROGRESS',
  );
  expect(isFree(driver)).toBe(true);
  // Also a driver whose app was closed hears of it, once for each rider who was still to be brought.
  const news = notificationsOf(driver).filter(({ title }) => title === 'VURO ended your trip');
  expect(news).toHaveLength(1);
  for (const [index, request] of requests.entries()) {
    const arrived = request.id === there;
    const { request: told, settlement } = showRequest(request);
    // The rider who arrived keeps a matched request and a settlement. The one left in the car is
    // cancelled and has none.
    expect([told.status, settlement !== null]).toEqual(arrived ? ['MATCHED', true] : ['CANCELLED', false]);
    const ride = jobs.get(request.id) as Job;
    // Faults found in the money are spread into the list after the status. A list with the status
    // alone therefore also proves that there were none.
    expect([ride.job_status, ...faultsOfMoney(ride)]).toEqual([arrived ? 'COMPLETED' : 'CANCELLED']);
    expect(refusal(() => order(riders[index] as User))).toBe('done');
  }
});

test('who doesn’t come to a shared ride is taken out of it: the other rides on, and nobody owes anything for it', () => {
  // A driver who saw no other way may have said that they got in.
  for (const aboard of [false, true]) {
    const driver = driverAt(`left out ${aboard}`, 1);
    const riders = twice.map(() => person('RIDER', `left out ${aboard}`));
    const requests = riders.map((rider) => share(rider));
    wait(5);
    const journey = journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
    // Serves the next open stop: drive there, arrive, then `act`. The last step can be replaced,
    // so a driver can also be left standing at a pickup.
    const bring = (act = completeShareStop) => {
      const { id, lat, lng } = nextShareStop(journey) as ShareStop;
      report(driver, { lat, lng, accuracy_meters: 5 });
      arriveAtShareStop(driver, journey, id);
      act(journey, id);
    };
    // The route decides who is picked up first, so the absent rider is found through the first
    // stop. With two requests, `1 - late` is the index of the other.
    const late = requests.findIndex(({ id }) => id === journey.stops[0]?.request_id);
    const [absent, other] = [requests[late], requests[1 - late]] as [ShareRequest, ShareRequest];
    // In the first round the driver only arrives; in the second the absent rider is also marked as
    // picked up. Taking them out must work from both states.
    bring(aboard ? completeShareStop : () => journey);
    const takeOut = () => ask(driver, 'POST ride-share/:id/take-out', absent.id);
    takeOut();
    expect(refusal(takeOut)).toBe('RIDE_SHARE_REQUEST_NOT_FOUND');

    expect(showRequest(absent)).toMatchObject({ request: { status: 'CANCELLED' }, settlement: null });
    const ride = jobs.get(absent.id) as Job;
    expect([ride.job_status, ...faultsOfMoney(ride)]).toEqual(['CANCELLED']);
    expect(refusal(() => order(riders[late] as User))).toBe('done');
    // The driver, who follows the route in a maps app, hears that there is another way to go now.
    expect(notificationsOf(driver).map(({ title }) => title)).toContain('One rider less on your shared ride');
    // Nobody is aboard in either round, even where the absent rider had been marked as picked up.
    // The raised revision shows that the route changed.
    expect(showJourney(journey)).toMatchObject({
      current_onboard_passengers: 0,
      route_revision: 2,
      next_stop: { request_id: other.id, stop_type: 'PICKUP', stop_sequence: 1 },
    });
    // Two stops remain, the pickup and the drop-off of the other rider.
    for (const _ of twice) bring();
    // The whole total is the fare of the one who rode; nothing is added for the absent rider.
    expect(lockFares(journey)).toMatchObject({
      locked_rider_total_cents: other.rider_total_cents,
      member_count: 1,
    });
    expect(jobs.get(other.id)?.job_status).toBe('COMPLETED');
  }
});

test('nobody is told to pay a shared ride in cash or to take any, so none is taken off the next payout', () => {
  const driver = driverAt('share money', 1);
  for (const _ of twice) share(person('RIDER', 'share money'));
  wait(5);
  const journey = journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
  for (let stop = nextShareStop(journey); stop; stop = nextShareStop(journey)) {
    wait(60);
    report(driver, { lat: stop.lat, lng: stop.lng, accuracy_meters: 5 });
    arriveAtShareStop(driver, journey, stop.id);
    completeShareStop(journey, stop.id);
  }
  for (const { body } of notificationsOf(driver).filter(({ title }) => title === 'Trip completed'))
    expect(body).toContain('Do not collect or hand over cash');
  // The tip belongs to no job and was paid by card, so it brings no cash into the reckoning.
  const tip = { kind: 'TIP', job_id: null, payment_method: 'CARD', description: '' } as const;
  creditExtra(driver, { ...tip, amount_cents: 5000 });
  // The full 5000 must be available. Had the two shared rides been treated as cash in the driver's
  // hands, something would be missing.
  expect(payoutRecord(driver).available_for_payout_cents).toBe(5000);
  expect(endedTrips(driver).map(({ payment_method }) => payment_method)).toEqual([
    'RIDE_SHARE',
    'RIDE_SHARE',
  ]);
});

test('a shared ride that was refused beside another ride stays refused', () => {
  const rider = person('RIDER', 'refused');
  const { id } = makeQuote(rider, { ...way, ride_share: true });
  const ride = order(rider);
  expect(refusal(() => requestShare(rider, id))).toBe('ACTIVE_RIDE_EXISTS');
  cancelByRider(rider, ride, cancelling(ride));
  // The quote can't be tried again once the other ride is gone. A late retry of the refused
  // request must not suddenly book a shared ride.
  expect(refusal(() => requestShare(rider, id))).toBe('QUOTE_EXPIRED');
});

test('who finds no company or no driver is free to choose again, and hears of it', async () => {
  const [alone, left, other] = [1, 2, 3].map(() => person('RIDER', 'nobody')) as [User, User, User];
  const lonely = share(alone, { dropoff_lat: way.pickup_lat + 0.1 });
  const [request] = [share(left), share(other, nearby)];
  const group = ownGroup(left, request?.group_id ?? '');
  // No driver exists in this area yet, so asking fails at once. The one who is added next gets the
  // offer after a short wait.
  expect(refusal(() => askAgain(group))).toBe('NO_ELIGIBLE_RIDE_SHARE_DRIVER');
  const driver = driverAt('nobody', 1);
  wait(5);
  declineShare(driver, shareOffersOf(driver)[0]?.id ?? '');
  wait(60);
  // A driver who has declined isn't asked about the same group again.
  expect(shareOffersOf(driver)).toEqual([]);
  wait(600);
  // 5 + 60 + 600 = 665 seconds have passed. The group without a driver has given up by then, while
  // the rider without company still waits and expires only during the next 1200 seconds.
  expect([request?.status, lonely.status]).toEqual(['EXPIRED', 'WAITING']);
  order(left);
  // Must be set up before the wait in which the request expires, so that the push sent then is
  // among those it returns.
  const toAlone = pushesTo(alone);
  wait(1200);
  expect(lonely.status).toBe('EXPIRED');
  expect(await toAlone()).toMatchObject([{ title: 'Nobody shares your ride' }]);
});

test('somebody rides along and somebody drives where nobody else is around', () => {
  const request = share(person('RIDER', null), { vehicle_tier_code: 'XL', passenger_count: 5 });
  // Supplies the missing company, so the request is matched at once. The test then serves no stop
  // itself: time alone has to bring the journey to its end.
  rideAlong(request);
  expect(request.status).toBe('MATCHED');
  wait(1800);
  expect(showRequest(request)).toMatchObject({ journey: { journey_status: 'COMPLETED' } });
  expect(showRequest(request).settlement).toBeTruthy();
});

test('whoever is part of a shared ride can write to support about it while it runs, and nobody else', () => {
  const driver = driverAt('writes', 1);
  const riders = twice.map(() => person('RIDER', 'writes')) as [User, User];
  const requests = riders.map((rider) => share(rider));
  wait(5);
  const journey = journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
  // Drivers and riders write through different routes with differently named fields. This hides
  // the difference, so both can be checked by the same outcome.
  const write = (user: User, job_id = '') =>
    refusal(() =>
      user.role === 'DRIVER'
        ? ask(user, 'POST driver/next/help/requests', '', {
            ...{ request_id: randomUUID(), topic: 'TRIPS_PASSENGERS', description: 'The car smokes', job_id },
          })
        : ask(user, 'POST support/cases', '', {
            ...{ request_id: randomUUID(), topic: 'CANCELLATION', body: 'Please take me out', job_id },
          }),
    );
  expect(write(driver, journey.id)).toBe('done');
  for (const [index, rider] of riders.entries()) {
    // A rider may name either their own request or the common journey. The other rider's request
    // is refused as if it didn't exist, and so is the journey for somebody outside it.
    expect([write(rider, requests[index]?.id), write(rider, journey.id)]).toEqual(['done', 'done']);
    expect(write(rider, requests[1 - index]?.id)).toBe('JOB_NOT_FOUND');
  }
  expect(write(person('RIDER', 'writes'), journey.id)).toBe('JOB_NOT_FOUND');
});

test('riders who share a ride don’t learn where the others live', () => {
  const driver = driverAt('homes', 1);
  const rider = person('RIDER', 'homes');
  const first = share(rider, { pickup_address: '1 First Street' });
  const other = { ...nearby, pickup_address: '2 Second Street', dropoff_address: '3 Third Street' };
  const second = share(person('RIDER', 'homes'), other);
  const group = ownGroup(rider, first.group_id ?? '');
  askAgain(group);
  journeyFor(acceptShare(driver, shareOffersOf(driver)[0]?.id ?? ''));
  // The whole answer is searched as text, so a detail of the other rider is found in whatever
  // field it turns up. The rider's own address must be there, which shows that the text does hold
  // addresses.
  const seen = JSON.stringify(showRequest(first));
  expect(seen).toContain('1 First Street');
  for (const secret of ['2 Second Street', '3 Third Street', String(nearby.pickup_lat), second.rider_user_id])
    expect(seen).not.toContain(secret);
});
