import { ApiError } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { planFromTrip } from '../../rider/booking/plan';
import { bookingGates, type GateFacts } from './bookingGates';
import { tripToRepeat, tripToRetry } from './rebooking';
import { readOlderTrips, ridesReader } from './riderRides';
import { atStart, type ShellState } from './shellState';

const ride = { userId: 'u1', body: { quote_id: 'q1' } };
const trip = { id: 'j1', details: false, from: 'home' as const };
const open: GateFacts = {
  shell: { ...atStart, restored: true },
  planned: false,
  begun: false,
  restricted: false,
  ridesKnown: true,
  availability: { ok: true, can_plan: true, scheduled_waiting_count: 0 },
  balance: { ok: true, booking_blocked: false, dues: [] },
  balanceFresh: true,
};
const shell = (more: Partial<ShellState>) => ({ shell: { ...open.shell, ...more } });

const riding = { availability: { ...open.availability, can_plan: false } } as Partial<GateFacts>;

// The planner in sight, kept alive out of sight, and able to send
test.each<[string, Partial<GateFacts>, boolean, boolean, boolean]>([
  ['nothing in the way', {}, true, true, true],
  ['saved requests not read yet', { shell: atStart }, false, false, false],
  ['a ride under way', { planned: true, ...riding }, false, false, false],
  [
    'a ride that began while another was planned',
    { planned: true, begun: true, ...riding },
    false,
    true,
    false,
  ],
  [
    'that ride on the screen',
    { planned: true, begun: true, ...riding, ...shell({ trip }) },
    false,
    true,
    false,
  ],
  [
    'the ride that was just planned',
    { planned: true, begun: true, ...riding, ...shell({ trip, planning: false }) },
    false,
    false,
    false,
  ],
  ['an unpaid delivery', { balance: { ...open.balance, booking_blocked: true } as never }, true, true, false],
  ['an old balance', { balanceFresh: false }, true, true, false],
  ['a request on its way from this planner', { planned: true, ...shell({ ride }) }, false, true, false],
  ['a request left by an earlier run of the app', shell({ ride }), false, false, false],
  ['a trip opened from a list', { planned: true, ...shell({ trip }) }, false, true, true],
  ['a ride that ends while it is on the screen', shell({ trip }), false, false, true],
  ['a trip that was just booked', { planned: true, ...shell({ trip, planning: false }) }, false, false, true],
  ['an account that is still set up', { restricted: true }, false, false, false],
])('with %s', (_, facts, shown, alive, books) => {
  const gates = bookingGates({ ...open, ...facts });
  expect([gates.plannerShown, gates.plannerAlive, gates.mayBook]).toEqual([shown, alive, books]);
});

const page = (...ids: string[]) => ({
  jobs: ids.map((id) => ({ id, job_status: 'COMPLETED' })),
  next_offset: null,
});

test('past trips that can’t be read stay as they were; running ones that can’t be read are no empty list', async () => {
  const answers: Record<string, object> = { active: page('a'), recent: page('b') };
  const read = ridesReader({
    request: async (path) => {
      const answer = answers[path.includes('scope=active') ? 'active' : 'recent'];
      if (answer instanceof Error) throw answer;
      return answer as Record<string, unknown>;
    },
  });
  await read();
  answers.recent = new ApiError('REQUEST_FAILED', 500);
  expect(await read()).toMatchObject({
    recent: page('b'),
    recentLoaded: true,
    recentError: expect.stringContaining('Unable'),
  });
  answers.active = { ok: true };
  await expect(read()).rejects.toThrow('INVALID_SERVER_RESPONSE');
});

test.each<[string, object, boolean]>([
  [
    'the next page',
    { jobs: [{ id: 'a', job_status: 'COMPLETED', rider_user_id: 'u1' }], next_offset: 50 },
    true,
  ],
  [
    'another rider’s',
    { jobs: [{ id: 'a', job_status: 'COMPLETED', rider_user_id: 'u2' }], next_offset: 50 },
    false,
  ],
  ['one that leads back to itself', { jobs: [], next_offset: 25 }, false],
])('of older trips, %s', (_, answer, good) => {
  const read = () => readOlderTrips(answer as Record<string, unknown>, 'u1', 25);
  if (good) expect(read().jobs).toHaveLength(1);
  else expect(read).toThrow('Could not confirm this history page.');
});

const past = {
  id: 'j1',
  rider_user_id: 'u1',
  job_status: 'COMPLETED',
  pickup_lat: -26,
  pickup_lng: 28,
  pickup_address: 'Here',
  dropoff_lat: -26.1,
  dropoff_lng: 28.1,
  dropoff_address: 'There',
};
const world = (job: Partial<Job>, can_plan = true, family = {}) => ({
  api: {
    epoch: 1,
    session: { user: { id: 'u1' } } as never,
    request: async (path: string) =>
      path.startsWith('/v1/me/family/') ? family : { job: { ...past, ...job } },
  },
  owner: 'u1',
  refresh: {
    rides: async () => ({}) as never,
    availability: async () => ({ ok: true as const, can_plan, scheduled_waiting_count: 0 }),
    balance: async () => open.balance,
  },
});

test('a ride is asked for again only if it is over without a driver', async () => {
  const retry = (job: Partial<Job>, canPlan?: boolean, paidUp = true) =>
    tripToRetry(world(job, canPlan), open.shell, paidUp, 'j1');
  expect((await retry({ job_status: 'NO_DRIVER_FOUND' })).job.id).toBe('j1');
  await expect(retry({})).rejects.toThrow('This ride changed.');
  await expect(retry({ job_status: 'NO_DRIVER_FOUND' }, false)).rejects.toThrow('Open your active ride');
  const inDebt = retry({ job_status: 'NO_DRIVER_FOUND' }, true, false);
  await expect(inDebt).rejects.toThrow('Check your unpaid Courier balance');
});

test('a family’s ride is asked for again as the family’s, and agreed to anew', async () => {
  const [quote_id, family_id] = [
    'a0000000-0000-4000-8000-000000000000',
    'f0000000-0000-4000-8000-000000000000',
  ];
  const known = {
    ...{ ok: true, contract: 'VURO_FAMILY_RIDES_1', user_id: 'u1', quote_id, family_id, found: true },
    ...{ billing_integrated: false, live_location_shared: false },
  };
  const job = { job_status: 'NO_DRIVER_FOUND' as const, quote_id };
  const retried = async (family: object) =>
    planFromTrip(await tripToRetry(world(job, true, family), open.shell, true, 'j1'), { retry: true }).family;
  expect(await retried(known)).toMatchObject({ id: family_id, consent: false, ready: false });
  expect(await retried({ ...known, found: false, family_id: null })).toMatchObject({ id: null, ready: true });
});

test('a past trip begins a new booking with its route, and without its price', async () => {
  const repeat = (job: Partial<Job>, state = open.shell) => tripToRepeat(world(job), state, 'j1');
  expect((await repeat({ final_total_cents: 5000 })).job).toMatchObject({
    dropoff_lat: -26.1,
    dropoff_lng: 28.1,
    dropoff_address: 'There',
    quote_id: '',
    quoted_total_cents: 0,
  });
  await expect(repeat({ dropoff_lat: null })).rejects.toThrow('This trip has no usable saved route.');
  for (const other of [
    { job_status: 'IN_PROGRESS' as const },
    { rider_user_id: 'u2' },
    { service_code: 'SEND' },
  ])
    await expect(repeat(other)).rejects.toThrow('Open a past ride');
  await expect(repeat({}, { ...open.shell, ride })).rejects.toThrow('Recover your saved booking');
});
