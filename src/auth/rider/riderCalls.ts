import * as v from 'valibot';
import type { Answer, ApiClient } from '../../core/apiClient';
import { ApiError, unclearAnswer } from '../../core/apiError';
import {
  AUTH_EMAIL_OTP_SECONDS,
  AUTH_PASSWORD_MIN_LENGTH,
  normalizeEmail,
  normalizeMobile,
  type RiderAuthForm,
  resendDelay,
} from '../rules';

// A server with other rules than this app's would refuse what the app lets through.
const capabilitiesSchema = v.looseObject({
  ok: v.literal(true),
  otp_digits: v.literal(6),
  password_min_length: v.literal(AUTH_PASSWORD_MIN_LENGTH),
  email_otp_expiration_seconds: v.literal(AUTH_EMAIL_OTP_SECONDS),
});
export type ClientAuthCapabilities = v.InferOutput<typeof capabilitiesSchema>;

/** What the server offers beside the log-in, which is always open. */
export type AuthAvailability = {
  registration: boolean;
  recovery: boolean;
  /** Seconds to wait for a new code. */
  cooldown: number;
};

export async function readAvailability(api: ApiClient): Promise<AuthAvailability> {
  const answer = await api.authRequest('/health/client-auth', 'GET');
  if (!v.is(capabilitiesSchema, answer)) throw new ApiError('INVALID_SERVER_RESPONSE');
  return availabilityOf(answer);
}

const availabilityOf = (answer: ClientAuthCapabilities): AuthAvailability => ({
  registration: answer.enabled === true && answer.registration_email_code === true,
  recovery: answer.enabled === true && answer.password_recovery_code === true,
  cooldown: resendDelay(answer.resend_after_seconds),
});

/** The calls that e-mail a code give the seconds to wait for another one. */
export async function register(api: ApiClient, form: RiderAuthForm, cooldown: number): Promise<number> {
  const email = normalizeEmail(form.email);
  const answer = await api.authRequest('/v1/auth/rider/register', 'POST', {
    full_name: form.fullName.trim(),
    mobile_number: normalizeMobile(form.mobile),
    declared_gender: form.declaredGender,
    email,
    password: form.password,
  });
  confirmed(
    answer.ok === true &&
      answer.email_verification_required === true &&
      typeof answer.email === 'string' &&
      normalizeEmail(answer.email) === email,
  );
  return waitOf(answer, cooldown);
}

export async function resendCode(api: ApiClient, email: string, cooldown: number): Promise<number> {
  const answer = await api.authRequest('/v1/auth/email/resend', 'POST', { email });
  confirmed(answer.ok === true);
  return waitOf(answer, cooldown);
}

export async function requestReset(api: ApiClient, email: string, cooldown: number): Promise<number> {
  return waitOf(await api.authRequest('/v1/auth/password/request', 'POST', { email }), cooldown);
}

export async function resetPassword(api: ApiClient, email: string, code: string, password: string) {
  const answer = await api.authRequest('/v1/auth/password/confirm', 'POST', { email, code, password });
  confirmed(answer.password_reset === true, 'PASSWORD_RESET_UNCONFIRMED');
}

const waitOf = (answer: Answer, cooldown: number) => resendDelay(answer.resend_after_seconds, cooldown);

function confirmed(yes: boolean, code?: string) {
  if (!yes) throw unclearAnswer(code);
}
