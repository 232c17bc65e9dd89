/*
 * Tries out the helpers that play the absent side of a trip. A turn taken on a ride acts for its
 * driver, asking a driver stands in for a customer, and hurrying replaces hours of work or rest.
 * Between the steps the service's clock is moved on by hand, and the outcome is read from the same
 * ride object, which the service changes in place.
 */
import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { shareOffersOf } from '../../service/rideShare/offers.ts';
import { askFor } from '../../service/trip/company.ts';
import { offersOf } from '../../service/trip/dispatch.ts';
import { issuePin } from '../../service/trip/driving.ts';
import { goOnline, isOnline } from '../../service/trip/duty.ts';
import { hurry } from '../../service/trip/hurry.ts';
import { takeRideTurn } from '../../service/trip/localTurns.ts';
import { changesOf, pendingChange } from '../../service/trip/proposals.ts';
import { previewChange, resolveChange, submitChange } from '../../service/trip/routeChanges.ts';
import { jobs } from '../../service/world.ts';
import { door, driverAt, order, person, refusal, sendDriversHome, wait } from './rideCourse.ts';

test('one person alone can bring about whatever the other side of a ride might do', () => {
  sendDriversHome();
  const rider = person('RIDER', null);
  const ride = order(rider);
  wait(10);
  const { driver_user_id: first } = ride;
  takeRideTurn(ride, 'cancel');
  expect(ride.job_status).toBe('SEARCHING');
  wait(10);
  // Both must be set: a driver had the ride before the cancellation, and one has it again after
  // the new search. Whether it is the same driver is left open.
  expect(first && ride.driver_user_id).toBeTruthy();

  // Ten seconds pass per round, so a ride that never starts ends the loop after 200 seconds
  // instead of hanging the test.
  for (let minute = 0; minute < 20 && ride.job_status !== 'IN_PROGRESS'; minute += 1) {
    if (ride.job_status === 'DRIVER_ARRIVED') issuePin(ride);
    wait(10);
  }
  takeRideTurn(ride, 'stop');
  resolveChange(rider, ride, pendingChange(ride)?.id ?? '', { accept: true });
  expect(ride.stops).toHaveLength(1);

  // The refusal is set up before there is anything to refuse; it meets the change submitted next.
  takeRideTurn(ride, 'refuse');
  const stop = { address: 'Elsewhere', lat: door.lat, lng: door.lng };
  submitChange(rider, ride, previewChange(rider, ride, { add_stop: stop }).route_change.id);
  wait(10);
  expect(changesOf(ride).at(-1)?.route_change_status).toBe('DECLINED');

  takeRideTurn(ride, 'end');
  expect(ride.job_status).toBe('ENDED_EARLY');
});

test('a driver is asked for a ride, a parcel or a shared ride as somebody at the desk likes', () => {
  const driver = driverAt(null, 1);
  askFor(driver, 'parcel');
  expect(jobs.get(offersOf(driver)[0]?.job ?? '')).toMatchObject({ service_code: 'SEND' });
  wait(40);
  askFor(driver, 'share');
  wait(2);
  expect(shareOffersOf(driver)).toMatchObject([{ required_passenger_capacity: 2 }]);
});

test('twelve hours at the wheel and six of rest pass at once', () => {
  const driver = driverAt('hurried', 1);
  const online = () => goOnline(driver, { ...door, accuracy_meters: 5 });
  hurry(driver, 'hours');
  expect(isOnline(driver)).toBe(false);
  expect(refusal(online)).toBe('FATIGUE_REST_REQUIRED');
  // The same call works in both directions: the first used up the driver's hours, this one lets
  // the rest pass.
  hurry(driver, 'hours');
  expect(refusal(online)).toBe('done');
});
