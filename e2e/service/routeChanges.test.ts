/*
 * Checks how rider and driver change the route of a running job, and that the price follows what
 * both agreed to. A change goes through three steps: a preview fixes the new price, its author
 * submits it, and the other party answers; only an accepted answer alters the job. `ride` brings a
 * job to the status a test needs, `ask` makes a preview and `agree` runs all three steps. The
 * import here is for its effects alone and stands first so that it runs before the service modules
 * are loaded.
 */
import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { dice } from '../../service/map/ground.ts';
import { complete, issuePin } from '../../service/trip/driving.ts';
import { report } from '../../service/trip/duty.ts';
import { endEarly, previewEnding, release } from '../../service/trip/ending.ts';
import { changesOf, pendingChange } from '../../service/trip/proposals.ts';
import { previewChange, resolveChange, submitChange } from '../../service/trip/routeChanges.ts';
import { isActive, type Job, type User } from '../../service/world.ts';
import { door, driverAt, faults, goOn, order, person, refusal, twice, wait } from './rideCourse.ts';

const [yes, no] = [{ accept: true }, { accept: false }];

const market = { lat: -25.7391, lng: 28.1992, address: 'Station Market' };
const zoo = { lat: -25.7388, lng: 28.1889, address: 'The zoo' };
const hospital = { dropoff_lat: -25.7312, dropoff_lng: 28.2031, dropoff_address: 'The hospital' };

/**
 * Moves a new job forward until it has the wanted status. That status must be one that `goOn`
 * really passes through, as nothing else ends the loop.
 */
function ride(area: string, status: Job['job_status'], more: object = {}) {
  const [driver, rider] = [driverAt(area, 1), person('RIDER', area)];
  const job = order(rider, more);
  while (job.job_status !== status) goOn(job);
  return { driver, rider, job };
}

/**
 * Taken from the signature of `previewChange`, so the helpers follow when the accepted changes do.
 */
type Wanted = Parameters<typeof previewChange>[2];
const ask = (by: User, job: Job, wanted: Wanted) => previewChange(by, job, wanted).route_change;
/**
 * `by` and `other` must be the two different parties of the job, since nobody can confirm their
 * own change.
 */
function agree(by: User, other: User, job: Job, wanted: Wanted) {
  const change = ask(by, job, wanted);
  submitChange(by, job, change.id);
  return resolveChange(other, job, change.id, yes);
}

test('another way costs what it would have cost from the start, once both have agreed', () => {
  const stops = [market];
  const wishes = { vehicle_tier_code: 'COMFORT', pet_friendly: true };
  // This ride has the stop from the beginning and serves as the yardstick for the price of the one
  // that gets it later.
  const known = ride('known', 'DRIVER_ASSIGNED', { stops, ...wishes }).job;
  const { driver, rider, job } = ride('agreed', 'DRIVER_ASSIGNED', wishes);
  // A deep copy is needed because the service changes the job in place; a plain reference would
  // always equal itself.
  const before = structuredClone(job);

  const change = ask(rider, job, { add_stop: market });
  // A preview can't be answered before it was sent, and only its author can send it: the driver
  // fails at both.
  expect(refusal(() => resolveChange(driver, job, change.id, yes))).toBe('ROUTE_CHANGE_NOT_SENT');
  expect(refusal(() => submitChange(driver, job, change.id))).toBe('ROUTE_CHANGE_NOT_SENT');
  for (const _ of twice) submitChange(rider, job, change.id);
  expect(refusal(() => resolveChange(rider, job, change.id, yes))).toBe('OTHER_PARTY_CONFIRMATION_REQUIRED');
  // Previewing and submitting, even twice, leave stops and price as they were.
  expect(job).toEqual(before);
  // The second acceptance must not add the stop again or charge for it twice.
  for (const _ of twice) resolveChange(driver, job, change.id, yes);
  expect(job.stops).toMatchObject([{ ...market, stop_status: 'PENDING' }]);
  expect(job.quoted_total_cents).toBe(known.quoted_total_cents);
  expect(job.quoted_total_cents).toBe(change.quoted_total_after_cents);
  // The driver has agreed already. A rider who withdraws the change now must not read that it is off.
  expect(refusal(() => resolveChange(rider, job, change.id, no))).toBe('ROUTE_CHANGE_PREVIEW_STALE');

  while (job.job_status !== 'IN_PROGRESS') goOn(job);
  const further = agree(driver, rider, job, { add_stop: zoo });
  agree(rider, driver, job, { add_stop: market });
  // The job now has three stops: the market, the zoo and the market again. A fourth is refused,
  // but a new destination is still possible, as the next change shows.
  expect(refusal(() => ask(rider, job, { add_stop: zoo }))).toBe('STOP_LIMIT_REACHED');
  expect(further.quoted_total_after_cents).toBeGreaterThan(further.quoted_total_before_cents);
  const last = agree(rider, driver, job, hospital);
  while (isActive(job)) goOn(job);
  expect(job).toMatchObject({ ...hospital, final_total_cents: last.quoted_total_after_cents });
  expect(faults(job)).toEqual([]);
});

