import { ApiError, lostAnswer } from '../../core/apiError';
import { fakeStore } from '../../core/fakeStore';
import { createSupportOutbox } from './supportOutbox';

type Sent = { request_id: string; body: string };
const key = 'vuro.rider.support.pending.u1';
const about = {
  id: 'c1',
  reference: 'A1',
  owner_user_id: 'u1',
  status: 'OPEN' as const,
  topic: 'LOST_PROPERTY',
  updated_at: '2027-01-01T08:00Z',
};
const lost = lostAnswer();
const refusal = (code: string, status = 422) => new ApiError(code, status);

/** A phone and a service that takes every request once, unless `fails` says what goes wrong on the way. */
async function setUp(store = fakeStore()) {
  const world = {
    shown: true,
    fails: {} as { post?: Error; late?: Error; look?: Error },
    known: new Map<string, Sent>(),
  };
  const posts: Sent[] = [];
  const paths: string[] = [];
  const api = {
    epoch: 0,
    session: { user: { id: 'u1' } } as never,
    async request(path: string, _method = 'GET', body?: object) {
      const { post, late, look } = world.fails;
      if (body) {
        const sent = body as Sent;
        posts.push(sent);
        paths.push(path);
        if (post) throw post;
        world.known.set(sent.request_id, sent);
        if (late) throw late;
        return {};
      }
      if (look) throw look;
      const request_id = path.split('/').at(-1) ?? '';
      const sent = world.known.get(request_id);
      if (!sent) throw refusal('SUPPORT_REQUEST_NOT_FOUND', 404);
      const operation = 'topic' in sent ? 'CREATE' : 'REPLY';
      return { ok: true, request_id, operation, case: about, request_payload: { body: sent.body } };
    },
  };
  const outbox = createSupportOutbox({ api, owner: 'u1', isShown: () => world.shown, store });
  outbox.mount();
  await outbox.restore();
  const write = (text = ' My bag ') => outbox.create('LOST_PROPERTY', 'BOOKING', null, text);
  return { outbox, world, posts, paths, store, api, write };
}

test('a confirmed case leaves nothing behind, and only its words were sent', async () => {
  const { write, posts, store } = await setUp();
  expect(await write()).toEqual(about);
  expect(posts).toEqual([
    expect.objectContaining({ topic: 'LOST_PROPERTY', subtopic: null, body: 'My bag' }),
  ]);
  expect(store.disk.size).toBe(0);
});

test.each<[string, object, string, boolean]>([
  ['refused', { post: refusal('SUPPORT_REQUEST_INVALID') }, 'The request was not accepted.', false],
  ['known under another text', { post: refusal('SUPPORT_REQUEST_CONFLICT', 409) }, 'is not confirmed', true],
  ['turned away unread', { post: refusal('RATE_LIMITED', 429) }, 'The request was not accepted.', false],
  ['sent, and the answer lost', { late: lost }, 'is not confirmed', true],
  ['sent, and not to be looked up', { look: lost }, 'CONNECTION_INTERRUPTED', true],
])('a request that was %s', async (_, fails, text, kept) => {
  const { write, world, store } = await setUp();
  world.fails = fails;
  await expect(write()).rejects.toThrow(text);
  expect(store.disk.has(key)).toBe(kept);
});

test('what was sent before the app ended is found again, and never sent twice', async () => {
  const first = await setUp();
  first.world.fails = { late: lost };
  await expect(first.write()).rejects.toThrow();

  const next = await setUp(first.store);
  next.world.known = first.world.known;
  expect(next.outbox.get().pending?.body.body).toBe('My bag');
  await expect(next.write('Another')).rejects.toThrow('Check your saved support request');
  await expect(next.outbox.retry()).rejects.toThrow('Check the saved request first.');
  expect(await next.outbox.recover()).toEqual(about);
  expect(next.posts).toEqual([]);
  expect(next.store.disk.size).toBe(0);
});

test('a case that only couldn’t be put away is told as soon as it can', async () => {
  const { write, outbox, world, store } = await setUp();
  world.fails = { late: lost };
  await expect(write()).rejects.toThrow();
  store.full = true;
  await expect(outbox.recover()).rejects.toThrow('could not clear its saved request');
  store.full = false;
  expect(await outbox.recover()).toEqual(about);
  expect(store.disk.size).toBe(0);
});

