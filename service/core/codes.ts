import { randomInt } from 'node:crypto';
import { now } from './clock.ts';
import { countUse, limit } from './limits.ts';
import { sendMail } from './mailbox.ts';
import { Refusal } from './refusal.ts';
import { table } from './store.ts';

export const resendSeconds = 60;
const attempts = 5;

const codes = table<{ code: string; until: number; wrong: number }>('codes');

/**
 * E-mails a new code, which replaces the last one under this key. Where none is wanted, as for an address without an
 * account, nothing is sent and no code fits, but waiting and guessing go as usual: they give no account away.
 */
export function mailCode(key: string, to: string, subject: string, seconds: number, isWanted = true) {
  limit(`codes ${to}`, 20, 3600);
  countUse(`codes ${to}`);
  countUse(`code ${key}`);
  const code = isWanted ? String(randomInt(1_000_000)).padStart(6, '0') : '';
  codes.set(key, { code, until: now() + seconds * 1000, wrong: 0 });
  if (isWanted) sendMail({ to, subject, text: `${subject}: ${code}`, code });
}

/** People wait before they can ask for another code. */
export function awaitResend(key: string) {
  limit(`code ${key}`, 1, resendSeconds);
}

/** Passes once with the right code; too many guesses end the code and the guessing for a while. */
export function useCode(key: string, typed: unknown) {
  limit(`guesses ${key}`, attempts, resendSeconds);
  if (typeof typed !== 'string' || !/^\d{6}$/.test(typed)) throw new Refusal(400, 'SIX_DIGIT_CODE_REQUIRED');
  const held = codes.get(key);
  if (!held) throw new Refusal(400, 'EMAIL_CODE_INVALID_OR_EXPIRED');
  if (held.until < now()) throw new Refusal(400, 'EMAIL_CODE_EXPIRED');
  if (held.code === typed) {
    codes.delete(key);
    return;
  }
  held.wrong += 1;
  countUse(`guesses ${key}`);
  if (held.wrong < attempts) throw new Refusal(400, 'EMAIL_CODE_INCORRECT');
  held.until = 0;
  throw new Refusal(429, 'AUTH_RATE_LIMITED', { retry_after_seconds: resendSeconds });
}
