import { object, pipe, string, uuid } from 'valibot';
import { timestamp } from './clock.ts';
import { read } from './read.ts';
import { Refusal } from './refusal.ts';
import { table } from './store.ts';

/** What each command was, and what became of it. */
const done = table<{ asked: string; result: object }>('commands');

const Named = object({ request_id: pipe(string(), uuid()) });
type User = { id: string };
const keyOf = (user: User, contract: string, requestId: string) => `${user.id} ${contract} ${requestId}`;

/**
 * Carries out what a phone asks for under an id of its own, once: whoever sends it again, or asks for it, is told what
 * became of it then. A no is an outcome, too, and as final as a yes.
 */
export function carryOut<Outcome extends object>(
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

export function outcomeOf(user: User, contract: string, requestId: string) {
  const known = done.get(keyOf(user, contract, requestId));
  return {
    contract,
    user_id: user.id,
    request_id: requestId,
    found: known !== undefined,
    result: known?.result ?? null,
  };
}
