import { randomInt, randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { hashPassword } from '../../service/core/passwords.ts';
import type { Job, User } from '../../service/world.ts';
import { DRIVER_OPERATING_CITIES } from '../../src/auth/driver/operatingCities.ts';
import { failureReasons } from '../../src/courier/driverDelivery.ts';
import { DELETION_REASONS } from '../../src/driver/settings/deletion.ts';
import { helpCategories, isSafety } from '../../src/driver/support/helpCategories.ts';
import { dedicatedTopics, otherTopics, supportTopics } from '../../src/rider/support/supportModel.ts';
import { terminationReasons } from '../../src/trip/ending/reasons.ts';
import { ask, carried } from './parcelCourse.ts';
import { cancelling, driverAt, goOn, order, person } from './rideCourse.ts';

// The lists from which people choose stand in the apps, and the service has its own of what it takes.

const codes = (list: readonly (readonly [code: string, ...unknown[]])[]) => list.map(([code]) => code);
const topics = (categories: typeof helpCategories) => categories.map(({ backend }) => backend);

type Ride = { rider: User; driver: User; job: Job };
const during =
  (
    status: Job['job_status'],
    end: (ride: Ride, reason: { reason_code: string; reason: string }) => unknown,
  ) =>
  (reason_code: string) => {
    const area = randomUUID();
    const driver = driverAt(area, 1);
    const rider = person('RIDER', area);
    const job = order(rider);
    while (job.job_status !== status) goOn(job);
    return end({ rider, driver, job }, { reason_code, reason: 'It came about' });
  };

const asking = (role: User['role'], call: string, details: (topic: string) => object) => (topic: string) =>
  ask(person(role, null), call, '', { request_id: randomUUID(), ...details(topic) });
const words = 'Please help';
const password = 'vuro-demo';

const choices: Record<string, [offered: readonly string[], choose: (code: string) => unknown]> = {
  'why a rider cancels': [
    codes(terminationReasons(false, 'rider')),
    during('DRIVER_ASSIGNED', ({ rider, job }, reason) =>
      ask(rider, 'POST jobs/:id/cancel', job.id, { ...cancelling(job), ...reason }),
    ),
  ],
  'why a driver gives a ride up': [
    codes(terminationReasons(false, 'driver')),
    during('DRIVER_ASSIGNED', ({ driver, job }, reason) =>
      ask(driver, 'POST driver/jobs/:id/cancel', job.id, reason),
    ),
  ],
  'why a rider ends a ride early': [
    codes(terminationReasons(true, 'rider')),
    during('IN_PROGRESS', ({ rider, job }, reason) =>
      ask(rider, 'POST jobs/:id/ending-preview', job.id, reason),
    ),
  ],
  'why a driver ends a ride early': [
    codes(terminationReasons(true, 'driver')),
    during('IN_PROGRESS', ({ driver, job }, reason) =>
      ask(driver, 'POST jobs/:id/ending-preview', job.id, reason),
    ),
  ],
  'why a parcel goes back': [
    failureReasons({ cash_payer: 'RECIPIENT' }).map(({ value }) => value),
    (reason) => carried('RECIPIENT').to('failed-delivery', { reason }),
  ],
  'what riders need help with': [
    codes([...supportTopics, ...dedicatedTopics]),
    asking('RIDER', 'POST support/cases', (topic) => ({ topic, body: words })),
  ],
  'what else riders need help with': [
    codes(otherTopics),
    asking('RIDER', 'POST support/cases', (subtopic) => ({ topic: 'OTHER', subtopic, body: words })),
  ],
  'what drivers need help with': [
    topics(helpCategories.filter((each) => !isSafety(each))),
    asking('DRIVER', 'POST driver/next/help/requests', (topic) => ({ topic, description: words })),
  ],
  'what endangers drivers': [
    topics(helpCategories.filter(isSafety)),
    asking('DRIVER', 'POST driver/support/cases', (topic) => ({ topic, body: words })),
  ],
  'where drivers work': [
    DRIVER_OPERATING_CITIES.map(({ code }) => code),
    (primary_operating_city_code) =>
      ask(person('RIDER', null), 'POST auth/driver/register', '', {
        ...{ first_name: 'Sipho', middle_names: null, last_name: 'Dlamini', display_name: 'Sipho' },
        ...{ date_of_birth: '1990-03-12', mobile_number: `+27${randomInt(1e8, 1e9)}` },
        ...{ email: `${randomUUID()}@vuro.test`, password, confirm_password: password },
        ...{ primary_operating_city_code, selfie_content_type: 'image/png' },
      }),
  ],
  'why a driver leaves': [
    DELETION_REASONS,
    async (reason) => {
      const driver = Object.assign(person('DRIVER', null), { password: await hashPassword(password) });
      const proof = { request_id: randomUUID(), current_password: password, acknowledged: true };
      return ask(driver, 'POST driver/phase10/deletion/requests', '', { ...proof, reason, details: null });
    },
  ],
};

test('the service takes whatever the apps let people choose', async () => {
  const refused: string[] = [];
  for (const [question, [offered, choose]] of Object.entries(choices))
    for (const code of offered)
      try {
        await choose(code);
      } catch (error) {
        refused.push(`${question}: ${code} (${error})`);
      }
  expect(refused).toEqual([]);
});
