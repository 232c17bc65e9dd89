import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { accept, offersOf } from '../../service/trip/dispatch.ts';
import { checkPin, issuePin } from '../../service/trip/driving.ts';
import { release } from '../../service/trip/ending.ts';
import { ownRide } from '../../service/trip/rides.ts';
import { driverAt, goOn, order, person, refusal, wait } from './rideCourse.ts';

test('a ride is open to its two people alone, and starts with no other PIN than the last', () => {
  const [driver, rider] = [driverAt('pin', 1), person('RIDER', 'pin')];
  const job = order(rider);
  accept(driver, offersOf(driver)[0]?.id ?? '');
  const read = (user: typeof rider) => refusal(() => ownRide({ user, params: { id: job.id } }));
  expect([rider, driver, person('RIDER', 'pin')].map(read)).toEqual(['done', 'done', 'JOB_NOT_FOUND']);

  while (job.job_status !== 'DRIVER_ARRIVED') goOn(job);
  const { start_pin: pin } = issuePin(job);
  const wrong = pin === '0000' ? '0001' : '0000';
  for (const _ of Array(5)) expect(refusal(() => checkPin(job, wrong))).toBe('TRIP_PIN_INCORRECT');
  expect(refusal(() => checkPin(job, pin))).toBe('NEW_TRIP_PIN_REQUIRED');
  expect(checkPin(job, issuePin(job).start_pin).start_pin_verified_at).not.toBeNull();
});

test('the PIN that a rider told one driver starts no ride with the next', () => {
  const [first, next] = [driverAt('left', 0.1), driverAt('left', 0.2)];
  const job = order(person('RIDER', 'left'));
  const come = (driver: typeof first) => {
    wait(5);
    accept(driver, offersOf(driver)[0]?.id ?? '');
    while (job.job_status !== 'DRIVER_ARRIVED') goOn(job);
  };
  come(first);
  const { start_pin: pin } = issuePin(job);
  release(first, job, { reason_code: 'VEHICLE_ISSUE' });
  come(next);
  expect(refusal(() => checkPin(job, pin))).toBe('NEW_TRIP_PIN_REQUIRED');
});
