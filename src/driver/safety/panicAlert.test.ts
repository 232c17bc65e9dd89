import { ApiError, lostAnswer } from '../../core/apiError';
import { createPanicAlert } from './panicAlert';

jest.useFakeTimers();

const pretoria = { lat: -25.7, lng: 28.2, recorded_at: '2027-01-01T10:00:00.000Z' };
const alert = { id: 'i1', status: 'OPEN', location_shared: true, trip_shared: false, accidental_at: null };
const lost = () => Promise.reject(lostAnswer());

type Answer = () => object | Promise<object>;

function setUp(current: object | null = null, driver = 'nomsa') {
  const sent: { request_id: string; location: object | null }[] = [];
  const backend: { post: Answer; get: Answer } = {
    post: () => ({ incident: alert }),
    get: () => ({ incident: current }),
  };
  const place = {
    known: null as typeof pretoria | null,
    look: async () => undefined,
    forget: () => undefined,
  };
  const request = async (_: string, method = 'GET', body?: unknown) => {
    if (method === 'GET') return backend.get();
    sent.push(body as (typeof sent)[number]);
    return backend.post();
  };
  const panic = createPanicAlert({ request, session: { user: { id: driver } } } as never, {
    ...place,
    get: () => place.known,
  });
  const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
  return { panic, sent, backend, place, settle, state: () => panic.get().state };
}
const tap = (panic: ReturnType<typeof setUp>['panic'], times: number) => {
  for (let at = 0; at < times; at += 1) panic.tap();
};

test('the third of three taps in one moment sends one alert, with what is known then', async () => {
  const { panic, sent, place, settle, state } = setUp();
  // The look at earlier alerts never ends, and keeps nobody waiting.
  void panic.open();
  tap(panic, 2);
  expect(sent).toEqual([]);
  place.known = pretoria;
  tap(panic, 3);
  expect(sent).toEqual([{ request_id: expect.any(String), location: pretoria }]);
  await settle();
  expect(state()).toBe('received');
  tap(panic, 3);
  expect(sent).toHaveLength(1);
});

test('an alert that did not arrive goes out again under its id, by a tap and by itself, also behind a closed page', async () => {
  const { panic, sent, backend, settle, state } = setUp();
  await panic.open();
  backend.post = lost;
  backend.get = lost;
  tap(panic, 3);
  await settle();
  expect(state()).toBe('failed');
  tap(panic, 1);
  await settle();
  panic.close();
  await settle(5000);
  backend.post = () => ({ incident: alert });
  await settle(5000);
  expect(state()).toBe('received');
  await settle(60_000);
  expect(sent).toHaveLength(4);
  expect(new Set(sent.map((each) => each.request_id)).size).toBe(1);
});

test('behind another app, where no timer runs, an alert goes on with the phone’s positions', async () => {
  const { panic, sent, backend, state } = setUp();
  // Time passes, but no timer runs.
  const settle = (ms = 0) => {
    jest.setSystemTime(Date.now() + ms);
    return jest.advanceTimersByTimeAsync(0);
  };
  panic.goOn({ leaving: true });
  expect(sent).toEqual([]);
  await panic.open();
  backend.post = lost;
  backend.get = lost;
  tap(panic, 3);
  await settle();
  // The driver calls for help.
  panic.goOn({ leaving: true });
  await settle(1000);
  panic.goOn();
  expect(sent).toHaveLength(2);
  // This try never ends: no timer breaks it off.
  backend.post = () => new Promise(() => undefined);
  await settle(15_000);
  panic.goOn();
  await settle(1000);
  panic.goOn();
  expect(sent).toHaveLength(3);
  backend.post = () => ({ incident: alert });
  await settle(45_000);
  panic.goOn();
  await settle();
  expect(state()).toBe('received');
  panic.goOn();
  expect(new Set(sent.map((each) => each.request_id)).size).toBe(1);
  expect(sent).toHaveLength(4);
});

test('who comes back to the page reads that nothing has arrived yet, and sends the same alert again', async () => {
  const { panic, sent, backend, settle, state } = setUp();
  backend.post = lost;
  await panic.open();
  tap(panic, 3);
  // The page stays open for longer than tries go on behind a closed one.
  await settle(700_000);
  panic.close();
  await settle(300_000);
  await panic.open();
  expect(state()).toBe('failed');
  tap(panic, 3);
  await settle();
  expect(new Set(sent.map((each) => each.request_id)).size).toBe(1);
  panic.end();
});

test('a phone that slept sends no alert of hours ago', async () => {
  const { panic, sent, backend, settle, state } = setUp();
  backend.post = lost;
  await panic.open();
  tap(panic, 3);
  await settle();
  panic.close();
  jest.setSystemTime(Date.now() + 3 * 3_600_000);
  await settle(60_000);
  expect(sent).toHaveLength(1);
  await panic.open();
  expect(state()).toBe('idle');
});

