import { randomUUID } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { awaitResend, mailCode, resendSeconds, useCode as spendCode } from '../core/codes.ts';
import { secondsLeft } from '../core/limits.ts';
import { Refusal } from '../core/refusal.ts';
import { type Device, devicesOf, isSame, readDevice } from '../riderDevices.ts';
import { forRiders } from '../sessions.ts';
import type { User } from '../world.ts';

const codeSeconds = 600;
const path = '/v1/rider/onboarding/device/recovery/email';
const key = (user: User) => `device ${user.id}`;

export const routes = [
  forRiders('POST', `${path}/status`, ({ user, json }) => record(user, readDevice(json))),

  forRiders('POST', `${path}/request`, ({ user, json }) => {
    const device = readDevice(json);
    const devices = devicesOf(user);
    if (!devices.bound) throw new Refusal(409, 'PROFILE_DEVICE_NOT_REGISTERED');
    if (isSame(devices.bound, device)) return record(user, device);
    awaitResend(key(user));
    mailCode(key(user), user.email, 'Your VURO device recovery code', codeSeconds);
    const until = now() + codeSeconds * 1000;
    devices.recovery = { ...device, request: randomUUID(), until, verified: false };
    return record(user, device);
  }),

  forRiders('POST', `${path}/verify`, ({ user, json }) => {
    const device = readDevice(json);
    const { recovery } = devicesOf(user);
    if (!recovery || !isSame(recovery, device) || recovery.request !== json.request_id)
      throw new Refusal(409, 'DEVICE_EMAIL_REQUEST_CHANGED');
    if (!recovery.verified) checkCode(user, json.code);
    recovery.verified = true;
    return record(user, device);
  }),
];

/** A wrong code and an old one have other names here than at the sign-in. */
function checkCode(user: User, code: unknown) {
  try {
    spendCode(key(user), code);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    if (error.code === 'EMAIL_CODE_EXPIRED') throw new Refusal(400, 'DEVICE_EMAIL_CODE_EXPIRED');
    if (error.code === 'EMAIL_CODE_INCORRECT') throw new Refusal(400, 'EMAIL_CODE_INVALID_OR_EXPIRED');
    throw error;
  }
}

function record(user: User, device: Device) {
  const { bound, recovery } = devicesOf(user);
  const asked = isSame(recovery, device) ? recovery : null;
  const isBound = user.anyDevice || isSame(bound, device);
  const status = isBound
    ? 'BOUND'
    : !asked
      ? 'NONE'
      : asked.verified
        ? 'VERIFIED'
        : asked.until < now()
          ? 'EXPIRED'
          : 'CODE_SENT';
  return {
    contract: 'VURO_DEVICE_EMAIL_RECOVERY_1',
    otp_digits: 6,
    email: user.email,
    status,
    resend_after_seconds: secondsLeft(`code ${key(user)}`, 1, resendSeconds),
    request_id: asked?.request ?? null,
    expires_at: asked ? timestamp(asked.until) : null,
    email_verified: status === 'VERIFIED' || status === 'BOUND',
    replacement_registered: false,
  };
}
