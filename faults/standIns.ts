import type { PasswordHash } from '../service/core/passwords.ts';
import type { Question } from '../src/ui/layers/useAsk.tsx';

// What stands in for modules that would take too long, or wait for a person.

/** Everybody who is asked "Are you sure?" is. */
export const useAsk =
  () =>
  async <T extends string>({ answers }: Question<T>) =>
    answers.find(({ id }) => id !== 'keep' && id !== 'cancel')?.id ?? null;

/** Passwords are kept as they are: a real hash takes a tenth of a second, on purpose. */
export const hashPassword = async (password: string): Promise<PasswordHash> => ({
  salt: Buffer.from(''),
  hash: Buffer.from(password),
});
export const passwordFits = async (password: string, kept?: PasswordHash | null) =>
  Boolean(kept && Buffer.from(password).equals(kept.hash));

const blank = Buffer.from('iVBORw0KGgo=', 'base64');
export const portrait = () => blank;
