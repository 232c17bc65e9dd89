import { ApiClient } from './apiClient';
import { serviceNow } from './serviceTime';
import type { Session } from './session';

const user = { id: 'u1' };
const held: Session = {
  user,
  access_token: 'old',
  refresh_token: 'old',
  expires_at: Date.now() / 1000 + 3600,
};

function client(answer: (url: string) => Promise<{ status?: number; body: object }>, save = async () => {}) {
  const saved: (string | undefined)[] = [];
  const set = async (session: Session | null) => {
    await save();
    saved.push(session?.access_token);
  };
  const fetcher = async (url: string) => {
    const { status = 200, body } = await answer(url);
    return { ok: status === 200, status, headers: new Headers(), text: async () => JSON.stringify(body) };
  };
  const api = new ApiClient('https://api.test', { get: async () => null, set }, fetcher as never);
  api.session = held;
  return { api, saved };
}

test.each([200, 401])(
  'a renewal answered with %i while a password call saves its session leaves that one alone',
  async (status) => {
    let saving = () => {};
    const begun = new Promise<void>((done) => {
      saving = done;
    });
    const session = (token: string) => ({ access_token: token, refresh_token: token, expires_in: 3600 });
    const { api, saved } = client(
      async (url) => {
        if (!url.endsWith('/refresh')) {
          return { body: { user, session: session('confirmed'), password_confirmed: true } };
        }
        await begun;
        return { status, body: { user, session: session('renewed') } };
      },
      async () => {
        saving();
        await new Promise(setImmediate);
      },
    );
    await Promise.all([api.refresh(), api.confirmRiderPasswordChange('password')]);
    expect([api.session?.access_token, saved]).toEqual(['confirmed', ['confirmed']]);
  },
);

test.each<[string, (api: ApiClient) => Promise<void>]>([
  ['a driver’s sign-in', (api) => api.verifyDriverLogin('token', '123456', 'me@example.com')],
  ['a new rider’s sign-in', (api) => api.verifyRiderEmail('me@example.com', '123456')],
  ['a renewal', (api) => api.refresh()],
  ['a password change', (api) => api.changeRiderPassword('old', 'new')],
])('%s that is answered for somebody else lets nobody into that account', async (_, call) => {
  const { api, saved } = client(async () => ({
    body: {
      contract: 'VURO_DRIVER_LOGIN_OTP_1',
      password_changed: true,
      user: { id: 'u2', email: 'other@example.com' },
      session: { access_token: 'theirs', refresh_token: 'theirs' },
    },
  }));
  await expect(call(api)).rejects.toMatchObject({ name: 'ApiError' });
  expect([api.session?.access_token, ...saved]).not.toContain('theirs');
});

test('nobody can change an answer that others will read', async () => {
  const { api } = client(async () => ({ body: { jobs: [{ id: 'j1' }] } }));
  const { jobs } = await api.request('/v1/rider/jobs');
  expect(() => (jobs as unknown[]).pop()).toThrow();
  expect(await api.request('/v1/rider/jobs')).toEqual({ jobs: [{ id: 'j1' }] });
});

test('an answer leaves no trace in the phone’s cache, and no call follows a redirect', async () => {
  const fetcher = jest.fn(async (_url: string, _options: RequestInit) => ({
    ok: true,
    status: 200,
    headers: new Headers(),
    text: async () => '{}',
  }));
  const store = { get: async () => null, set: async () => {} };
  const api = new ApiClient('https://api.test', store, fetcher as never);
  await api.send('/v1/me', 'GET');
  expect(fetcher.mock.calls[0]?.[1]).toMatchObject({
    redirect: 'error',
    headers: { 'Cache-Control': 'no-store' },
  });
});

test('a phone two hours fast renews its session once, and knows the service’s time from then on', async () => {
  const twoHours = 7_200_000;
  const atService = () => Date.now() - twoHours;
  const calls: string[] = [];
  const fetcher = async (url: string) => {
    calls.push(new URL(url).pathname);
    const session = { access_token: 'a', refresh_token: 'r', expires_at: atService() / 1000 + 3600 };
    const headers = new Headers({ Date: new Date(atService()).toUTCString() });
    return { ok: true, status: 200, headers, text: async () => JSON.stringify({ user, session }) };
  };
  const api = new ApiClient(
    'https://api.test',
    { get: async () => null, set: async () => {} },
    fetcher as never,
  );
  api.session = { ...held, expires_at: atService() / 1000 + 3600 };
  for (let call = 0; call < 3; call += 1) await api.request('/v1/me');
  expect(calls).toEqual(['/v1/auth/refresh', '/v1/me', '/v1/me', '/v1/me']);
  expect(Math.abs(serviceNow() - atService())).toBeLessThan(1500);
});

test('a phone that can’t save a renewed session goes on with it', async () => {
  let renewals = 0;
  const { api } = client(
    async (url) => {
      if (url.endsWith('/refresh')) renewals += 1;
      const token = `renewed ${renewals}`;
      return { body: { user, session: { access_token: token, refresh_token: token, expires_in: 3600 } } };
    },
    async () => {
      throw new Error('The keystore does not answer.');
    },
  );
  api.session = { ...held, expires_at: 0 };
  await api.request('/v1/me');
  await api.request('/v1/me');
  expect([api.session?.access_token, renewals]).toEqual(['renewed 1', 1]);
});

test('an urgent call waits for no renewal while its token is good', async () => {
  const calls: string[] = [];
  const { api } = client(async (url) => {
    calls.push(url.replace('https://api.test', ''));
    return { body: {} };
  });
  api.session = { ...held, expires_at: serviceNow() / 1000 + 30 };
  await api.request('/help', 'POST', {}, { urgent: true });
  expect(calls).toEqual(['/help']);
});

test('what was asked ahead answers the next who asks the same, once, and nobody after a change or a sign-in', async () => {
  const asked: string[] = [];
  const { api } = client(async (url) => {
    asked.push(url.replace('https://api.test', ''));
    const body = { user, session: { access_token: 'new', refresh_token: 'new' } };
    return { status: url.endsWith('/refused') ? 503 : 200, body };
  });
  await api.ahead('/jobs');
  await api.request('/jobs');
  expect(asked).toEqual(['/jobs']);
  await api.request('/jobs');
  expect(asked).toEqual(['/jobs', '/jobs']);

  await expect(api.ahead('/refused')).rejects.toThrow();
  await expect(api.request('/refused')).rejects.toThrow();
  expect(asked.slice(2)).toEqual(['/refused', '/refused']);

  for (const change of [
    () => api.request('/jobs/1/cancel', 'POST'),
    () => api.login('me@example.com', 'x'),
  ]) {
    await api.ahead('/jobs');
    await change();
    asked.length = 0;
    await api.request('/jobs');
    expect(asked).toEqual(['/jobs']);
  }
});
