/*
 * Follows drivers through their working day: which rides they are offered, which are accepted for
 * them, and how long they may stay online. A test puts a driver and a rider into an area of their
 * own, changes the driver's wishes or destination, orders a ride and counts the offers. Hours go
 * by on a simulated clock in seconds, with location reports sent by hand wherever the driver's
 * phone should count as alive. Order matters throughout, because an offer is judged by the wishes
 * that held when it was made.
 */
import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { now } from '../../service/core/clock.ts';
import {
  chooseDestination,
  destinationOf,
  dropDestination,
  goHomeByItself,
  savePlace,
} from '../../service/trip/destination.ts';
import { offersOf } from '../../service/trip/dispatch.ts';
import { dutyRecord, goOffline, goOnline, isOnline, report } from '../../service/trip/duty.ts';
import { endEarly, previewEnding } from '../../service/trip/ending.ts';
import { chooseVehicle, preferencesOf, savePreferences } from '../../service/trip/preferences.ts';
import { sendToReview } from '../../service/trip/vehicleReviews.ts';
import { vehicleOf } from '../../service/trip/vehicles.ts';
import { type Job, jobs, type User } from '../../service/world.ts';
import { door, driverAt, goOn, offered, order, person, refusal, wait } from './rideCourse.ts';

const at = (lat: number, lng: number) => ({ lat, lng, address: 'Somewhere' });
const to = (place: ReturnType<typeof at>) => ({ dropoff_lat: place.lat, dropoff_lng: place.lng });

/**
 * Saving takes the whole set of preferences, so the present values are read first and the changes
 * laid over them. The vehicle goes along too, which lets a test name a wrong one through the same
 * path.
 */
function prefer(driver: User, changes: object) {
  const { vehicle_id, disabled_tiers, pet_friendly_enabled, auto_accept_enabled } = preferencesOf(driver);
  savePreferences(driver, {
    vehicle_id,
    disabled_tiers,
    pet_friendly_enabled,
    auto_accept_enabled,
    ...changes,
  });
}

test('drivers are asked only for the rides that they want', () => {
  // Each case holds the driver's wish, what is special about the ride, and the number of offers
  // expected. An area per case keeps a ride from reaching the driver of another one.
  const cases: [object, object, number][] = [
    [{ disabled_tiers: ['ECONOMY'] }, {}, 0],
    [{ disabled_tiers: ['COMFORT'] }, {}, 1],
    [{ pet_friendly_enabled: false }, { pet_friendly: true }, 0],
    [{ pet_friendly_enabled: false }, {}, 1],
  ];
  for (const [index, [wish, ride, offers]] of cases.entries()) {
    const driver = driverAt(`wish ${index}`, 1);
    prefer(driver, wish);
    order(person('RIDER', `wish ${index}`), ride);
    expect(offered(driver)).toEqual([offers]);
  }
  const driver = driverAt('wishes', 1);
  // Taken from the driver's own preferences, so that disabling these codes leaves no tier over at
  // all.
  const codes = preferencesOf(driver).tiers.map(({ code }) => code);
  // Refused: no kind of ride at all, and a choice for a vehicle that the driver has changed since on another phone.
  for (const wish of [{ disabled_tiers: codes }, { vehicle_id: 'another' }])
    expect(refusal(() => prefer(driver, wish))).toBe('RIDE_PREFERENCES_NOT_SAVED');
  // Even choosing the vehicle already in use is refused while the driver is online.
  const { vehicle_id } = preferencesOf(driver);
  expect(refusal(() => chooseVehicle(driver, vehicle_id))).toBe('DRIVER_MUST_BE_OFFLINE');
});

test('of two rides at once, one is accepted automatically, and none for a driver who is away', () => {
  const [eager, other] = [driverAt('eager', 1), driverAt('eager', 2)];
  for (const driver of [eager, other]) prefer(driver, { auto_accept_enabled: true });
  const rides = [
    order(person('RIDER', 'eager')),
    order(person('RIDER', 'eager')),
    order(person('RIDER', 'eager')),
  ];
  wait(5);
  const drivers = rides.map((job) => job.driver_user_id);
  // Which ride finds which driver is not fixed, so both sides are sorted. With three rides and two
  // drivers exactly one ride must be left with null, which shows that nobody accepted two.
  expect(drivers.toSorted()).toEqual([eager.id, other.id, null].toSorted());

  const away = driverAt('away', 1);
  prefer(away, { auto_accept_enabled: true });
  // Ninety seconds without a location report are enough: the driver still wishes to accept
  // automatically, yet the ride goes on searching.
  wait(90);
  const job = order(person('RIDER', 'away'));
  wait(5);
  expect(job.job_status).toBe('SEARCHING');
});

