import * as v from 'valibot';
import type { Role } from './buildConfig';
import { localStore } from './localStore';

const text = v.pipe(v.string(), v.nonEmpty());

const sessionSchema = v.looseObject({
  // Nobody is signed out because their saved e-mail address is missing.
  user: v.looseObject({ id: text, email: v.fallback(v.optional(v.string()), undefined) }),
  access_token: text,
  refresh_token: text,
  /** Unix time in seconds. */
  expires_at: v.pipe(v.number(), v.finite()),
});

export type Session = v.InferOutput<typeof sessionSchema>;

export type SessionStore = {
  get: () => Promise<Session | null>;
  set: (session: Session | null) => Promise<void>;
};

export function sessionStore(role: Role, store = localStore): SessionStore {
  const key = `vuro.${role}.session.v1`;
  // The driver's position is reported with the screen locked, so the session must be readable then.
  const set = (session: Session | null) =>
    store.write(key, session && JSON.stringify(session), 'afterFirstUnlock');
  return {
    set,
    async get() {
      const saved = await store.read(key);
      if (!saved) return null;
      const session = v.safeParse(v.pipe(v.string(), v.parseJson(), sessionSchema), saved);
      if (session.success) return session.output;
      await set(null);
      return null;
    },
  };
}
