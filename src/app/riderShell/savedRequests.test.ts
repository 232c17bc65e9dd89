import type { Answer } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { keepParcel, typedParcel } from '../../rider/courier/typedParcel';
import { createSavedRequests } from './savedRequests';

const lost = lostAnswer();
const refused = (code: string) => new ApiError(code, 409);
const quote = { quote_id: 'q1', payment_method: 'CASH' };
const parcel = {
  fixed_quote_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11',
  request_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b12',
  consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1' as const,
};
const family = {
  quote_id: parcel.fixed_quote_id,
  family_id: parcel.request_id,
  family_consent_version: 'VURO_FAMILY_HISTORY_1',
  family_sharing_confirmed: true,
  payment_method: 'CASH',
  queue_mode: 'STANDARD',
};
const plan = { pickup: {}, destination: {} } as never;
/** A ride that came of no request in these tests */
const another = { id: 'j0', quote_id: 'q0', job_status: 'SEARCHING' } as Job;

/** A phone whose app can be killed and opened again, and a service that books each quote once. */
function world() {
  const phone = new Map<string, string>();
  const jobs: Job[] = [];
  const posts: unknown[] = [];
  const session = { user: { id: 'u1' }, access_token: 'a', refresh_token: 'r', expires_at: 0 };
  const here = {
    phone,
    jobs,
    posts,
    told: '',
    orders: 0,
    api: { epoch: 1, session, request },
    recentError: '',
    offline: false,
    availability: async (): Promise<undefined> => undefined,
    balance: async (): Promise<undefined> => undefined,
    /** Happens whenever the trips are read. */
    looked: (): unknown => undefined,
    /** What happens to the next requests: `before` on the way there, `after` on the way back. */
    before: undefined as (() => unknown) | undefined,
    after: undefined as (() => unknown) | undefined,
    read: undefined as (() => never) | undefined,
    write: async (key: string, value: string | null) => {
      if (value === null) phone.delete(key);
      else phone.set(key, value);
    },
    open,
    saved: () => [...phone.keys()].length,
  };

  async function request(path: string, _method?: string, body?: unknown): Promise<Answer> {
    posts.push(body);
    await here.before?.();
    const { quote_id, fixed_quote_id } = body as Record<string, string>;
    const known = jobs.find(
      (job) => job.quote_id === quote_id && job.courier_fixed_quote_id === fixed_quote_id,
    );
    const job = known ?? { id: `j${jobs.length + 1}`, quote_id, courier_fixed_quote_id: fixed_quote_id };
    if (!known) jobs.push({ ...job, job_status: 'SEARCHING' } as Job);
    await here.after?.();
    return path.includes('ride-share') ? { ok: true, request: job } : { ok: true, job };
  }

  async function open() {
    const page = (list: Job[]) => ({ jobs: list, next_offset: null });
    const requests = createSavedRequests({
      api: here.api,
      owner: 'u1',
      store: {
        read: async (key) => here.read?.() ?? phone.get(key) ?? null,
        write: (key, value) => here.write(key, value),
      },
      refresh: {
        async rides() {
          await here.looked();
          if (here.offline) return undefined;
          const active = page([another, ...jobs]);
          return { active, recent: page([]), recentLoaded: true, recentError: here.recentError };
        },
        availability: () => here.availability(),
        balance: () => here.balance(),
      },
      tell: (text) => {
        here.told = text;
      },
      onOrder: () => {
        here.orders += 1;
      },
    });
    await requests.restore();
    return requests;
  }
  return here;
}

const throws = (error: unknown) => () => {
  throw error;
};
const outcome = (act: Promise<unknown>) =>
  act.then(
    () => '',
    (error: Error) => error.message,
  );
const noRide =
  'No ride for this request was found in your latest rides. You can retry the same saved request below; do not start a second booking.';
const unread = 'Could not refresh your rides. Keep this request saved and try again when connected.';

