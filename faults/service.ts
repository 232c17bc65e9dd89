import { globSync } from 'node:fs';
import { join } from 'node:path';
import { setClock } from '../service/core/clock.ts';
import { answering, type Method, type Route } from '../service/core/router.ts';
import { openSession } from '../service/sessions.ts';
import { type User, userByEmail } from '../service/world.ts';
import { routes as access } from './access.ts';
import { routes as profiles } from './profiles.ts';
import { routes as refills } from './refills.ts';
import { pause } from './time.ts';
import { routes as topUps } from './topUps.ts';

setClock(() => Date.now());

const cwd = join(import.meta.dirname, '../service/features');
const features = await Promise.all(
  globSync('**/*.ts', { cwd }).map(async (file): Promise<{ routes: Route[] }> => import(join(cwd, file))),
);
const routes = [...features.flatMap(({ routes }) => routes), ...topUps, ...refills, ...profiles, ...access];
const answer = answering(routes);

/** What the service would tell this person right now. */
// biome-ignore lint/suspicious/noExplicitAny: Whoever asks knows the record.
export function recordOf(user: User, path: string): any {
  const route = routes.find((each) => each.method === 'GET' && each.path === path);
  const authorization = `Bearer ${openSession(user).session.access_token}`;
  return route?.handle({
    ...{ params: {}, query: new URLSearchParams(), origin: '', bytes: Buffer.from(''), json: {} },
    headers: { authorization },
  });
}

export const serviceAddress = 'https://service.test';

export const lineFaults = [
  'lost there',
  'lost back',
  'late there',
  'late back',
  'slow',
  'twice',
  'garbled',
  'unavailable',
  'failed after all',
] as const;
export type LineFault = (typeof lineFaults)[number];

/** Hears of each call that the service has answered. */
export const answered = { listener() {} };

/** Longer than the app waits. */
const late = 30_000;

/** What `fetch` does on a phone, with the service's own rules at the other end and the given fault between them. */
export async function call(address: string, options: RequestInit, fault?: LineFault | 'fine') {
  const givenUp = new Promise<never>((_, fail) => {
    options.signal?.addEventListener('abort', () => fail(new Error('The phone gave up.')));
  });
  // An answer that comes in time leaves nobody to hear of the time limit, and Node would end the run over that.
  givenUp.catch(() => {});
  return Promise.race([givenUp, deliver(address, options, fault)]);
}

async function deliver(address: string, options: RequestInit, fault?: LineFault | 'fine') {
  const run = () => ask(address, options).finally(answered.listener);
  if (fault === 'lost there') throw new Error('No connection.');
  if (fault === 'unavailable') return reply(503, '{"error":"TRY_LATER"}');
  if (fault === 'late there') await pause(late);
  if (fault === 'slow') await pause(8000);
  if (fault === 'twice') await run();
  const said = await run();
  if (fault === 'late back') await pause(late);
  if (fault === 'slow') await pause(8000);
  if (fault === 'lost back') throw new Error('The connection broke.');
  if (fault === 'garbled') return { ...said, text: async () => '<h1>Welcome to the hotel</h1>' };
  if (fault === 'failed after all') return reply(502, '{}');
  return said;
}

async function ask(address: string, { method = 'GET', headers, body }: RequestInit) {
  const url = new URL(address);
  const bytes = Buffer.from((body ?? '') as string | Uint8Array);
  // Checking a password takes a tenth of a second, on purpose.
  if (url.pathname === '/v1/auth/login')
    return reply(200, JSON.stringify({ ok: true, ...openSession(byEmail(bytes)) }));
  const lower = Object.entries({ ...headers }).map(([name, value]) => [name.toLowerCase(), value]);
  const { status, body: text } = await answer({
    method: method as Method,
    url,
    headers: Object.fromEntries(lower),
    bytes,
  });
  return reply(status, String(text));
}

const reply = (status: number, text: string) => ({
  ok: status < 400,
  status,
  headers: new Headers({ Date: new Date().toUTCString() }),
  text: async () => text,
});

const byEmail = (bytes: Buffer) => userByEmail(JSON.parse(bytes.toString()).email) as User;
