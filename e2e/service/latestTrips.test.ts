/*
 * Shows that a driver's recent trips are sorted by when they ended and not by when they were
 * booked. One ride is booked ahead, 25 others are ordered and driven meanwhile, and the early
 * booking is driven last. The list is then fetched through the route's own handler with a session
 * of that driver.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { now } from '../../service/core/clock.ts';
import { routes } from '../../service/features/jobs.ts';
import { openSession } from '../../service/sessions.ts';
import { report } from '../../service/trip/duty.ts';
import { isActive, type Job } from '../../service/world.ts';
import { door, driverAt, goOn, order, person, wait } from './rideCourse.ts';

test('the trip that a driver ended last stands first, however long ago it was booked', async () => {
  const area = randomUUID();
  // 7,200,000 milliseconds put the pickup two hours ahead.
  const payment = { payment_method: 'CASH', scheduled_pickup_at: new Date(now() + 7_200_000).toISOString() };
  const booked = order(person('RIDER', area), {}, payment);
  const driver = driverAt(area, 0.5);
  const drive = (job: Job) => {
    while (isActive(job)) goOn(job);
  };
  // As many trips as the limit in the query below. Sorted by booking, the early one would come
  // 26th and drop out of the list.
  for (let trips = 0; trips < 25; trips += 1) {
    wait(1);
    drive(order(person('RIDER', area)));
  }
  // The clock moves in steps of 20 seconds until the service begins to look for a driver, with a
  // new report of the driver's place after each step.
  while (!booked.scheduled_dispatch_started_at) {
    wait(20);
    report(driver, { ...door, accuracy_meters: 5 });
  }
  drive(booked);
  expect(booked).toMatchObject({ job_status: 'COMPLETED', driver_user_id: driver.id });

  const answer = await routes
    .find(({ path }) => path === '/v1/driver/jobs')
    ?.handle({
      params: {},
      query: new URLSearchParams({ scope: 'recent', limit: '25' }),
      headers: { authorization: `Bearer ${openSession(driver).session.access_token}` },
      origin: '',
      bytes: Buffer.from(''),
      json: {},
    });
  expect(answer).toHaveProperty('jobs.0.id', booked.id);
});