test('what lay before a driver already is not accepted automatically against newer wishes', () => {
  const menlyn = at(-25.7826, 28.2757);
  // What changes between the offer and the switch to automatic acceptance, and whether the older
  // offer may still be accepted.
  const cases: [string, (driver: User) => void, boolean][] = [
    ['no change', () => undefined, true],
    ['other rides', (driver) => prefer(driver, { disabled_tiers: ['ECONOMY'] }), false],
    [
      'another way',
      (driver) => chooseDestination(driver, { point: menlyn, label: 'Menlyn', arrive_by: null }),
      false,
    ],
  ];
  for (const [area, change, accepted] of cases) {
    const driver = driverAt(area, 1);
    const job = order(person('RIDER', area));
    expect(offered(driver)).toEqual([1]);
    // This has to happen after the offer is out and before automatic acceptance is switched on; in
    // any other order the offer would already match the new wishes or be accepted too early.
    change(driver);
    const { disabled_tiers } = preferencesOf(driver);
    prefer(driver, { disabled_tiers, auto_accept_enabled: true });
    wait(5);
    // The area is compared along with the result so that a failure names its case.
    expect([area, job.driver_user_id !== null]).toEqual([area, accepted]);
  }
});

test('with a destination, rides come that lead there, and none that lead away', () => {
  const menlyn = at(-25.7826, 28.2757);
  // Distances to the destination decide the cases: the second drop-off lies about 1 km from it and
  // the third about 3 km, while the last two are some 9 and 16 km away and bring no offer.
  const cases: [string, ReturnType<typeof at>, number][] = [
    ['to it', menlyn, 1],
    ['near it', at(-25.775, 28.27), 1],
    ['most of the way', at(-25.765, 28.25), 1],
    ['around the corner', at(-25.7477, 28.1948), 0],
    ['away from it', at(-25.7391, 28.12), 0],
  ];
  for (const [name, end, offers] of cases) {
    const driver = driverAt(name, 0.5);
    chooseDestination(driver, { point: menlyn, label: 'Menlyn', arrive_by: null });
    order(person('RIDER', name), to(end));
    expect([name, ...offered(driver)]).toEqual([name, offers]);
  }

  const driver = driverAt('in time', 0.5);
  // Counted from the service's clock, not the computer's, since the tests move that clock on.
  // Three minutes ahead is refused as too soon, twenty is taken.
  const arrive = (minutes: number) =>
    chooseDestination(driver, {
      point: menlyn,
      label: 'Menlyn',
      arrive_by: new Date(now() + minutes * 60_000).toISOString(),
    });
  expect(refusal(() => arrive(3))).toBe('ARRIVAL_TIME_TOO_SOON');
  arrive(20);
  // This drop-off lies some 1.6 km from the destination, and the ride is still offered with twenty
  // minutes to go.
  order(person('RIDER', 'in time'), to(at(-25.79, 28.29)));
  expect(offered(driver)).toEqual([1]);
  // One minute past the chosen arrival time, when the destination must have lapsed by itself.
  wait(21 * 60);
  expect(destinationOf(driver)).toBeNull();
  // Those 21 silent minutes are longer than the 601 seconds after which a later test finds a
  // driver offline, so the driver goes online anew.
  online(driver);
  // Without an arrival time nothing can lapse, so it is going offline that clears this
  // destination.
  chooseDestination(driver, { point: menlyn, label: 'Menlyn', arrive_by: null });
  goOffline(driver);
  online(driver);
  expect(destinationOf(driver)).toBeNull();
});

/** The driver's phone goes on telling where it is. */
function work(driver: User, hours: number) {
  // Goes in steps of five minutes and stops as soon as the driver is offline, so less than the
  // asked hours may pass. Hours that are no multiple of five minutes are rounded up: 0.2 hours are
  // 12 minutes, which makes three steps or 15 minutes.
  for (let minute = 0; minute < hours * 60 && isOnline(driver); minute += 5) {
    wait(300);
    // Asked again because the wait itself may have ended the duty; a report is sent only for a
    // driver who is still online.
    if (isOnline(driver)) report(driver, { ...door, accuracy_meters: 5 });
  }
}
const hoursLeft = (driver: User) => dutyRecord(driver).runtime.seconds_until_fatigue_limit / 3600;
const online = (driver: User) => goOnline(driver, { ...door, accuracy_meters: 5 });