type World = ReturnType<typeof world>;
test.each<[string, Partial<World>, { error: string; saved: boolean; found: string; lastly: boolean }]>([
  ['booked', {}, { error: '', saved: false, found: '', lastly: false }],
  [
    'lost on its way',
    { before: throws(lost) },
    { error: lost.code, saved: true, found: noRide, lastly: true },
  ],
  [
    'booked, with the answer lost',
    { after: throws(lost) },
    { error: lost.code, saved: true, found: '', lastly: false },
  ],
  [
    'refused, with nothing to wait for',
    { before: throws(refused('RIDER_PROFILE_SETUP_REQUIRED')) },
    { error: 'RIDER_PROFILE_SETUP_REQUIRED', saved: false, found: '', lastly: false },
  ],
  [
    'refused for another reason',
    { before: throws(refused('SERVICE_AREA_CLOSED')) },
    { error: 'SERVICE_AREA_CLOSED', saved: true, found: 'SERVICE_AREA_CLOSED', lastly: false },
  ],
  [
    'too late for its quote',
    { before: throws(refused('QUOTE_EXPIRED')) },
    { error: 'QUOTE_EXPIRED', saved: true, found: 'QUOTE_EXPIRED', lastly: false },
  ],
  [
    'to be paid by a card that is gone',
    { before: throws(refused('PAYSTACK_LIVE_CARD_NOT_AVAILABLE')) },
    {
      error: 'PAYSTACK_LIVE_CARD_NOT_AVAILABLE',
      saved: true,
      found: 'PAYSTACK_LIVE_CARD_NOT_AVAILABLE',
      lastly: false,
    },
  ],
  [
    'too late for its pickup time',
    { before: throws(refused('SCHEDULED_PICKUP_TOO_SOON')) },
    { error: 'SCHEDULED_PICKUP_TOO_SOON', saved: true, found: 'SCHEDULED_PICKUP_TOO_SOON', lastly: false },
  ],
  [
    'sent as a ride that was booked ahead begins',
    { before: throws(refused('ACTIVE_RIDE_EXISTS')) },
    { error: 'ACTIVE_RIDE_EXISTS', saved: true, found: 'ACTIVE_RIDE_EXISTS', lastly: false },
  ],
  [
    'too late for its quote, with past trips unread',
    { before: throws(refused('QUOTE_EXPIRED')), recentError: 'x' },
    { error: 'QUOTE_EXPIRED', saved: true, found: unread, lastly: true },
  ],
  [
    'booked, with the answer lost and the phone offline',
    { after: throws(lost), offline: true },
    { error: lost.code, saved: true, found: unread, lastly: true },
  ],
])('a ride request that is %s', async (_, events, { error, saved, found, lastly }) => {
  const here = Object.assign(world(), events);
  // What a Security Check had interrupted, until a ride came of it.
  here.phone.set('vuro.rider.trip-draft.u1.v1', '{}');
  const requests = await here.open();
  expect(await outcome(requests.submitRide(quote))).toBe(error);
  expect(requests.get().ride !== null).toBe(saved);
  expect(requests.get().refused.ride?.code).toBe(error === lost.code ? undefined : error || undefined);
  expect(await outcome(requests.recoverRide())).toBe(found);
  expect(requests.get().ride !== null).toBe(lastly);
  const booked = here.jobs.length > 0 && !lastly;
  expect(here.orders).toBe(Number(booked));
  expect(here.saved()).toBe(Number(lastly) + Number(!booked));
  expect(requests.get().trip?.id).toBe(booked ? 'j1' : undefined);
});

test('an app that was killed while sending finds the request again, and sends it unchanged', async () => {
  const here = world();
  here.before = () => new Promise(() => undefined);
  void (await here.open()).submitRide(quote);
  await new Promise(setImmediate);

  here.before = undefined;
  const reopened = await here.open();
  expect(reopened.get().ride?.body).toEqual(quote);
  expect(await outcome(reopened.submitRide({ quote_id: 'q2' }))).toBe(
    'Recover your saved ride request first.',
  );
  await reopened.submitRide(reopened.get().ride?.body ?? {});
  expect(here.posts).toEqual([quote, quote]);
  expect(reopened.get().trip?.id).toBe('j1');
  expect(here.saved()).toBe(0);
});

