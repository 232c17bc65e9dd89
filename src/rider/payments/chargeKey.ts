import * as v from 'valibot';
import { localStore } from '../../core/localStore';
import { randomUUID } from '../../platform/crypto';

const schema = v.pipe(v.string(), v.parseJson(), v.object({ due: v.string(), key: v.string() }));

/**
 * Names the charge of what is due for a ride, and is saved before that is sent: asked for again, after a lost answer or a
 * restart of the app, with this card or another, it is still the same charge.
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
    /** Once it is certain what became of it. */
    forget: () => store.write(place, null).catch(() => undefined),
  };
}
