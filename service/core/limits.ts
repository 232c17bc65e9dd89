import { Refusal } from './refusal.ts';
import { table } from './store.ts';

const uses = table<number[]>('limits');

export function countUse(key: string) {
  uses.of(key, () => []).push(Date.now());
}

/** Refuses while `key` was counted `times` times within the last `seconds`. */
export function limit(key: string, times: number, seconds: number) {
  const recent = (uses.get(key) ?? []).filter((at) => at > Date.now() - seconds * 1000);
  if (recent.length) uses.set(key, recent);
  else uses.delete(key);
  const first = recent.at(-times);
  if (first === undefined) return;
  const wait = Math.ceil((first + seconds * 1000 - Date.now()) / 1000);
  throw new Refusal(429, 'AUTH_RATE_LIMITED', { retry_after_seconds: wait });
}
