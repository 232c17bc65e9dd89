/*
 * Tests the app's `ApiClient` against the running service without a browser: error codes, renewal
 * of an expired session, and changes of user while calls are under way. The `phone` fixture gives
 * the client a storage in memory and a fetcher that notes each call before sending it. Tests
 * provoke trouble from the service's side with faults and expired sessions, and from the storage's
 * side by slowing its writes. They then compare what the caller gets with `sent`, `saved` and the
 * client's own session.
 */
import { ApiClient } from '../../src/core/apiClient.ts';
import type { Session } from '../../src/core/session.ts';
import { test as base, expect } from '../fixtures.ts';

/**
 * `sent` lists calls as method and path, such as "GET /v1/me". `saved.session` is what the storage
 * holds, apart from the client's own copy, and `saved.wait` is how many milliseconds a write
 * takes.
 */
type Phone = { client: ApiClient; sent: string[]; saved: { session: Session | null; wait: number } };

// The app's own client, without a browser, against the real service.
const test = base.extend<{ phone: Phone }>({
  phone: async ({ address, scope }, use) => {
    const sent: string[] = [];
    const saved: Phone['saved'] = { session: null, wait: 0 };
    const storage = {
      get: async () => saved.session,
      set: async (session: Session | null) => {
        // Read once when the write starts, so a later change of `wait` doesn't shorten a write
        // under way.
        const { wait } = saved;
        if (wait) await new Promise((done) => setTimeout(done, wait));
        saved.session = session;
      },
    };
    // Noted before sending, so calls that fail are counted as well. The added header carries the
    // test's scope to the service. The spread expects the headers as a plain object.
    const fetcher: typeof fetch = (url, options) => {
      sent.push(`${options?.method} ${new URL(String(url)).pathname}`);
      return fetch(url, { ...options, headers: { ...options?.headers, 'X-Local-Scope': scope } });
    };
    await use({ client: new ApiClient(address, storage, fetcher), sent, saved });
  },
});

const contacts = '/v1/me/trusted-contacts';

test('every way in which a call fails has its code, and writes know when they may have arrived', async ({
  phone: { client },
  account,
  fault,
}) => {
  const { email, password } = await account('rider');
  await client.login(email, password);
  // Each row holds the fault, the error expected from it and how many contacts the service gains.
  // `uncertain` is true where the client can't tell whether the write arrived, even if it didn't;
  // a 409 is a clear refusal, so it is false.
  for (const [strike, failure, arrives] of [
    [{ kind: 'drop-before' }, { code: 'CONNECTION_INTERRUPTED', status: 0, uncertain: true }, 0],
    [{ kind: 'drop-after' }, { code: 'CONNECTION_INTERRUPTED', status: 0, uncertain: true }, 1],
    [{ kind: 'html' }, { code: 'INVALID_SERVER_RESPONSE', status: 502, uncertain: true }, 0],
    [{ kind: 'status', status: 503, error: 'BUSY' }, { code: 'BUSY', status: 503, uncertain: true }, 0],
    [{ kind: 'status', status: 409, error: 'TAKEN' }, { code: 'TAKEN', status: 409, uncertain: false }, 0],
    [{ kind: 'delay', ms: 2000 }, { code: 'CONNECTION_INTERRUPTED', status: 0, uncertain: true }, 1],
  ] as const) {
    // Counted anew in each round, as contacts from earlier rounds stay. The fault hits only POST,
    // so both counts get through.
    const before = (await client.request(contacts)).contacts as unknown[];
    await fault({ method: 'POST', path: contacts, ...strike });
    // Named after the fault: the service adds the same contact only once.
    const contact = { contact_name: strike.kind, phone: '072 123 4567' };
    // With a limit of 500 ms against a delay of 2000 ms the client gives up in the last round, yet
    // the contact has been added.
    await expect(client.request(contacts, 'POST', contact, { timeout: 500 })).rejects.toMatchObject(failure);
    const after = (await client.request(contacts)).contacts as unknown[];
    expect(after.length - before.length, JSON.stringify(strike)).toBe(arrives);
  }
  // A read changes nothing, so a lost answer leaves no doubt about the service's state.
  await fault({ method: 'GET', path: contacts, kind: 'drop-after' });
  await expect(client.request(contacts)).rejects.toMatchObject({ uncertain: false });
});

