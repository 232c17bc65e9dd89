import { restoreAuthEntry, saveEmailDraft } from '../auth/rider/riderEntry';
import { fakeBackend } from '../core/fakeBackend';
import { writeLocalValue } from '../core/localStore';
import { keepRunningRide } from './keptRide';
import type { Change } from './rootState';
import { hearFromPage } from './runningRide';
import { createRoleCheck } from './verifyRole';

const me = (role: string, more = {}) => ({ ok: true, user: { id: 'u1' }, roles: [role], ...more });
const setup = (completed: boolean) => ({
  ok: true,
  contract: 'VURO_PROFILE_SETUP_1',
  ready: true,
  photo: completed
    ? { status: 'SAVED', id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11', url: 'https://api.test/photo' }
    : { status: 'MISSING' },
  device: {
    current_device_bound: completed,
    registered: completed,
    recovery_required: false,
    recovery_status: null,
  },
  completed,
});

const rider = {
  'GET /v1/me': me('RIDER'),
  'GET /v1/rider/jobs': { jobs: [] as object[] },
  'POST /v1/rider/onboarding/status': setup(true),
};
const driver = {
  'GET /v1/driver/onboarding/state': { driver: { driver_status: 'active' } } as object | number,
  'GET /v1/me': me('DRIVER'),
  'GET /v1/driver/jobs': { jobs: [] },
};

async function verify(role: 'rider' | 'driver', answers: Record<string, object | number>) {
  const { api } = fakeBackend(answers);
  const found: Change = {};
  const error = await createRoleCheck(role, api, (change) => Object.assign(found, change))().then(
    () => '',
    (failure: Error) => failure.message,
  );
  return { found, error, signedIn: api.session !== null };
}

const needsNumber = { onboarding: { contact_phone_required: true } };

test.each<[string, 'rider' | 'driver', Record<string, object | number>, Change]>([
  ['a complete rider', 'rider', rider, { verified: true, hasExistingTrips: false }],
  [
    'a rider without a number',
    'rider',
    { ...rider, 'GET /v1/me': me('RIDER', needsNumber) },
    { verified: false, contactRequired: true },
  ],
  [
    'a rider without a number, on a trip',
    'rider',
    { ...rider, 'GET /v1/me': me('RIDER', needsNumber), 'GET /v1/rider/jobs': { jobs: [{}] } },
    { verified: true, contactRequired: false, hasExistingTrips: true },
  ],
  [
    'a rider without a photo, with a past trip',
    'rider',
    {
      ...rider,
      'GET /v1/me': me('RIDER', { reputation: { completed_jobs: '1' } }),
      'POST /v1/rider/onboarding/status': setup(false),
    },
    { verified: false, contactRequired: false, hasExistingTrips: true },
  ],
  [
    'a rider whose photo was turned down on the way',
    'rider',
    {
      ...rider,
      'GET /v1/rider/jobs': { jobs: [{ job_status: 'SEARCHING' }, { job_status: 'IN_PROGRESS' }] },
      'POST /v1/rider/onboarding/status': setup(false),
    },
    { verified: true },
  ],
  [
    'a rider whose photo was turned down while a driver is sought',
    'rider',
    {
      ...rider,
      'GET /v1/rider/jobs': { jobs: [{ job_status: 'SEARCHING', booking_mode: 'NOW' }] },
      'POST /v1/rider/onboarding/status': setup(false),
    },
    { verified: true },
  ],
  [
    'a rider without a photo whose ride is for another day',
    'rider',
    {
      ...rider,
      'GET /v1/rider/jobs': { jobs: [{ job_status: 'SEARCHING', booking_mode: 'SCHEDULED' }] },
      'POST /v1/rider/onboarding/status': setup(false),
    },
    { verified: false },
  ],
  ['an active driver', 'driver', driver, { verified: true }],
  [
    'a driver who was suspended with somebody in the car',
    'driver',
    { ...driver, 'GET /v1/driver/onboarding/state': { driver: {} }, 'GET /v1/driver/jobs': { jobs: [{}] } },
    { verified: true },
  ],
  [
    'a driver who was suspended with people who share a ride',
    'driver',
    {
      ...driver,
      'GET /v1/driver/onboarding/state': { driver: {} },
      'GET /v1/driver/ride-share/journeys/active': { journey: { id: 's1' } },
    },
    { verified: true },
  ],
  [
    'a driver without an application',
    'driver',
    { ...driver, 'GET /v1/driver/onboarding/state': 404 },
    { verified: true, initialState: null },
  ],
  [
    'a driver under review',
    'driver',
    { ...driver, 'GET /v1/driver/onboarding/state': { driver: {} } },
    { verified: false, initialState: { driver: {} } },
  ],
])('%s', async (_, role, answers, expected) => {
  const { found, error } = await verify(role, answers);
  expect(error).toBe('');
  expect(found).toMatchObject(expected);
});

test('a rider whose profile isn’t complete yet leaves no registration behind for whoever comes next', async () => {
  const now = Date.now();
  await saveEmailDraft({
    fullName: 'Thandi Nkosi',
    mobile: '082 123 4567',
    declaredGender: 'FEMALE',
    email: 'thandi@example.com',
    sentAt: now,
    resendAt: now,
  });
  expect((await restoreAuthEntry()).draft).not.toBeNull();
  await verify('rider', { ...rider, 'POST /v1/rider/onboarding/status': setup(false) });
  expect((await restoreAuthEntry()).draft).toBeNull();
});

test('a suspended driver whose rides can’t be read keeps the one that the phone knows, and isn’t taken for one without', async () => {
  const suspended = { ...driver, 'GET /v1/driver/onboarding/state': { driver: {} } };
  const unread = { 'GET /v1/driver/jobs': 503, 'GET /v1/driver/ride-share/journeys/active': 503 };
  const look = async () => (await verify('driver', { ...suspended, ...unread })).found;
  expect(await look()).not.toHaveProperty('verified');
  const keepPage = (id: string | null) => writeLocalValue('vuro.driver.trip-page.u1', id);
  for (const keep of [keepPage, (id: string | null) => keepRunningRide('driver', 'u1', id)]) {
    await keep('j1');
    expect(await look()).toMatchObject({ verified: true });
    await keep(null);
  }
});

test('a rider on the way is let to their ride though nobody can tell how far their set-up is', async () => {
  const unread = { ...rider, 'POST /v1/rider/onboarding/status': 503 };
  expect((await verify('rider', unread)).found).not.toHaveProperty('verified');
  const riding = { ...unread, 'GET /v1/rider/jobs': { jobs: [{ job_status: 'DRIVER_ARRIVED' }] } };
  expect((await verify('rider', riding)).found.verified).toBe(true);
});

test.each([
  ['a photo that was turned down', { 'POST /v1/rider/onboarding/status': setup(false) }],
  ['a missing number', { 'GET /v1/me': me('RIDER', needsNumber) }],
])('%s waits until its rider has read what the ride costs', async (_, more) => {
  const answers = { ...rider, ...more };
  const leave = hearFromPage({ id: 'j1', job_status: 'COMPLETED' }, { settles: true });
  expect((await verify('rider', answers)).found.verified).toBe(true);
  leave();
  expect((await verify('rider', answers)).found.verified).toBe(false);
});

test('an account of the other app is signed out and told why', async () => {
  expect(await verify('driver', { 'GET /v1/me': me('RIDER') })).toMatchObject({
    signedIn: false,
    error: 'This account does not have access to the driver app.',
  });
});

test('an answer that cannot be read signs nobody out', async () => {
  const unknown = await verify('rider', { ...rider, 'GET /v1/me': { ok: true } });
  expect(unknown).toMatchObject({ signedIn: true, error: expect.any(String) });
  const tooEarly = await verify('rider', { ...rider, 'GET /v1/rider/jobs': {} });
  expect(tooEarly.signedIn).toBe(true);
  expect(tooEarly.error).toContain('The mobile API is not available yet.');
});

test('a saved request that fails its check lets the rider in, and counts as one', async () => {
  const body = { quote_id: 'x', family_id: 'y' };
  await writeLocalValue('vuro.rider.pending.u1', JSON.stringify({ userId: 'u1', body }));
  expect((await verify('rider', rider)).found).toMatchObject({ verified: true, hasExistingTrips: true });
  await writeLocalValue('vuro.rider.pending.u1', null);
});

test('a check that a newer one overtook changes nothing more, and ends as that one does', async () => {
  let answerOld = (_: object) => {};
  const { api, answers } = fakeBackend({
    ...rider,
    'POST /v1/rider/onboarding/status': () => new Promise<object>((done) => (answerOld = done)),
  });
  const found: Change = {};
  const verifyRole = createRoleCheck('rider', api, (change) => Object.assign(found, change));
  const old = verifyRole();
  await new Promise(setImmediate);
  answers['POST /v1/rider/onboarding/status'] = setup(true);
  await verifyRole();
  answerOld(setup(false));
  await old;
  expect(found).toMatchObject({ verified: true, profileSetup: { completed: true } });
});

test('nobody is let in by a check that a sign-out overtook', async () => {
  let answer = (_: object) => {};
  const { api } = fakeBackend({
    ...driver,
    'GET /v1/driver/jobs': () => new Promise((done) => (answer = done)),
  });
  const found: Change = {};
  const check = createRoleCheck('driver', api, (change) => Object.assign(found, change))();
  await new Promise(setImmediate);
  await api.clear();
  answer({ jobs: [] });
  await expect(check).rejects.toThrow();
  expect(found.verified).not.toBe(true);
});
