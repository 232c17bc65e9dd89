import './inMemory.ts';
import { randomInt, randomUUID } from 'node:crypto';
import { globSync } from 'node:fs';
import { expect, test } from '@playwright/test';
import { mailsTo } from '../../service/core/mailbox.ts';
import { Refusal } from '../../service/core/refusal.ts';
import type { Route } from '../../service/core/router.ts';
import { openSession } from '../../service/sessions.ts';
import { openCase } from '../../service/support/cases.ts';
import { endEarly, previewEnding } from '../../service/trip/ending.ts';
import { sendMessage } from '../../service/trip/messages.ts';
import { reportMismatch } from '../../service/trip/pickup.ts';
import { type Job, type User, userByEmail } from '../../service/world.ts';
import { carried } from './parcelCourse.ts';
import { driverAt, goOn, order, person, wait } from './rideCourse.ts';

// What the service tells, and lets be done by, somebody who has no business there.

const features = await Promise.all(
  globSync('service/features/**/*.ts').map((file): Promise<{ routes: Route[] }> => import(`../../${file}`)),
);
const routes = features.flatMap((feature) => feature.routes);
const open = /^\/v1\/(auth|payments\/payfast\/sandbox\/checkout)\//;
const signedIn = routes.filter(({ path }) => path.startsWith('/v1/') && !open.test(path));

type Sent = { id?: string; json?: object; query?: URLSearchParams; token?: string };

/** The answer, or the refusal; anything else that is thrown is a fault of the service. */
async function ask({ method, path, handle }: Route, { id = '', json = {}, query, token }: Sent) {
  const names = [...path.matchAll(/:(\w+)/g)].map(([, name]) => [name, id]);
  try {
    const answer = await handle({
      params: Object.fromEntries(names),
      query: query ?? new URLSearchParams(),
      headers: token ? { authorization: `Bearer ${token}` } : {},
      origin: 'https://vuro.test',
      bytes: Buffer.from(''),
      json: json as Record<string, unknown>,
    });
    return { status: 200, text: JSON.stringify(answer), answer: answer as Record<string, unknown> };
  } catch (error) {
    if (error instanceof Refusal) return { status: error.status, text: error.code, answer: {} };
    throw new Error(`${method} ${path} breaks: ${error}`, { cause: error });
  }
}

function call(name: string, sent: Sent) {
  const route = routes.find(({ method, path }) => name === `${method} ${path}`);
  if (!route) throw new Error(`Nobody answers ${name}.`);
  return ask(route, sent);
}

const tokenOf = (user: User, app = user.role) => openSession(user, app).session.access_token;

/** Somebody without a password, so that no call that asks for one lets them through. */
function somebody(role: User['role'], area: string) {
  const user = role === 'DRIVER' ? driverAt(area, 1) : person(role, area);
  return Object.assign(user, { password: null, emailVerified: true });
}

test('no call is open without a session, nor with a driver’s password alone', async () => {
  const password = tokenOf(somebody('DRIVER', 'password'), 'RIDER');
  for (const { token, status } of [{ status: 401 }, { token: password, status: 403 }]) {
    const let_in: string[] = [];
    for (const route of signedIn) {
      const said = await ask(route, { token });
      if (said.status !== status) let_in.push(`${route.method} ${route.path} ${said.text}`);
    }
    // Only /v1/me answers a driver in the rider app, which has to see that the account isn't a rider's.
    expect(let_in).toEqual(
      token ? [expect.stringMatching(/^GET \/v1\/me {"user":{[^{}]+},"roles":\["DRIVER"\]}$/)] : [],
    );
  }
});

/** Every value that is asked for is this one. */
const always = (value: unknown) =>
  new Proxy(
    {},
    {
      has: () => true,
      get: (plain, key) => (key in plain || typeof key === 'symbol' ? Reflect.get(plain, key) : value),
    },
  );

