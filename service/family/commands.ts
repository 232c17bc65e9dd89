import { object, pipe, string, uuid } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';

/** What each command was, and what became of it. */
const done = table<{ asked: string; result: object }>('family commands');

const Named = object({ request_id: pipe(string(), uuid()) });
const keyOf = (user: User, contract: string, requestId: string) => `${user.id} ${contract} ${requestId}`;

/**
 * Carries out what somebody changes in their Family, once: whoever sends it again, or asks for it, is told what became
 * of it then. A no is an outcome, too, and as final as a yes.
 */
export function familyCommand<Outcome extends object>(
  user: User,
  contract: string,
  json: Record<string, unknown>,
  act: () => Outcome,
) {
  const { request_id } = read(Named, json);
  const key = keyOf(user, contract, request_id);
  const asked = JSON.stringify(json);
  const known = done.get(key);
  if (known && known.asked !== asked) throw new Refusal(409, 'REQUEST_ID_CONFLICT');
  const result = known?.result ?? {
    ok: true,
    contract,
    user_id: user.id,
    request_id,
    server_time: timestamp(),
    ...act(),
  };
  done.set(key, { asked, result });
  return result;
}

export function familyCommandOf(user: User, contract: string, requestId: string) {
  const known = done.get(keyOf(user, contract, requestId));
  return {
    contract,
    user_id: user.id,
    request_id: requestId,
    found: known !== undefined,
    result: known?.result ?? null,
  };
}
