import * as v from 'valibot';
import { uuid } from '../../core/answers';
import type { Answer } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';

const normal = (email: string) => email.trim().toLowerCase();

const schema = v.pipe(
  v.looseObject({
    ok: v.literal(true),
    contract: v.literal('VURO_DEVICE_EMAIL_RECOVERY_1'),
    otp_digits: v.literal(6),
    email: v.string(),
    status: v.picklist(['NONE', 'CODE_SENT', 'VERIFIED', 'EXPIRED', 'BOUND']),
    resend_after_seconds: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(3600)),
    request_id: v.nullable(uuid),
    expires_at: v.nullable(
      v.pipe(
        v.string(),
        v.check((time) => !Number.isNaN(Date.parse(time))),
      ),
    ),
    email_verified: v.boolean(),
    replacement_registered: v.literal(false),
  }),
  v.check(
    ({ status, request_id, expires_at }) =>
      status === 'NONE' || status === 'BOUND' || (request_id !== null && expires_at !== null),
  ),
  v.check(({ status, email_verified }) => email_verified === (status === 'VERIFIED' || status === 'BOUND')),
);

/** How far this phone has come in proving that its owner reads the account's e-mails. */
export type DeviceEmailRecovery = v.InferOutput<typeof schema>;

export function deviceEmailState(answer: Answer, accountEmail: string): DeviceEmailRecovery {
  const state = v.safeParse(schema, answer);
  if (!state.success || normal(state.output.email) !== normal(accountEmail)) {
    throw new ApiError('DEVICE_EMAIL_UNAVAILABLE', 503);
  }
  return state.output;
}

const texts: Readonly<Record<string, string>> = {
  DEVICE_EMAIL_UNAVAILABLE: 'Email verification could not be loaded. Check your connection and try again.',
  DEVICE_EMAIL_DELIVERY_UNAVAILABLE: 'We could not request your email code. Please try again.',
  DEVICE_EMAIL_BUSY: 'Your previous request is still being checked. Please wait a moment and retry.',
  DEVICE_EMAIL_REQUEST_CHANGED: 'This recovery request changed. Request a new email code for this phone.',
  DEVICE_EMAIL_CODE_EXPIRED: 'Your code has expired. Resend the code to continue.',
  EMAIL_CODE_INVALID_OR_EXPIRED:
    'That code could not be verified. Check the code or resend it if it has expired.',
  SIX_DIGIT_CODE_REQUIRED: 'Enter the six-digit code from your email.',
  DEVICE_EMAIL_IDENTITY_MISMATCH: 'The code did not confirm this account. Request a new code and try again.',
  PROFILE_EMAIL_REQUIRED: 'Sign in with your verified account email to recover this device.',
  PROFILE_DEVICE_NOT_REGISTERED: 'No previous phone is linked. Continue with your profile setup.',
  AUTH_RATE_LIMITED: 'Too many requests. Wait for the countdown before trying again.',
  CONNECTION_INTERRUPTED: 'Connection interrupted. Retry to check whether verification was saved.',
};

export function deviceEmailError(error: unknown): string {
  const known = error instanceof ApiError && Object.hasOwn(texts, error.code) && texts[error.code];
  return known || 'Email verification could not be confirmed. Please try again.';
}