const uuids = (text: string) => new Set(text.match(/[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/g));

/** All that somebody's app can read, of themselves and of these ids. */
async function view(user: User, ids: Iterable<string> = ['']) {
  const token = tokenOf(user);
  const seen: string[] = [];
  for (const route of signedIn.filter(({ method }) => method === 'GET'))
    for (const id of route.path.includes(':') ? ids : ['']) {
      const { status, text } = await ask(route, { id, token });
      // Addresses of pictures are signed anew each time.
      if (status === 200) seen.push(`${route.path} ${id} ${text.replace(/previews\/[\w-]+/g, '')}`);
    }
  return seen;
}

test('a stranger who knows every id reads nothing of others, and changes nothing', async () => {
  const { driver: courier, booker } = carried('SENDER');
  const area = randomUUID();
  const [driver, rider] = [driverAt(area, 1), person('RIDER', area)];
  const job = order(rider);
  while (job.job_status !== 'WAITING_FOR_VERIFICATION') goOn(job);
  const people = [courier, booker, driver, rider];
  for (const each of people)
    Object.assign(each, { displayName: 'Nokuthula', phone: `+2782${randomInt(1e6, 1e7)}` });

  const ids = uuids((await Promise.all(people.map((each) => view(each)))).join());
  const before = await Promise.all(people.map((each) => view(each, ids)));
  const told: string[] = [];
  for (const role of ['RIDER', 'DRIVER'] as const) {
    const token = tokenOf(somebody(role, 'strangers'));
    for (const route of signedIn)
      for (const id of ids) {
        const { text } = await ask(route, { id, json: always(id), token });
        const secret = people.some(({ phone }) => text.includes(String(phone))) || text.includes('Nokuthula');
        if (secret) told.push(`${route.method} ${route.path}`);
      }
  }
  expect(told).toEqual([]);
  expect(await Promise.all(people.map((each) => view(each, ids)))).toEqual(before);
});

test('whatever an app sends, the service has an answer', async () => {
  const { driver, booker, job } = carried('RECIPIENT');
  const odd = ['', 'constructor', '__proto__', '2027-02-31', '9'.repeat(400), -1, 0.5, 1e300, null, true];
  for (const user of [driver, booker]) {
    user.password = null;
    const token = tokenOf(user);
    const ids = ['constructor', job.id];
    const broken: string[] = [];
    for (const route of signedIn)
      for (const value of [...odd, [], [null], {}, [{}]]) {
        const query = new URLSearchParams();
        query.get = () => (typeof value === 'string' ? value : JSON.stringify(value));
        for (const id of route.path.includes(':') ? ids : [''])
          await ask(route, { id, query, json: always(value), token }).catch(({ message }) =>
            broken.push(message),
          );
      }
    expect([...new Set(broken)]).toEqual([]);
  }
});

test('of two people who register one address, whoever reads its e-mails gets the account', async () => {
  const email = `${randomUUID()}@vuro.test`;
  const register = (full_name: string, password: string) =>
    call('POST /v1/auth/rider/register', {
      json: {
        ...{ full_name, password, email, declared_gender: 'FEMALE' },
        mobile_number: `+2773${randomInt(1e6, 1e7)}`,
      },
    });
  const code = () => mailsTo(email)[0]?.code;
  const verify = () => call('POST /v1/auth/email/verify', { json: { email, code: code() } });
  const signIn = async (password: string) =>
    (await call('POST /v1/auth/login', { json: { email, password } })).text;

  await register('Thandi Mokoena', 'her own');
  await register('Somebody Else', 'not hers');
  await register('Thandi Mokoena', 'her own');
  expect((await verify()).text).toBe('PASSWORD_RESET_REQUIRED');
  expect(await Promise.all(['her own', 'not hers'].map(signIn))).toEqual(['INVALID_LOGIN', 'INVALID_LOGIN']);

  await call('POST /v1/auth/password/request', { json: { email } });
  await call('POST /v1/auth/password/confirm', { json: { email, code: code(), password: 'her next' } });
  expect(await signIn('her next')).toContain('access_token');
});

const registerIn = {
  RIDER: (email: string, password: string) =>
    call('POST /v1/auth/rider/register', {
      json: {
        ...{ email, password, full_name: 'Thandi Mokoena', declared_gender: 'FEMALE' },
        mobile_number: `+2773${randomInt(1e6, 1e7)}`,
      },
    }),
  DRIVER: (email: string, password: string) =>
    call('POST /v1/auth/driver/register', {
      json: {
        ...{ email, password, confirm_password: password, selfie_content_type: 'image/png' },
        ...{ first_name: 'Sipho', middle_names: null, last_name: 'Dlamini', display_name: 'Sipho' },
        ...{ date_of_birth: '1990-03-12', mobile_number: '+27821234567' },
        primary_operating_city_code: 'DURBAN',
      },
    }),
};

test('who registered in both apps before they confirmed is signed in to the app that they confirm in', async () => {
  for (const app of ['rider', 'driver'] as const) {
    const email = `${randomUUID()}@vuro.test`;
    for (const role of ['RIDER', 'DRIVER'] as const) await registerIn[role](email, 'their own');
    const verified = await call('POST /v1/auth/email/verify', {
      json: { email, code: mailsTo(email)[0]?.code, app },
    });
    const role = app === 'rider' ? 'RIDER' : 'DRIVER';
    expect(verified).toMatchObject({ status: 200, answer: { user: { id: userByEmail(email, role)?.id } } });
  }
});

test('at the desk, an address with an account in each app stands for the one that is meant', async () => {
  for (const roles of [
    ['RIDER', 'DRIVER'],
    ['DRIVER', 'RIDER'],
  ] as const) {
    const email = `${randomUUID()}@vuro.test`;
    for (const role of roles) await registerIn[role](email, 'their own');
    const [rider, driver] = [userByEmail(email, 'RIDER'), userByEmail(email, 'DRIVER')];
    if (!rider || !driver) throw new Error('Both have registered.');
    const at = (desk: string, json: object = {}) => call(`POST /local/${desk}`, { json: { email, ...json } });
    const approve = (subject: string) => at('reviews', { subject, decision: 'approve' });

    for (const subject of ['application', 'identity', 'care'])
      expect(await approve(subject)).toMatchObject({ status: 200 });
    expect(driver).toMatchObject({
      driver: { status: 'ACTIVE', careCapable: true },
      identityApproved: false,
    });
    expect(rider.identityApproved).toBe(true);

    const asked = openCase(rider, 'SUPPORT_CASE', { topic: 'FEEDBACK' }, 'Thank you');
    const unsafe = openCase(driver, 'SAFETY_CASE', { topic: 'SAFETY_CONCERN' }, 'He follows me');
    for (const { id } of [asked, unsafe])
      expect(await at('support', { case_id: id, text: 'Hello' })).toMatchObject({ answer: { id } });
    expect(await at('support', { text: 'Where are you?' })).toMatchObject({ answer: { id: unsafe.id } });

    const said = await Promise.all([
      at('checkins'),
      at('memberships'),
      at('inbox', { text: 'Hello' }),
      at('top-ups', { amount_cents: 50_000 }),
      at('families', { members: [], label: 'Home', wallet_cents: 50_000 }),
      at('family-rides', { status: 'RESERVED' }),
      at('hurry', { what: 'membership' }),
      at('hurry', { what: 'delay' }),
    ]);
    expect(said.map(({ status, text }) => (status === 200 ? 'done' : text))).toEqual(said.map(() => 'done'));
  }
});

test('whoever registers an address in the other app takes nobody’s account away', async () => {
  const password = 'their own';
  const signIn = { RIDER: 'POST /v1/auth/login', DRIVER: 'POST /v1/auth/driver/login/start' };
  for (const [own, other] of [
    ['DRIVER', 'RIDER'],
    ['RIDER', 'DRIVER'],
  ] as const)
    for (const strangerIsLast of [true, false]) {
      const email = `${randomUUID()}@vuro.test`;
      const code = () => mailsTo(email)[0]?.code;
      const registrations = [
        () => registerIn[own](email, password),
        () => registerIn[other](email, 'a stranger’s'),
      ];
      for (const send of strangerIsLast ? registrations : registrations.reverse())
        expect((await send()).status).toBe(200);

      const verified = await call('POST /v1/auth/email/verify', { json: { email, code: code() } });
      expect(verified.text).toBe('PASSWORD_RESET_REQUIRED');
      await call('POST /v1/auth/password/request', { json: { email } });
      await call('POST /v1/auth/password/confirm', { json: { email, code: code(), password } });
      expect(await call(signIn[own], { json: { email, password } })).toMatchObject({
        status: 200,
        ...(own === 'RIDER' && { answer: { user: { id: userByEmail(email, own)?.id } } }),
      });
      for (const app of [own, other])
        expect((await call(signIn[app], { json: { email, password: 'a stranger’s' } })).text).toBe(
          'INVALID_LOGIN',
        );
    }
});

test('neither codes nor guesses tell which addresses have an account', async () => {
  const { email } = somebody('RIDER', 'known');
  const ask = async (email: string) => {
    const said: string[] = [];
    const send = async (name: string, json: object) => said.push((await call(name, { json })).text);
    for (let hour = 0; hour < 25; hour += 1) {
      for (const way of ['email/resend', 'password/request']) await send(`POST /v1/auth/${way}`, { email });
      wait(61);
    }
    const guessed = mailsTo(email)[0]?.code === '000000' ? '000001' : '000000';
    for (const way of ['email/verify', 'password/confirm'])
      for (let guess = 0; guess < 6; guess += 1)
        await send(`POST /v1/auth/${way}`, { email, code: guessed, password: 'a guess' });
    return said;
  };
  expect(await ask(email)).toEqual(await ask(`${randomUUID()}@vuro.test`));
});

test('no driver learns what their rider told the safety team, nor after the ride what was for its time only', async () => {
  const wishes = { assistance_notes: 'I can’t see well', music_request: 'Only Maskandi' };
  const endings = {
    WAITING_FOR_VERIFICATION: (job: Job) => reportMismatch(job),
    IN_PROGRESS: (job: Job) =>
      endEarly(
        job,
        previewEnding(job, { reason_code: 'SAFETY_CONCERN', reason: 'He scares me' }, 'RIDER').id,
      ),
  };
  for (const [status, end] of Object.entries(endings)) {
    const area = randomUUID();
    const [driver, rider] = [driverAt(area, 1), person('RIDER', area)];
    rider.phone = `+2782${randomInt(1e6, 1e7)}`;
    const job = order(rider);
    Object.assign(job, wishes);
    while (job.job_status !== 'DRIVER_ARRIVED') goOn(job);
    const message = { client_id: randomUUID(), assignment_driver_id: driver.id, body: 'Gate code 4711' };
    sendMessage(job, rider, message);
    while (job.job_status !== status) goOn(job);
    const secrets = [...Object.values(wishes), rider.phone, 'Gate code 4711'];
    const reads = async () => (await view(driver, [job.id])).join('\n');
    const during = await reads();
    expect(secrets.filter((secret) => !during.includes(secret))).toEqual([]);

    end(job);
    const after = await reads();
    expect(after).toContain(job.id);
    const reported = ['SAFETY_MISMATCH', 'SAFETY_CONCERN', 'He scares me'];
    expect([...secrets, ...reported].filter((secret) => after.includes(secret))).toEqual([]);
    expect((await view(rider, [job.id])).join()).toMatch(/SAFETY_(MISMATCH|CONCERN)/);
  }
});

test('to its driver, a ride that was ended in fear looks like one that ended with a broken car', async () => {
  const told: object[] = [];
  for (const reason_code of ['SAFETY_CONCERN', 'VEHICLE_ISSUE']) {
    const area = randomUUID();
    const driver = driverAt(area, 1);
    const job = order(person('RIDER', area));
    while (job.job_status !== 'IN_PROGRESS') goOn(job);
    endEarly(job, previewEnding(job, { reason_code, reason: 'I want to get out' }, 'RIDER').id);
    const { answer } = await call('GET /v1/jobs/:id/ending', { id: job.id, token: tokenOf(driver) });
    const { calculated_fare, ...ending } = answer.ending as Record<string, unknown>;
    told.push({ ...ending, priced: job.final_total_cents !== null });
  }
  expect(told[0]).toEqual(told[1]);
});

test('whoever only corrects a typing error keeps the password', async () => {
  const email = `${randomUUID()}@vuro.test`;
  const json = {
    email,
    password: 'her own',
    declared_gender: 'FEMALE',
    mobile_number: `+2773${randomInt(1e6, 1e7)}`,
  };
  for (const full_name of ['Thandi Mokena', 'Thandi Mokoena'])
    await call('POST /v1/auth/rider/register', { json: { ...json, full_name } });
  const { text } = await call('POST /v1/auth/email/verify', {
    json: { email, code: mailsTo(email)[0]?.code },
  });
  expect(text).toContain('access_token');
});

test('the address of a rider’s face ends when it says so', async () => {
  const [driver, rider] = [driverAt('face', 1), person('RIDER', 'face')];
  const job = order(rider);
  goOn(job);
  const { answer } = await call('GET /v1/driver/jobs/:id/rider-profile', {
    id: job.id,
    token: tokenOf(driver),
  });
  const { url, expires_at } = answer.photo as { url: string; expires_at: string };
  const look = async () => (await call('GET /previews/:token', { id: url.split('/').at(-1) })).text;
  expect(await look()).toContain('image/png');
  wait((Date.parse(expires_at) - Date.parse(job.driver_assigned_at ?? '')) / 1000 + 1);
  expect(await look()).toBe('PREVIEW_EXPIRED');
});
