import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { now } from './core/clock.ts';
import { Refusal } from './core/refusal.ts';
import { type Call, type Handler, type Method, type Route, route } from './core/router.ts';
import { table } from './core/store.ts';
import { type Role, type User, users } from './world.ts';

const accessSeconds = 3600;
const refreshSeconds = 60 * 24 * 3600;
const graceSeconds = 60;

/** `app` is the app that signed in: a driver's password alone opens no driver's session. */
type Session = { id: string; user: string; app: Role };

/** `replaces` is the refresh token for which this one was given out, until somebody has used this one. */
type Token = { kind: 'access' | 'refresh'; session: Session; until: number; replaces?: string };

// By digest: whoever reads the state file can't sign in with it.
const tokens = table<Token>('tokens');
for (const [digest, token] of tokens) if (token.until < now()) tokens.delete(digest);

export function openSession(user: User, app: Role = user.role) {
  return handOut({ id: randomUUID(), user: user.id, app });
}

function handOut(session: Session, replaces?: string) {
  const user = users.get(session.user);
  if (!user) throw new Refusal(401, 'SIGN_IN_REQUIRED');
  const make = (kind: Token['kind'], seconds: number) => {
    const token = randomBytes(32).toString('base64url');
    tokens.set(digest(token), { kind, session, until: now() + seconds * 1000, replaces });
    return token;
  };
  return {
    user: { id: user.id, email: user.email },
    session: {
      access_token: make('access', accessSeconds),
      refresh_token: make('refresh', refreshSeconds),
      token_type: 'bearer',
      expires_in: accessSeconds,
      expires_at: Math.floor(now() / 1000) + accessSeconds,
    },
  };
}

/**
 * New tokens for a refresh token. The old one lasts until the new ones were seen in use, and a minute longer:
 * a phone that lost the answer, or was switched off before it saved it, stays signed in.
 */
export function renewSession(refreshToken: unknown) {
  const { session } = take('refresh', refreshToken, 'INVALID_REFRESH_TOKEN');
  return handOut(session, digest(String(refreshToken)));
}

/** Fresh tokens beside those that the phone holds. */
export function renewIn(session: Session) {
  return handOut(session);
}

function take(kind: Token['kind'], given: unknown, code: string): Token {
  const token = typeof given === 'string' ? tokens.get(digest(given)) : undefined;
  if (token?.kind !== kind || token.until < now()) throw new Refusal(401, code);
  if (token.replaces) {
    const old = tokens.get(token.replaces);
    if (old) endSoon(old, graceSeconds);
    token.replaces = undefined;
  }
  return token;
}

/** Signs the user out everywhere but in the given session. Calls that are under way have a moment; nothing is renewed. */
export function endSessions(user: User, except?: Session) {
  for (const token of tokens.values())
    if (token.session.user === user.id && token.session.id !== except?.id)
      endSoon(token, token.kind === 'access' ? 10 : -1);
}

/** Whether the phone that was signed in so still is. */
export const isSignedIn = (session: string) =>
  tokens.values().some((token) => token.session.id === session && token.until > now());

/** Makes the next call of every phone of this user renew its tokens. */
export function expireAccess(user: User) {
  for (const token of tokens.values())
    if (token.session.user === user.id && token.kind === 'access') token.until = 0;
}

function endSoon(token: Token, seconds: number) {
  token.until = Math.min(token.until, now() + seconds * 1000);
}

function digest(token: string): string {
  return createHash('sha256').update(token).digest('base64url');
}

/** When each user's apps last asked for anything. */
export const lastSeen = new Map<string, number>();

export type SignedInCall<Path = string> = Call<Path> & { user: User; session: Session };

/** `anyApp` also lets in who signed in to the other role's app, with less than their own asks for. */
function guarded({ role, anyApp = false }: { role?: Role; anyApp?: boolean } = {}) {
  return <const Path extends string>(
    method: Method,
    path: Path,
    handle: (call: SignedInCall<Path>) => ReturnType<Handler<Path>>,
  ): Route =>
    route(method, path, (call) => {
      const [scheme, given] = call.headers.authorization?.split(' ') ?? [];
      if (scheme !== 'Bearer') throw new Refusal(401, 'SIGN_IN_REQUIRED');
      const { session } = take('access', given, 'INVALID_OR_EXPIRED_TOKEN');
      const user = users.get(session.user);
      if (!user) throw new Refusal(401, 'INVALID_OR_EXPIRED_TOKEN');
      const isOwnApp = anyApp || session.app === user.role;
      if (!isOwnApp || (role && user.role !== role))
        throw new Refusal(403, `${role ?? session.app}_ACCOUNT_REQUIRED`);
      lastSeen.set(user.id, now());
      return handle({ ...call, user, session });
    });
}

/** Calls for both roles, and for one only. */
export const forUsers = guarded();
export const forRiders = guarded({ role: 'RIDER' });
export const forDrivers = guarded({ role: 'DRIVER' });
/** An app asks here whether it is the right one for the account. */
export const forAnyApp = guarded({ anyApp: true });
