import { ApiClient } from './apiClient';
import type { Session } from './session';

type Reply = object | number | ((sent: unknown) => object | Promise<object>);

/**
 * The answer to whatever is still open when a file's tests are over: a call that waits on would keep Jest from ending.
 * Pictures use this backend, too, where no tests run.
 */
const lastAnswer = new Promise<object>((answer) => globalThis.afterAll?.(() => answer({})));

/**
 * The real client before a backend of fixed answers: `'GET /v1/me': {...}`. A number is refused with that status; a
 * function is given what was sent.
 */
export function fakeBackend(answers: Record<string, Reply>, userId = 'u1') {
  const calls: string[] = [];
  const api = new ApiClient('https://api.test', { get: async () => null, set: async () => {} }, (async (
    url: string,
    { method, body }: RequestInit,
  ) => {
    const call = `${method} ${url.replace('https://api.test', '').split('?')[0]}`;
    calls.push(call);
    const reply = answers[call] ?? 404;
    const refused = typeof reply === 'number';
    const sent = typeof body === 'string' ? JSON.parse(body) : undefined;
    const answer = typeof reply === 'function' ? await Promise.race([reply(sent), lastAnswer]) : reply;
    return {
      ok: !refused,
      status: refused ? reply : 200,
      headers: new Headers(),
      text: async () => JSON.stringify(refused ? { error: 'REFUSED' } : answer),
    };
  }) as unknown as typeof fetch);
  const session: Session = {
    user: { id: userId },
    access_token: 'a',
    refresh_token: 'r',
    expires_at: Date.now() / 1000 + 3600,
  };
  api.session = session;
  return { api, calls, answers };
}