test('ten calls refused at once cost one renewal and one retry each', async ({
  phone: { client, sent },
  account,
  request,
}) => {
  const { email, password, user_id } = await account('rider');
  await client.login(email, password);
  await request.post('/local/expire', { data: { email } });
  // Empties the very array that the fetcher writes to, so the login isn't counted.
  sent.length = 0;
  const answers = await Promise.all(Array.from({ length: 10 }, () => client.request('/v1/me')));
  expect(answers.map(({ user }) => user)).toEqual(Array(10).fill(expect.objectContaining({ id: user_id })));
  expect(sent.filter((call) => call === 'POST /v1/auth/refresh')).toHaveLength(1);
  // Ten refused calls, one renewal and ten retries make 21.
  expect(sent).toHaveLength(21);
});

test('a renewal whose answer is lost signs nobody out; one that is refused does', async ({
  phone: { client, saved },
  account,
  fault,
  request,
}) => {
  const { email, password } = await account('rider');
  await client.login(email, password);
  const refresh = { method: 'POST', path: '/v1/auth/refresh' };
  await request.post('/local/expire', { data: { email } });
  // The service handles the renewal but the client never gets the new tokens. The call fails, yet
  // the client keeps its session and the next call succeeds.
  await fault({ ...refresh, kind: 'drop-after' });
  await expect(client.request('/v1/me')).rejects.toMatchObject({ code: 'CONNECTION_INTERRUPTED' });
  expect(await client.request('/v1/me')).toMatchObject({ user: { email } });

  await request.post('/local/expire', { data: { email } });
  await fault({ ...refresh, kind: 'status', status: 401, error: 'INVALID_REFRESH_TOKEN' });
  await expect(client.request('/v1/me')).rejects.toMatchObject({ status: 401 });
  // A refused renewal must clear both the session in memory and the saved one.
  expect([client.session, saved.session]).toEqual([null, null]);
});

test('a renewal that ends after a password call leaves the newer session alone', async ({
  phone: { client },
  account,
  fault,
}) => {
  const { email, password } = await account('rider');
  await client.login(email, password);
  await fault({ method: 'POST', path: '/v1/auth/refresh', kind: 'delay', ms: 500 });
  // Not awaited, so the password call can finish while the answer to the renewal is held back for
  // 500 ms.
  const renewal = client.refresh();
  await client.confirmRiderPasswordChange(password);
  const { session } = client;
  await renewal;
  // `toBe` compares identity: the late renewal may not put even an equal object in place of the
  // session.
  expect(client.session).toBe(session);
});

test('nobody sees the answer, or keeps the saved session, of the user before', async ({
  phone: { client, saved },
  account,
  fault,
}) => {
  const [first, second] = [await account('rider'), await account('rider')];
  saved.wait = 300;
  // Catching at once turns the failure into a value to check later, and keeps it from counting as
  // an unhandled rejection meanwhile.
  const late = client.login(first.email, first.password).catch((error) => error);
  await expect.poll(() => client.epoch).toBe(1);
  // The clear is to come while the first login is unfinished: its write to storage takes 300 ms,
  // and only 200 are waited here.
  await new Promise((done) => setTimeout(done, 200));
  await client.clear();
  // The second login saves without delay, so a late write of the first user's session would land
  // on top of it if the client let it.
  saved.wait = 0;
  await client.login(second.email, second.password);
  expect(await late).toMatchObject({ code: 'SESSION_CHANGED' });
  expect(saved.session?.user.id).toBe(second.user_id);

  await fault({ method: 'GET', path: '/v1/me', kind: 'delay', ms: 500 });
  // The same race for an answer: it was asked for by the second user and arrives when the first is
  // signed in, so it must be rejected, not handed over.
  const slow = client.request('/v1/me').catch((error) => error);
  await client.clear();
  await client.login(first.email, first.password);
  expect(await slow).toMatchObject({ code: 'SESSION_CHANGED' });
  expect(await client.request('/v1/me')).toMatchObject({ user: { id: first.user_id } });
  expect(saved.session?.user.id).toBe(first.user_id);
});
