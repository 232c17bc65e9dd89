import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { accept, offersOf } from '../../service/trip/dispatch.ts';
import { checkPin, issuePin } from '../../service/trip/driving.ts';
import { ownRide } from '../../service/trip/rides.ts';
import { driverAt, goOn, order, person, refusal } from './rideCourse.ts';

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
