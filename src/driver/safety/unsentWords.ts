import * as v from 'valibot';
import type { ApiClient } from '../../core/apiClient';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { createQueue } from '../../core/queue';
import type { UnsentStore } from '../support/driverCases';

const savedSchema = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({
    begunAt: v.number(),
    messages: v.array(
      v.object({ to: v.string(), text: v.string(), request_id: v.string(), before: v.array(v.string()) }),
    ),
  }),
);
const inTurn = createQueue();

/**
 * What a driver wrote to the safety team stays on the phone until it has arrived, for them alone: with nobody signed in,
 * nothing is read or written.
 */
export function unsentWords(api: Pick<ApiClient, 'session'>): UnsentStore {
  const place = () => api.session && `vuro.driver.unsent.${api.session.user.id}`;
  return {
    async read() {
      const key = place();
      const saved = v.safeParse(savedSchema, key && (await readLocalValue(key).catch(() => null)));
      // The service may have signed them out meanwhile.
      return saved.success && key === place() ? saved.output : null;
    },
    save(messages) {
      const key = place();
      const record = messages.length > 0 ? JSON.stringify({ begunAt: Date.now(), messages }) : null;
      if (key) void inTurn(() => writeLocalValue(key, record, 'afterFirstUnlock')).catch(() => undefined);
    },
  };
}