test('what never arrived is sent again as the same request, once a look-up has shown it', async () => {
  const { write, outbox, world, posts } = await setUp();
  world.fails = { post: lost };
  await expect(write()).rejects.toThrow();
  await expect(outbox.recover()).rejects.toThrow('No result was found.');
  // "Too many requests" is about the second attempt. The first may still arrive.
  world.fails = { post: refusal('RATE_LIMITED', 429) };
  await expect(outbox.retry()).rejects.toThrow('is not confirmed');
  await expect(outbox.recover()).rejects.toThrow('No result was found.');
  world.fails = {};
  expect(await outbox.retry()).toEqual(about);
  expect(posts).toEqual(Array(3).fill(posts[0]));
});

test('a request in whose place the service has another text or case is given up, and its words go out anew', async () => {
  const { outbox, world, store, write, posts } = await setUp();
  world.fails = { late: lost };
  await expect(write()).rejects.toThrow();
  for (const sent of world.known.values()) sent.body = 'Something else';
  await expect(outbox.recover()).rejects.toThrow('Your draft is kept: look at your cases');
  expect(store.disk.size).toBe(0);
  world.fails = {};
  await expect(outbox.reply({ ...about, id: 'c2' }, 'Hello')).rejects.toThrow('look at your cases');
  expect(await write()).toEqual(about);
  expect(new Set(posts.map(({ request_id }) => request_id)).size).toBe(3);
});

test('an answer about another request settles nothing', async () => {
  const { outbox, world, store, write, api } = await setUp();
  world.fails = { late: lost };
  await expect(write()).rejects.toThrow();
  const { request } = api;
  api.request = async (...call) => Object.assign(await request(...call), { request_id: 'r9' });
  await expect(outbox.recover()).rejects.toThrow('Keep this request saved.');
  expect(store.disk.has(key)).toBe(true);
});

test('nothing is sent that is not saved, or whose page was left', async () => {
  const { write, world, store, posts } = await setUp();
  store.full = true;
  await expect(write()).rejects.toThrow('no request was sent');
  store.full = false;
  await expect(write(' ')).rejects.toThrow('Enter up to 1000 characters.');
  await expect(write('x'.repeat(1001))).rejects.toThrow('Enter up to 1000 characters.');
  world.shown = false;
  await expect(write()).rejects.toThrow('Check its result when you return.');
  expect(posts).toEqual([]);
  expect(store.disk.has(key)).toBe(true);
});

test('a saved request of somebody else blocks, and stays as it is', async () => {
  const store = fakeStore();
  store.disk.set(
    key,
    JSON.stringify({ userId: 'u2', requestId: 'x', operation: 'CREATE', body: { body: 'x' } }),
  );
  const { write, outbox, posts } = await setUp(store);
  expect(outbox.get().blocked).toBe(true);
  await expect(write()).rejects.toThrow('could not be read');
  expect([posts.length, store.disk.size]).toEqual([0, 1]);
});

test('a reply goes to its own case, and to no closed one', async () => {
  const { outbox, paths } = await setUp();
  await expect(outbox.reply({ ...about, status: 'CLOSED' }, 'Hello')).rejects.toThrow('This case is closed.');
  expect(await outbox.reply(about, 'Hello')).toEqual(about);
  expect(paths).toEqual(['/v1/support/cases/c1/messages']);
});

test('a request that only an older app could read holds others back until the service has told of it', async () => {
  const { store, outbox, world, write } = await setUp();
  store.disk.set(key, JSON.stringify({ userId: 'u1', requestId: 'r1', operation: 'CREATE', text: 'My bag' }));
  world.fails = { look: lost };
  await expect(write()).rejects.toThrow('could not be read');
  expect(store.disk.has(key)).toBe(true);
  world.fails = {};
  await outbox.restore();
  expect(store.disk.has(key)).toBe(false);
  expect(await write()).toEqual(about);
});

test('a refused request is never called a case that was found, also when the phone can’t put it away', async () => {
  const { write, world, store } = await setUp();
  world.fails = {
    get post() {
      store.full = true;
      return refusal('SUPPORT_REQUEST_INVALID');
    },
  };
  await expect(write()).rejects.not.toThrow('Your case was found');
});
