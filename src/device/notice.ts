import * as v from 'valibot';
import { uuid } from '../core/answers';
import type { Role } from '../core/buildConfig';
import { serviceNow } from '../core/serviceTime';

const schema = v.looseObject({
  event_id: uuid,
  user_id: v.pipe(v.string(), v.nonEmpty()),
  app_role: v.string(),
  expires_at: v.string(),
  offer_id: v.optional(v.unknown()),
});

export type Notice = v.InferOutput<typeof schema>;

/** What a notification carries, if it is meant for this user of this app and still holds. */
export function readNotice(data: unknown, role: Role, userId: string | undefined, now = serviceNow()) {
  const notice = v.safeParse(schema, data);
  if (!notice.success) return null;
  const { user_id, app_role, expires_at } = notice.output;
  return user_id === userId && app_role === role && Date.parse(expires_at) > now ? notice.output : null;
}

/** Names a driver's offer, however often and by whichever way the phone hears of it. */
export const offerKey = ({ user_id, offer_id }: Notice): string | null =>
  typeof offer_id === 'string' ? `${user_id}:${offer_id}` : null;

/** Remembers the latest entries only, so that a phone which runs for weeks doesn't gather them all. */
export function recentSet(limit: number) {
  const entries = new Set<string>();
  return {
    has: (entry: string) => entries.has(entry),
    /** Says whether the entry is new. */
    add(entry: string): boolean {
      if (entries.has(entry)) return false;
      entries.add(entry);
      const [oldest = ''] = entries;
      if (entries.size > limit) entries.delete(oldest);
      return true;
    },
    delete: (entry: string) => entries.delete(entry),
    clear: () => entries.clear(),
  };
}