test.each<[string, number, { driver?: string; arrives?: boolean }, number]>([
  ['goes on in the next one', 60_000, {}, 1],
  ['is no longer sent much later', 700_000, {}, 0],
  ['is never sent for another driver', 0, { driver: 'sipho' }, 0],
  ['is forgotten once it has arrived', 0, { arrives: true }, 0],
])('an alert that was open as the phone ended the app %s', async (_, later, { driver, arrives }, times) => {
  const before = setUp();
  await before.panic.open();
  if (!arrives) before.backend.post = lost;
  tap(before.panic, 3);
  await before.settle();
  // Nothing of the ended app runs any more.
  jest.clearAllTimers();
  jest.setSystemTime(Date.now() + later);

  const { panic, sent, settle } = setUp(null, driver);
  await panic.resume();
  await settle(10_000);
  expect(sent.map(({ request_id }) => request_id)).toEqual(
    before.sent.slice(0, times).map(({ request_id }) => request_id),
  );
  expect(panic.get().state).toBe(times > 0 ? 'received' : 'idle');
});

test('a mistake leaves a way to a new alert, whose record its late answer doesn’t take', async () => {
  const { panic, backend, settle } = setUp();
  await panic.open();
  tap(panic, 3);
  await settle();
  const mistake = () => ({ incident: { ...alert, accidental_at: '2027-01-01T10:00:00Z' } });
  backend.post = mistake;
  await panic.reportMistake();
  expect(panic.get()).toMatchObject({ state: 'received', earlier: true });

  let answer = () => {};
  backend.post = () =>
    new Promise((done) => {
      answer = () => done(mistake());
    });
  void panic.reportMistake();
  panic.anew();
  backend.post = () => ({ incident: { ...alert, id: 'i2' } });
  tap(panic, 3);
  await settle();
  answer();
  await settle();
  expect(panic.get()).toMatchObject({ state: 'received', earlier: false, incident: { id: 'i2' } });
});

test('only its answer was lost: the backend has the alert', async () => {
  const { panic, backend, settle, state } = setUp();
  await panic.open();
  backend.post = lost;
  backend.get = () => ({ incident: alert });
  tap(panic, 3);
  await settle();
  expect(state()).toBe('received');
});

test('a place that the backend refuses costs the place, not the alert', async () => {
  const { panic, sent, backend, place, settle, state } = setUp();
  await panic.open();
  place.known = pretoria;
  backend.post = () =>
    sent.at(-1)?.location ? Promise.reject(new ApiError('INVALID_LOCATION', 400)) : { incident: alert };
  tap(panic, 3);
  await settle();
  expect(state()).toBe('received');
  expect(new Set(sent.map((each) => each.request_id)).size).toBe(1);
});

test.each([
  ['one that is over', { ...alert, status: 'RESOLVED' }],
  ['a mistake', { ...alert, accidental_at: '2027-01-01T09:00:00Z' }],
])('%s neither hides the button nor passes for a new alert', async (_, old) => {
  const { panic, backend, settle, state } = setUp(old);
  await panic.open();
  expect(state()).toBe('idle');
  backend.post = () => ({});
  tap(panic, 3);
  await settle();
  expect(state()).toBe('failed');
  panic.end();
});

test('an alert that is still open from another time makes way for a new one, and never passes for it', async () => {
  const { panic, backend, settle, state } = setUp(alert);
  await panic.open();
  expect(panic.get()).toMatchObject({ state: 'received', earlier: true });
  panic.anew();
  backend.post = lost;
  tap(panic, 3);
  await settle();
  expect(state()).toBe('failed');
  backend.post = () => ({ incident: { ...alert, id: 'i2' } });
  await settle(5000);
  expect(panic.get()).toMatchObject({ state: 'received', earlier: false, incident: { id: 'i2' } });

  // An alert that was raised on this very page doesn't pass for the new one, either.
  panic.anew();
  backend.get = () => ({ incident: { ...alert, id: 'i2' } });
  backend.post = lost;
  tap(panic, 3);
  await settle();
  expect(state()).toBe('failed');
  panic.end();
});

test('an older alert that nobody could see at the start does not pass for the new one either', async () => {
  const { panic, backend, settle, state } = setUp(alert);
  const found = backend.get;
  backend.get = lost;
  await panic.open();
  backend.get = found;
  backend.post = lost;
  tap(panic, 3);
  await settle();
  expect(state()).toBe('failed');
  panic.end();
});

test('an earlier try that fails late takes nothing back', async () => {
  const { panic, backend, settle, state } = setUp();
  await panic.open();
  let fail = () => {};
  backend.post = () =>
    new Promise((_, reject) => {
      fail = () => reject(new Error());
    });
  tap(panic, 3);
  panic.close();
  await panic.open();
  backend.post = () => ({ incident: alert });
  tap(panic, 3);
  await settle();
  fail();
  await settle(20_000);
  expect(state()).toBe('received');
});

test('once the alert is resolved, the button is there for the next one', async () => {
  const { panic, backend, state } = setUp(alert);
  await panic.open();
  expect(state()).toBe('received');
  backend.get = () => ({ incident: { ...alert, status: 'RESOLVED' } });
  await panic.follow();
  expect(state()).toBe('idle');
});