test.each([
  ['at once is given up after a look', false, 'TRY_LATER', 0],
  ['as it is sent again stays: the first copy may still arrive', true, noRide, 1],
])('a ride request that the busy service turns away %s', async (_, sentBefore, found, saved) => {
  const here = world();
  const requests = await here.open();
  here.before = throws(lost);
  if (sentBefore) await outcome(requests.submitRide(quote));
  here.before = throws(new ApiError('TRY_LATER', 429));
  await outcome(requests.submitRide(quote));
  expect(await outcome(requests.recoverRide())).toBe(found);
  expect(here.saved()).toBe(saved);
});

test('two presses book one ride', async () => {
  const here = world();
  const requests = await here.open();
  await Promise.all([requests.submitRide(quote), requests.submitRide({ quote_id: 'q2' })]);
  expect(here.jobs).toHaveLength(1);
});

test('nothing is sent that could not be saved first, nor in another person’s name', async () => {
  const here = world();
  const requests = await here.open();
  const { write } = here;
  here.write = throws(new Error('Store is full')) as never;
  expect(await outcome(requests.submitRide(quote))).toBe('Store is full');
  // A ride's planner says so itself. A parcel's has closed.
  expect(here.told).toBe('');
  await outcome(requests.submitCourier(parcel));
  expect(here.told).toBe('Store is full');
  here.write = async (...record) => {
    await write(...record);
    here.api.epoch = 2;
  };
  expect(await outcome(requests.submitRide(quote))).toBe('SESSION_CHANGED');
  expect(here.posts).toEqual([]);
  expect(here.saved()).toBe(1);
});

test('a home that was closed leaves the outcome to the one that opens next', async () => {
  const here = world();
  const closed = await here.open();
  here.after = () => closed.close();
  expect(await outcome(closed.submitRide(quote))).toBe('SESSION_CHANGED');
  const next = await here.open();
  await next.recoverRide();
  expect(next.get().trip?.id).toBe('j1');
});

test('a saved request that can’t be read keeps new bookings closed until the trips have been read afresh', async () => {
  const here = Object.assign(world(), { offline: true });
  here.phone.set('vuro.rider.pending.u1', '{');
  const requests = await here.open();
  const text = 'The saved booking could not be read. Restart the app before making a new booking.';
  expect(here.told).toBe(text);
  expect(await outcome(requests.submitRide(quote))).toBe(text);
  expect(here.phone.get('vuro.rider.pending.u1')).toBe('{');

  here.offline = false;
  await requests.restore();
  expect(here.told).toBe('');
  await requests.submitRide(quote);
  expect(requests.get().trip?.id).toBe('j1');
});

test('a phone that can read a saved request a moment later loses nothing', async () => {
  const here = world();
  here.phone.set('vuro.rider.pending.u1', '{');
  here.looked = () => here.phone.set('vuro.rider.pending.u1', JSON.stringify({ userId: 'u1', body: quote }));
  expect((await here.open()).get()).toMatchObject({ restored: true, ride: { body: quote } });
});

test('a parcel that can’t be read keeps only parcels back, and one with the terms of an older app is read', async () => {
  const here = Object.assign(world(), { recentError: 'x' });
  const key = 'vuro.rider.courier.pending.u1';
  here.phone.set(key, '{');
  const requests = await here.open();
  expect(await outcome(requests.submitCourier(parcel))).toMatch('could not be read');
  await requests.submitRide(quote);
  expect(requests.get().trip?.id).toBe('j1');

  const body = { ...parcel, consent_version: 'VURO_COURIER_CASH_BOOKING_V0' };
  here.phone.set(key, JSON.stringify({ userId: 'u1', body }));
  expect((await here.open()).get().courier?.body).toEqual(body);
});

test('a ride that was booked opens, although the phone can’t delete its request', async () => {
  const here = world();
  const { write } = here;
  here.write = async (key, value) => {
    if (value === null) throw new Error('Could not delete the item');
    await write(key, value);
  };
  const requests = await here.open();
  await requests.submitRide(quote);
  expect(requests.get()).toMatchObject({ ride: null, trip: { id: 'j1' } });
});

