import { nullish, object, pipe, regex, string } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { hashPassword, type PasswordHash, passwordFits } from '../core/passwords.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';

export const policy = { configured: true, min_digits: 4, max_digits: 6 };

type Kind = 'normal' | 'duress';
type Pins = { [kind in Kind]?: PasswordHash & { updated_at: string } };
const pins = table<Pins>('safety PINs');

export const pinsOf = (user: User): Pins => pins.get(user.id) ?? {};

/** Longer than a PIN, since what keeps the hashes refuses passwords as short as that. */
const worded = (pin: string) => `Safety PIN ${pin}`;

const pin = nullish(pipe(string(), regex(/^\d{4,6}$/)), null);
const Change = object({
  normal_pin: pin,
  normal_pin_confirmation: pin,
  duress_pin: pin,
  duress_pin_confirmation: pin,
});

export async function changePins(user: User, json: unknown) {
  const wanted = read(Change, json, refused);
  const { normal_pin: normal, duress_pin: duress } = wanted;
  if (
    normal !== wanted.normal_pin_confirmation ||
    duress !== wanted.duress_pin_confirmation ||
    normal === duress
  )
    throw new Refusal(400, refused);
  const before = pinsOf(user);
  // If only one PIN changes, it may not become the same as the other.
  if (
    (normal && !duress && (await fits(normal, before.duress))) ||
    (duress && !normal && (await fits(duress, before.normal)))
  )
    throw new Refusal(400, refused);
  const saved = async (typed: string | null, old: Pins[Kind]) =>
    typed ? { ...(await hashPassword(worded(typed))), updated_at: timestamp() } : old;
  pins.set(user.id, {
    normal: await saved(normal, before.normal),
    duress: await saved(duress, before.duress),
  });
}

/** Which PIN was typed. Both are tried every time, so that the answer takes as long for each. */
export async function pinTyped(user: User, typed: string): Promise<Kind | null> {
  const { normal, duress } = pinsOf(user);
  const [isNormal, isDuress] = await Promise.all([fits(typed, normal), fits(typed, duress)]);
  return isDuress ? 'duress' : isNormal ? 'normal' : null;
}

const fits = (typed: string, hash?: PasswordHash) => passwordFits(worded(typed), hash);

const refused = 'INVALID_SAFETY_PIN';
