import * as v from 'valibot';
import { localStore } from '../../core/localStore';
import { randomUUID } from '../../platform/crypto';

const schema = v.pipe(v.string(), v.parseJson(), v.object({ due: v.string(), key: v.string() }));

/**
 * A key for the charge of what is due for a ride, saved before the charge is sent. If the rider pays again after a lost
 * answer or a restart, even with another card, the key is the same, and the backend charges them once.
 */
export function createChargeKey(owner: string, jobId: string, store = localStore) {
  const place = `vuro.rider.charge.${owner}.${jobId}`;
  return {
    async of(due: string): Promise<string> {
      const saved = v.safeParse(schema, await store.read(place));
      if (saved.success && saved.output.due === due) return saved.output.key;
      const key = randomUUID();
      await store.write(place, JSON.stringify({ due, key }));
      return key;
    },
    /** Once it is certain whether the rider was charged. */
    forget: () => store.write(place, null).catch(() => undefined),
  };
}