test('after twelve hours a driver finishes the ride, then rests for six, whatever the day and the breaks', () => {
  const driver = driverAt('long day', 1);
  work(driver, 8);
  goOffline(driver);
  // Five hours are shorter than the six of a full rest, so the eight hours worked before them
  // still count.
  wait(5 * 3600);
  online(driver);
  // A phone that was off, or a service that stood still, is no work.
  work(driver, 1);
  wait(2 * 3600);
  online(driver);
  // Twelve hours less 8 and 1 leave 3. Of the two silent hours only ten minutes count, hence the
  // sixth of an hour that is taken off.
  expect(hoursLeft(driver)).toBeCloseTo(3 - 1 / 6, 1);
  expect(dutyRecord(driver).duty.fatigue_locked_at).toBeNull();

  // About 2.83 hours are left, so this work leaves some five minutes, and the limit is reached in
  // the middle of the ride that follows.
  work(driver, 2.75);
  const job: Job = order(person('RIDER', 'long day'));
  while (job.job_status !== 'IN_PROGRESS') goOn(job);
  work(driver, 1);
  expect(hoursLeft(driver)).toBe(0);
  // The hours are used up, but a ride under way keeps its driver online until it has ended.
  expect(isOnline(driver)).toBe(true);
  goOn(job);
  wait(5);
  expect(isOnline(driver)).toBe(false);
  const { fatigue_locked_at, fatigue_unlock_at } = dutyRecord(driver).duty;
  expect(Date.parse(fatigue_unlock_at ?? '') - Date.parse(fatigue_locked_at ?? '')).toBe(6 * 3_600_000);
  // One minute short of six hours after the ride. As the driver is still refused here, the rest
  // cannot have begun when the hours ran out, most of an hour before the ride ended.
  wait(6 * 3600 - 60);
  expect(refusal(() => online(driver))).toBe('FATIGUE_REST_REQUIRED');
  wait(60);
  online(driver);
  expect(hoursLeft(driver)).toBe(12);
  expect(dutyRecord(driver).duty).toMatchObject({ fatigue_locked_at: null, fatigue_unlock_at: null });
});

test('a ride is work to its end, also while the driver’s phone is silent', () => {
  const driver = driverAt('silent', 1);
  const job = order(person('RIDER', 'silent'));
  while (job.job_status !== 'IN_PROGRESS') goOn(job);
  wait(3 * 3600);
  // All three silent hours count, 12 − 3 = 9, whereas without a ride only the first ten minutes of
  // silence did.
  expect(hoursLeft(driver)).toBeCloseTo(9, 1);
  endEarly(job, previewEnding(job, { reason_code: 'RIDER_REQUEST' }).id);
  expect(hoursLeft(driver)).toBeCloseTo(9, 1);
  goOffline(driver);
  // Four hours offline neither use up hours nor give any back, since they are no full rest.
  wait(4 * 3600);
  online(driver);
  expect(hoursLeft(driver)).toBeCloseTo(9, 1);
});

test('nobody stays online without being asked for rides', () => {
  const [away, stuck] = [driverAt('away', 1), driverAt('stuck', 1)];
  work(away, 0.5);
  sendToReview(vehicleOf(stuck).id);
  expect([away, stuck].map((driver) => dutyRecord(driver).runtime.is_online)).toEqual([true, false]);
  // Just over ten minutes. The half hour before, with a report every five minutes, left this
  // driver online; the same silence without reports does not.
  wait(601);
  expect(dutyRecord(away).runtime.is_online).toBe(false);
});

test('in the last half hour the way leads home by itself, unless the driver says no', () => {
  const driver = driverAt('home', 1);
  expect(refusal(() => goHomeByItself(driver, { enabled: true }))).toBe('HOME_REQUIRED');
  savePlace(driver, 'home', { point: at(-25.7826, 28.2757), name: 'Home' });
  goHomeByItself(driver, { enabled: true });
  // Another destination, given up in the morning, has nothing to do with the way home.
  chooseDestination(driver, { point: at(-25.75, 28.2), label: 'Gym', arrive_by: null });
  dropDestination(driver);
  // Rounded up to 137 steps, or 685 minutes, this leaves 35 of the 720: still more than half an
  // hour, so no destination yet.
  work(driver, 11.4);
  expect(destinationOf(driver)).toBeNull();
  // Three more steps leave 20 minutes, and the way home has set in.
  work(driver, 0.2);
  expect(destinationOf(driver)).toMatchObject({ mode: 'AUTO_HOME', label: 'Home' });
  // Giving up the way home itself is the driver's no. It holds until the wish is switched on
  // again, which then takes effect at once.
  dropDestination(driver);
  expect(destinationOf(driver)).toBeNull();
  goHomeByItself(driver, { enabled: true });
  expect(destinationOf(driver)).toMatchObject({ mode: 'AUTO_HOME' });
});

test('a driver who is alone is asked for rides of the wanted kind towards the destination', () => {
  const driver = driverAt(null, 0.5);
  prefer(driver, { disabled_tiers: ['ECONOMY'] });
  const menlyn = at(-25.7826, 28.2757);
  chooseDestination(driver, { point: menlyn, label: 'Menlyn', arrive_by: null });
  // No rider is ordered here; the ride has to come from the service's own simulation. The driver
  // reports every five seconds to stay reachable, for one minute at most. Without an offer the
  // lookup below finds no job and the test fails.
  for (let time = 0; time < 60 && !offersOf(driver).length; time += 5) {
    report(driver, { ...door, accuracy_meters: 5 });
    wait(5);
  }
  const job = jobs.get(offersOf(driver)[0]?.job ?? '');
  expect(job?.vehicle_tier_code).toBe('COMFORT');
});