test('a price that no longer holds is agreed to by nobody', () => {
  // Each row names an area, the status in which the change is proposed, the expected refusal and
  // what happens between sending and answering. The 181 seconds lie just past three minutes.
  const cases: [string, Job['job_status'], string, (of: ReturnType<typeof ride>) => unknown][] = [
    ['time', 'IN_PROGRESS', 'ROUTE_CHANGE_PREVIEW_EXPIRED', () => wait(181)],
    ['start', 'WAITING_FOR_VERIFICATION', 'ROUTE_CHANGE_PHASE_CHANGED', ({ job }) => [goOn(job), goOn(job)]],
    [
      'road',
      'IN_PROGRESS',
      'ROUTE_CHANGE_LOCATION_CHANGED',
      ({ driver }) => report(driver, { lat: -25.7826, lng: 28.2757, accuracy_meters: 5 }),
    ],
    ['end', 'IN_PROGRESS', 'JOB_NOT_IN_PROGRESS', ({ job }) => goOn(job)],
    [
      'driver',
      'DRIVER_EN_ROUTE',
      'DRIVER_NOT_ASSIGNED',
      ({ driver, job }) => release(driver, job, { reason_code: 'VEHICLE_ISSUE' }),
    ],
  ];
  for (const [area, status, code, happens] of cases) {
    const of = ride(area, status);
    const { driver, rider, job } = of;
    const [agreed, { id }] = [job.quoted_total_cents, ask(rider, job, { add_stop: zoo })];
    submitChange(rider, job, id);
    happens(of);
    expect(refusal(() => resolveChange(driver, job, id, yes))).toBe(code);
    // The late yes must leave no trace: no stop, and the price from before the proposal.
    expect(job).toMatchObject({ stops: [], quoted_total_cents: agreed });
  }
});

test('what another driver was asked is over, and so are stops that were left', () => {
  const { driver, rider, job } = ride('taken over', 'DRIVER_ASSIGNED');
  submitChange(rider, job, ask(rider, job, { add_stop: zoo }).id);
  // The second driver has to be there before the first releases the job, so that somebody can take
  // it over.
  const next = driverAt('taken over', 2);
  release(driver, job, { reason_code: 'VEHICLE_ISSUE' });
  while (job.job_status !== 'IN_PROGRESS') goOn(job);
  expect(job.driver_user_id).toBe(next.id);
  // The open proposal was put to the first driver, so it must not wait for an answer from the
  // second.
  expect(pendingChange(job)).toBeUndefined();

  agree(rider, next, job, { add_stop: zoo });
  goOn(job);
  // While the car is at a stop that isn't finished, the destination can't be moved. One more step
  // leaves the stop behind, and the change is possible.
  expect(refusal(() => ask(rider, job, hospital))).toBe('STOPS_NOT_COMPLETED');
  goOn(job);
  report(next, { ...market, accuracy_meters: 5 });
  const here = { dropoff_lat: market.lat, dropoff_lng: market.lng, dropoff_address: market.address };
  // The car stands exactly at the new destination, so nothing remains to be driven. A stop that
  // was already left would show up here as distance if it still counted.
  expect(previewChange(rider, job, here).route_comparison.new_remaining.distance_meters).toBe(0);
});

