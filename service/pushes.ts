import { randomUUID } from 'node:crypto';
import { now, timestamp } from './core/clock.ts';
import { table } from './core/store.ts';
import { isSignedIn } from './sessions.ts';
import type { User } from './world.ts';

// Nothing leaves this machine: a browser app that registered its phone asks here for its pushes while it is open.

/** A phone keeps its id when another user signs in on it. */
export const installations = table<{
  user: string;
  session: string;
  app: string;
  secret: string;
  token: string;
}>('installations');

type Push = { id: string; title: string; body: string; data: Record<string, string> };
const unseen = table<Push[]>('pushes');
const waiting = new Map<string, () => void>();

/** To every phone on which the user asked for alerts. The apps show it for as long as it holds. */
export function push(
  user: User,
  title: string,
  body: string,
  data: Record<string, string> = {},
  seconds = 300,
) {
  const event = {
    event_id: randomUUID(),
    user_id: user.id,
    expires_at: timestamp(now() + seconds * 1000),
    ...data,
  };
  for (const phone of installations.values()) {
    if (phone.user !== user.id || !isSignedIn(phone.session)) continue;
    const pushes = unseen.of(phone.token, () => []);
    pushes.push({ id: event.event_id, title, body, data: { ...event, app_role: phone.app } });
    pushes.splice(0, pushes.length - 20);
    waiting.get(phone.token)?.();
  }
}

/** Reaches a driver also while the app lies closed. */
export function pushOffer(driver: User, { id, expires_at }: { id: string; expires_at: string }, job = {}) {
  const data = { event_id: id, offer_id: id, expires_at, ...job };
  push(driver, 'Incoming VURO ride', 'Open Driver to accept or decline the current request.', data);
}

/** What has come for this phone; answers after a while with nothing. */
export async function nextPushes(token: string): Promise<Push[]> {
  if (!unseen.get(token)?.length) {
    const { promise, resolve } = Promise.withResolvers<void>();
    // A page that was loaded anew takes over from the one before.
    waiting.get(token)?.();
    waiting.set(token, resolve);
    setTimeout(resolve, 25_000).unref();
    await promise;
    if (waiting.get(token) === resolve) waiting.delete(token);
  }
  const pushes = unseen.get(token) ?? [];
  unseen.delete(token);
  return pushes;
}