test.each([
  ['COURIER_FIXED_QUOTE_EXPIRED', 0],
  ['COURIER_CONTROLLED_TEST_OFF', 1],
])(
  'a parcel refused with %s leaves %i saved, and none once its sender has looked for it',
  async (code, left) => {
    const here = Object.assign(world(), { before: throws(refused(code)) });
    const requests = await here.open();
    expect(await outcome(requests.submitCourier(parcel))).toBe(code);
    expect(here.saved()).toBe(left);
    expect(here.told).not.toBe('');
    await outcome(requests.recoverCourier());
    expect(here.saved()).toBe(0);
  },
);

test('a parcel whose answer was lost is found, and the next one’s form is empty unless no courier came', async () => {
  const here = Object.assign(world(), { after: throws(lost) });
  const requests = await here.open();
  const empty = typedParcel('u1');
  const keys = keepParcel('u1', { ...empty, description: 'Two keys' });
  await outcome(requests.submitCourier(parcel));
  expect(await outcome(requests.submitRide(quote))).toBe('Recover your saved Courier request first.');
  await requests.recoverCourier();
  expect(requests.get()).toMatchObject({ courier: null, trip: { id: 'j1' } });
  expect(here.told).toBe('');
  await requests.settle(here.jobs);
  expect(typedParcel('u1')).toEqual(empty);
  await requests.settle([{ ...here.jobs[0], job_status: 'NO_DRIVER_FOUND' } as Job]);
  expect(typedParcel('u1')).toEqual(keys);
});

test('the plan of a shared ride whose first answer was lost doesn’t come back after that ride', async () => {
  const here = Object.assign(world(), { after: throws(lost) });
  const requests = await here.open();
  requests.change({ prefill: { share: plan } });
  await outcome(requests.submitRideShare('q1', plan));
  const { share } = requests.get();
  if (share) await requests.keepRideShareId(share, 'r1');
  await requests.clearRideShare({});
  expect(requests.get()).toMatchObject({ share: null, prefill: null });
});

test.each<[string, unknown, boolean, boolean]>([
  ['taken', null, true, false],
  ['refused', refused('RIDE_SHARE_UNAVAILABLE'), false, false],
  ['on its way as the connection is lost', lost, true, true],
  ['on its way as someone else signs in', new ApiError('SESSION_CHANGED'), true, true],
])('a shared ride that is %s', async (_, error, kept, unknown) => {
  const here = world();
  if (error) here.after = throws(error);
  const requests = await here.open();
  expect(await outcome(requests.submitRideShare('q1', plan))).toBe(error ? (error as Error).message : '');
  const { share, shareOpen, refused: said } = requests.get();
  expect([share !== null, shareOpen, here.saved()]).toEqual([kept, kept, kept ? 1 : 0]);
  expect(said.share).toBe(kept ? undefined : error);
  expect(kept && !share?.requestId).toBe(unknown);
});

test('a shared ride goes on though the phone is full by the time that it is answered', async () => {
  const here = world();
  here.after = () => {
    here.write = async () => throws(new Error('full'))();
  };
  const requests = await here.open();
  await requests.submitRideShare('q1', plan);
  expect(requests.get()).toMatchObject({ share: { requestId: 'j1' }, shareOpen: true });
  expect(here.saved()).toBe(1);
});

test('on a line that hardly works, a rider reads at once why a request was refused', async () => {
  const here = world();
  const never = () => new Promise<undefined>(() => {});
  Object.assign(here, { looked: never, availability: never, balance: never });
  here.after = throws(refused('RIDER_SECURITY_VERIFICATION_REQUIRED'));
  const requests = await here.open();
  expect(await outcome(requests.submitRide(quote))).toBe('RIDER_SECURITY_VERIFICATION_REQUIRED');
  expect(await outcome(requests.submitRideShare('q1', plan))).toBe('RIDER_SECURITY_VERIFICATION_REQUIRED');
  // The planner has said it.
  expect(here.told).toBe('');
});