test('of two who change the route at once, or change it while the other ends it, one comes first', () => {
  const both = ride('both', 'IN_PROGRESS');
  const mine = ask(both.rider, both.job, { add_stop: zoo });
  // The rider's change is only a preview so far, yet it already blocks one from the driver.
  expect(refusal(() => ask(both.driver, both.job, { add_stop: market }))).toBe(
    'ROUTE_CHANGE_AWAITING_RESPONSE',
  );
  submitChange(both.rider, both.job, mine.id);
  resolveChange(both.driver, both.job, mine.id, yes);
  expect(refusal(() => complete(both.driver, both.job))).toBe('JOB_UNFINISHED_STOPS');

  const early = ride('early stop', 'IN_PROGRESS');
  // This preview was priced before the stop was agreed. Ending by it would charge for a route that
  // no longer applies, so it is refused and the ride goes on.
  const ending = previewEnding(early.job, { reason_code: 'RIDER_REQUEST' });
  agree(early.driver, early.rider, early.job, { add_stop: zoo });
  expect(refusal(() => endEarly(early.job, ending.id))).toBe('ENDING_PREVIEW_STALE');
  expect(early.job.job_status).toBe('IN_PROGRESS');
});

test('whatever two people do to a route in whatever order, it costs what both last agreed to', () => {
  const random = dice(11);
  const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)] as T;
  // Collects the outcomes of all acts, to show at the end that the random courses really reached
  // successes and conflicts.
  const outcomes = new Set<string>();
  for (let course = 0; course < 40; course += 1) {
    const { driver, rider, job } = ride(`route ${course}`, pick(['DRIVER_ASSIGNED', 'IN_PROGRESS']));
    // `agreed` and `places` are the test's own record of price and stops, kept beside the job and
    // compared with it after each act.
    let agreed = job.quoted_total_cents;
    let places = 0;
    for (let act = 0; act < 80 && isActive(job); act += 1) {
      const by = pick([driver, rider]);
      // Before the first preview the list is empty and this is undefined despite its type. The
      // choice of acts below allows for that by offering only `ask`.
      const change = pick(changesOf(job));
      const wanted = pick([{ add_stop: zoo }, { add_stop: market }, hospital]);
      const waiting = pendingChange(job);
      const answer = () => {
        const accepted = random() < 0.7;
        resolveChange(by, job, change.id, { accept: accepted });
        // An answer counts only if it accepted the change that was open before the act. Repeating
        // an old yes may succeed too, but must not be booked again; a refused answer throws before
        // reaching this line.
        if (!accepted || change !== waiting) return;
        agreed = change.quoted_total_after_cents;
        places += Number(change.change_kind === 'ADD_STOP');
      };
      const acts = [
        () => ask(by, job, wanted),
        () => submitChange(by, job, change.id),
        answer,
        () => wait(pick([1, 200])),
        () => report(driver, { ...pick([door, zoo, market]), accuracy_meters: 5 }),
        () => goOn(job),
        () => random() < 0.05 && endEarly(job, previewEnding(job, { reason_code: 'RIDER_REQUEST' }).id),
      ];
      outcomes.add(refusal(pick(change ? acts : acts.slice(0, 1))));
      expect(job).toMatchObject({ quoted_total_cents: agreed, stops: { length: places } });
      expect(places).toBeLessThanOrEqual(3);
      expect(faults(job)).toEqual([]);
    }
  }
  expect([...outcomes]).toEqual(expect.arrayContaining(['done', 'ROUTE_CHANGE_AWAITING_RESPONSE']));
});

test('a rider who is alone adds a stop on the way, and the driver goes there', () => {
  const rider = person('RIDER', null);
  const job = order(rider, { dropoff_lat: -25.7826, dropoff_lng: 28.2757 });
  // Lets time pass in steps of 5 seconds, at most 240 of them. If the status isn't reached it just
  // returns, and the expectations at the end fail. The test issues the PIN itself while the driver
  // stands at the door.
  const until = (status: Job['job_status']) => {
    for (let time = 0; time < 1200 && job.job_status !== status; time += 5) {
      if (job.job_status === 'DRIVER_ARRIVED') issuePin(job);
      wait(5);
    }
  };
  until('IN_PROGRESS');
  wait(20);
  const change = ask(rider, job, { add_stop: zoo });
  // Reading it takes a while, and the car doesn't drive on meanwhile.
  wait(40);
  // No answer is given in this test: the simulated driver has to agree without help. The stop and
  // the final price below show that it did.
  submitChange(rider, job, change.id);
  until('COMPLETED');
  expect(job).toMatchObject({
    stops: [{ ...zoo, stop_status: 'DEPARTED' }],
    final_total_cents: change.quoted_total_after_cents,
  });
});
