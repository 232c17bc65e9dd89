import { now } from './clock.ts';
import { Refusal } from './refusal.ts';
import { table } from './store.ts';

const uses = table<number[]>('limits');

export function countUse(key: string) {
  uses.of(key, () => []).push(now());
}

/** Refuses while `key` was counted `times` times within the last `seconds`. */
export function limit(key: string, times: number, seconds: number, code = 'AUTH_RATE_LIMITED') {
  const wait = secondsLeft(key, times, seconds);
  if (wait > 0) throw new Refusal(429, code, { retry_after_seconds: wait });
}

/** Until `limit` lets the next one pass. */
export function secondsLeft(key: string, times: number, seconds: number): number {
  const recent = (uses.get(key) ?? []).filter((at) => at > now() - seconds * 1000);
  if (recent.length) uses.set(key, recent);
  else uses.delete(key);
  const first = recent.at(-times);
  return first === undefined ? 0 : Math.ceil((first + seconds * 1000 - now()) / 1000);
}
