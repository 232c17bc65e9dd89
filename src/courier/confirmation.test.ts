import type { ApiClient } from '../core/apiClient';
import { ApiError, lostAnswer } from '../core/apiError';
import type { LocalStore } from '../core/localStore';
import { courierMutationId, sendCourierMutation } from './confirmation';

const refused = (status: number) => new ApiError('NO', status);
const lost = lostAnswer();

/** A driver's phone, and a service that writes down each cash receipt that reaches it. */
function world() {
  const phone = new Map<string, string>();
  const store: LocalStore = {
    read: async (key) => phone.get(key) ?? null,
    write: async (key, value) => {
      if (value === null) phone.delete(key);
      else phone.set(key, value);
    },
  };
  const sent: { request_id: string; expected_amount_cents: number }[] = [];
  const session = { user: { id: 'd1' } } as ApiClient['session'];
  const here = {
    store,
    sent,
    api: { epoch: 1, session, request },
    /** What the service tells of the delivery. */
    status: undefined as object | undefined,
    /** How the next attempt ends; `fix` fails before anything is sent. */
    fails: undefined as Error | 'fix' | undefined,
    async confirm(amount: number): Promise<string> {
      const confirmation = {
        id: 'j1',
        kind: 'cash',
        values: { amount, total: amount },
        path: '/cash',
        body: { expected_amount_cents: amount },
        before: async () => {
          if (here.fails === 'fix') throw new Error('No position');
        },
      } as const;
      return sendCourierMutation(here.api, confirmation, store).then(
        () => 'recorded',
        (error: Error) => error.message,
      );
    },
  };
  async function request(path: string, _method?: string, body?: unknown) {
    if (path === '/v1/courier/jobs/j1/cash-status') {
      if (!here.status) throw new Error('No answer');
      return { ok: true, job_id: 'j1', payment_method: 'CASH', ...here.status };
    }
    sent.push(body as (typeof sent)[0]);
    if (here.fails instanceof Error) throw here.fails;
    return { ok: true };
  }
  return here;
}

test.each<[string, (Error | 'fix')[], boolean]>([
  ['was refused', [refused(409)], false],
  ['never left the phone', ['fix'], false],
  ['was turned away unread', [refused(429)], false],
  ['may have arrived', [lost], true],
  ['met a failing service', [new ApiError('NO', 503, { uncertain: true })], true],
  [
    'got an answer that nobody could read',
    [new ApiError('INVALID_SERVER_RESPONSE', 403, { uncertain: true })],
    true,
  ],
  ['ended with the sign-in', [refused(401)], true],
  ['timed out on the way', [refused(408)], true],
  ['may have arrived before a repeat stayed on the phone', [lost, 'fix'], true],
  ['may have arrived before a repeat was turned away unread', [lost, refused(429)], true],
  ['may have arrived, but its repeat was refused', [lost, refused(409)], false],
])(
  'a changed amount after a confirmation that %s waits for a look at the delivery: %s',
  async (_, failures, waits) => {
    const here = world();
    for (const failure of failures) {
      here.fails = failure;
      expect(await here.confirm(1505)).not.toBe('recorded');
    }
    here.fails = undefined;
    if (waits) {
      expect(await here.confirm(1500)).toBe('No answer');
      here.status = { cash_receipt_confirmed: true };
      expect(await here.confirm(1500)).toMatch('What you confirmed earlier is recorded.');
      expect(here.sent.filter((each) => each.expected_amount_cents === 1500)).toEqual([]);
      here.status = { cash_receipt_confirmed: false };
    }
    expect(await here.confirm(1500)).toBe('recorded');
    const changed = here.sent.pop();
    expect(here.sent.map((each) => each.request_id)).not.toContain(changed?.request_id);
  },
);

test('a repeat carries the first id, also when two pages confirm at once', async () => {
  const here = world();
  here.fails = lost;
  await here.confirm(1505);
  here.fails = undefined;
  await Promise.all([here.confirm(1505), here.confirm(1505)]);
  expect(here.sent).toHaveLength(3);
  expect(new Set(here.sent.map((each) => each.request_id)).size).toBe(1);
});

test('nothing is sent without a saved id, nor for somebody who signed in meanwhile', async () => {
  const here = world();
  const { write } = here.store;
  here.store.write = async () => {
    throw new Error('Store is full');
  };
  expect(await here.confirm(1505)).toBe('Store is full');
  here.store.write = async (key, value) => {
    here.api.epoch += 1;
    await write(key, value);
  };
  expect(await here.confirm(1505)).toBe('SESSION_CHANGED');
  here.api.session = null;
  expect(await here.confirm(1505)).toBe('Sign in again before confirming.');
  expect(here.sent).toEqual([]);
});

test('each kind and each delivery has its own id', async () => {
  const { api, store } = world();
  const values = { amount: 1505, total: 1505 };
  const ids = [
    await courierMutationId(api, 'j1', 'cash', values, store),
    await courierMutationId(api, 'j1', 'return-cash', values, store),
    await courierMutationId(api, 'j2', 'cash', values, store),
  ];
  expect(new Set(ids).size).toBe(3);
  expect(await courierMutationId(api, 'j1', 'cash', values, store)).toBe(ids[0]);
});