test('nobody is asked to send a ride again before the trips have told whether it was booked', async () => {
  const here = world();
  here.after = throws(lost);
  const requests = await here.open();
  let answer = () => {};
  here.looked = () =>
    new Promise<void>((done) => {
      answer = done;
    });
  const sent = outcome(requests.submitRide(quote));
  await new Promise(process.nextTick);
  expect(requests.get().sending.ride).toBe(true);
  answer();
  await sent;
  expect(requests.get().sending.ride).toBe(false);
});

test('a shared ride that is over can be left on a line that hardly works', async () => {
  const here = world();
  const requests = await here.open();
  await requests.submitRideShare('q1', plan);
  here.availability = () => new Promise(() => {});
  jest.useFakeTimers();
  const left = requests.clearRideShare({});
  await jest.advanceTimersByTimeAsync(5000);
  jest.useRealTimers();
  expect(requests.get()).toMatchObject({ share: null, shareOpen: false });
  await left;
});

test('what went wrong with a request is no news once that is found, or another one is sent', async () => {
  const here = world();
  here.after = throws(lost);
  const requests = await here.open();
  await outcome(requests.submitRideShare('q1', plan));
  expect(here.told).toMatch('Connection interrupted');
  await requests.keepRideShareId(requests.get().share as never, 'r1');
  expect(here.told).toBe('');

  await requests.clearRideShare({});
  here.after = throws(refused('COURIER_FIXED_QUOTE_EXPIRED'));
  await outcome(requests.submitCourier(parcel));
  expect(here.told).not.toBe('');
  here.after = undefined;
  await requests.submitRide(quote);
  expect(here.told).toBe('');

  here.before = throws(lost);
  await outcome(requests.submitRide(family));
  expect(here.told).toMatch('Connection interrupted');
  await requests.resolveFamilyBooking({ found: true, closed: false, jobId: 'j9' });
  expect(here.told).toBe('');
});

test('a refused request in a family’s name is kept until the service has closed it: a late copy could still book', async () => {
  const here = Object.assign(world(), { before: throws(refused('RIDER_PROFILE_SETUP_REQUIRED')) });
  const requests = await here.open();
  await outcome(requests.submitRide(family));
  expect([requests.get().ride?.body, here.saved()]).toEqual([family, 1]);
  await requests.resolveFamilyBooking({ found: false, closed: true, jobId: null });
  expect([requests.get().ride, here.saved()]).toEqual([null, 0]);
});

test.each([
  ['found', lost, 'after', '', 'j1'],
  ['given up after a look', lost, 'before', 'FAMILY_NOT_FOUND', undefined],
] as const)(
  'a ride whose rider left the family before they sent it again is %s',
  async (_, error, way, found, trip) => {
    const here = Object.assign(world(), { [way]: throws(error) });
    const requests = await here.open();
    await outcome(requests.submitRide(family));
    here.before = throws(refused('FAMILY_NOT_FOUND'));
    expect(await outcome(requests.submitRide(family))).toBe('FAMILY_NOT_FOUND');
    expect(here.saved()).toBe(1);
    expect(await outcome(requests.recoverRide())).toBe(found);
    expect([requests.get().trip?.id, here.saved()]).toEqual([trip, 0]);
  },
);

test('a phone whose store fails for a while keeps the shared ride that no other phone knows', async () => {
  const here = world();
  const key = 'vuro-rideshare-v1.u1';
  const place = { lat: -26.1, lng: 28, address: 'Rosebank' };
  const route = { pickup: place, destination: place, stops: [] };
  const ride = { ...route, choice: 'QUIET', passengers: 1, tierCode: 'ECONOMY', rideShare: true };
  const share = { userId: 'u1', quoteId: 'q1', requestId: 'r1', plan: ride };
  here.phone.set(key, JSON.stringify(share));
  here.read = throws(new Error('locked'));
  await here.open();
  here.read = undefined;
  expect((await here.open()).get().share).toEqual(share);
});
