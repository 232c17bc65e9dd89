import { countUse, limit } from './core/limits.ts';
import { passwordFits } from './core/passwords.ts';
import { Refusal } from './core/refusal.ts';
import type { User } from './world.ts';

/** Whoever holds the phone shows that the account is theirs. Never a 401: the app would renew its session and sign out. */
export async function provePassword(
  user: User,
  password: unknown,
  code = 'CURRENT_PASSWORD_INCORRECT',
  tooMany?: string,
) {
  limit(`own password ${user.id}`, 5, 300, tooMany);
  if (await passwordFits(password, user.password)) return;
  countUse(`own password ${user.id}`);
  throw new Refusal(400, code);
}
