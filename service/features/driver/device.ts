/*
 * Links one phone to each driver and answers whether the calling phone is that one. A check can
 * enrol the phone on request, and it echoes what the phone says of itself without storing it. The
 * full recovery reference is given only by the second route, which asks for the password first.
 */
import { randomBytes } from 'node:crypto';
import { boolean, maxLength, nullable, object, pipe, regex, string } from 'valibot';
import { timestamp } from '../../core/clock.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { table } from '../../core/store.ts';
import { provePassword } from '../../ownPassword.ts';
import { digest } from '../../riderDevices.ts';
import { forDrivers } from '../../sessions.ts';
import type { User } from '../../world.ts';

const contract = 'VURO_DRIVER_PHASE8_V1';
const token = pipe(string(), regex(/^[\da-f]{64}$/));
const text = pipe(string(), maxLength(100));
const Check = object({
  device_token: token,
  device_type: text,
  device_model: nullable(text),
  operating_system: text,
  enrol_if_missing: boolean(),
});

/** The phone that a driver has linked, by the digest of its secret; linking another one takes its place. */
const phones = table<{ digest: string; reference: string; checked: string }>('driver phones');
/**
 * Null covers both a driver without a phone and a secret that doesn't match the stored digest.
 */
const linked = (user: User, secret: string) => {
  const phone = phones.get(user.id);
  return phone?.digest === digest(secret) ? phone : null;
};

export const routes = [
  forDrivers('POST', '/v1/driver/phase8/device/check', ({ user, json }) => {
    const { device_token, enrol_if_missing, ...about } = read(Check, json);
    // A phone that is already linked skips this even when enrolment is asked for, so its reference
    // survives repeated checks.
    if (enrol_if_missing && !linked(user, device_token))
      phones.set(user.id, {
        digest: digest(device_token),
        reference: `VURO-${randomBytes(8).toString('hex').toUpperCase()}`,
        checked: timestamp(),
      });
    // Looked up again, since the lines above may just have stored this phone.
    const phone = linked(user, device_token);
    if (phone) phone.checked = timestamp();
    // Eight random bytes make sixteen hex digits; twelve are masked here and four shown.
    return {
      contract,
      linked: phone !== null,
      ...about,
      last_checked_at: phone?.checked ?? null,
      recovery_reference_masked: phone ? `VURO-••••••••••••${phone.reference.slice(-4)}` : null,
    };
  }),

  forDrivers('POST', '/v1/driver/phase8/device/recovery-reference', async ({ user, json }) => {
    await provePassword(user, json.password, 'ACCOUNT_VERIFICATION_FAILED');
    const phone = linked(user, read(token, json.device_token));
    if (!phone) throw new Refusal(409, 'PROFILE_DEVICE_PROOF_INVALID');
    return { contract, recovery_reference: phone.reference };
  }),
];
