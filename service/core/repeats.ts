import { pipe, string, uuid } from 'valibot';
import { read } from './read.ts';
import { Refusal } from './refusal.ts';
import { table } from './store.ts';

/** What was asked under each id, and by whom. */
const done = table<string>('repeats');

/**
 * Runs what a phone confirms under an id of its own, once: the answer may get lost, and the phone asks again.
 * Another request under the same id is refused, and what was refused leaves its id free.
 */
export function once(user: { id: string }, path: string, json: Record<string, unknown>, act: () => void) {
  const key = `${user.id} ${read(pipe(string(), uuid()), json.request_id)}`;
  const asked = `${path} ${JSON.stringify(json)}`;
  const known = done.get(key);
  if (known === asked) return;
  if (known !== undefined) throw new Refusal(409, 'REQUEST_ID_CONFLICT');
  act();
  done.set(key, asked);
}
