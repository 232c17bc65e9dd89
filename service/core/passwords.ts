import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { Refusal } from './refusal.ts';

// Off the main thread, so that tests that sign in side by side don't wait for each other.
const derive = promisify<string, Buffer, number, Buffer>(scrypt);

export type PasswordHash = { salt: Buffer; hash: Buffer };

export async function hashPassword(password: unknown): Promise<PasswordHash> {
  if (typeof password !== 'string' || password.length < 6 || password.length > 256)
    throw new Refusal(400, 'PASSWORD_REQUIREMENTS_NOT_MET');
  const salt = randomBytes(16);
  return { salt, hash: await derive(password, salt, 32) };
}

const nobody = { salt: randomBytes(16), hash: randomBytes(32) };

/** Takes as long without a hash, so that nobody learns from it which accounts exist. */
export async function passwordFits(
  password: unknown,
  kept: PasswordHash | null | undefined,
): Promise<boolean> {
  const { salt, hash } = kept ?? nobody;
  return timingSafeEqual(await derive(String(password), Buffer.from(salt), 32), hash);
}
