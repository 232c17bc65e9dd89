import type { ApiError } from '../../core/apiError';
import { authMessage } from '../authMessage';
import type { AuthFieldErrors, RiderAuthForm } from '../rules';

export type RiderAuthMode = 'opening' | 'register' | 'login' | 'verify' | 'forgot' | 'reset';
export type RiderAuthAction = 'register' | 'login' | 'verify' | 'resend' | 'request-reset' | 'reset';
export type Policy = 'terms' | 'privacy';

export type RiderAuthState = {
  mode: RiderAuthMode;
  form: RiderAuthForm;
  fieldErrors: AuthFieldErrors;
  error: string;
  /** The action that failed, for "Try again". */
  retryAction: RiderAuthAction | null;
  notice: string;
  busy: RiderAuthAction | null;
  /** The server may have registered the rider although no answer came. */
  uncertainRegistration: boolean;
  code: string;
  codeEmail: string;
  /** Times in milliseconds; before `resendAt` no new code is to be had, before `lockedUntil` nothing at all. */
  resendAt: number;
  lockedUntil: number;
  now: number;
  newPassword: string;
  newPasswordConfirm: string;
  policyFailed: Policy | null;
  policyOpening: boolean;
};

export const atStart: RiderAuthState = {
  mode: 'opening',
  form: { fullName: '', mobile: '', declaredGender: '', email: '', password: '', confirmPassword: '' },
  fieldErrors: {},
  error: '',
  retryAction: null,
  notice: '',
  busy: null,
  uncertainRegistration: false,
  code: '',
  codeEmail: '',
  resendAt: 0,
  lockedUntil: 0,
  now: 0,
  newPassword: '',
  newPasswordConfirm: '',
  policyFailed: null,
  policyOpening: false,
};

/** Which field a refusal of the server belongs to. */
export const fieldOfCode = new Map<string, keyof AuthFieldErrors>([
  ['FULL_NAME_REQUIRED', 'fullName'],
  ['INVALID_MOBILE_NUMBER', 'mobile'],
  ['DECLARED_GENDER_REQUIRED', 'declaredGender'],
  ['INVALID_EMAIL_ADDRESS', 'email'],
  ['PASSWORD_REQUIREMENTS_NOT_MET', 'password'],
  ['SIX_DIGIT_CODE_REQUIRED', 'code'],
  ['EMAIL_CODE_INVALID_OR_EXPIRED', 'code'],
  ['EMAIL_CODE_INCORRECT', 'code'],
  ['EMAIL_CODE_EXPIRED', 'code'],
]);

/** The screen after an action failed: its text beside the field that it is about, or with a way to try again. */
export function failed(
  before: RiderAuthState,
  action: RiderAuthAction,
  { code, uncertain, retryAfterSeconds }: ApiError,
  cooldown: number,
): RiderAuthState {
  const after = { ...before, now: Date.now() };
  const field = fieldOfCode.get(code);
  if (field) after.fieldErrors = { ...before.fieldErrors, [field]: authMessage(code) };
  else {
    after.error = authMessage(code, uncertain);
    after.retryAction = action;
  }
  if (action === 'register' && uncertain) after.uncertainRegistration = true;
  if (code === 'AUTH_RATE_LIMITED') {
    after.lockedUntil = after.now + (retryAfterSeconds || cooldown) * 1000;
    if (action === 'resend') after.resendAt = after.lockedUntil;
  }
  if (code === 'EMAIL_CODE_EXPIRED') after.resendAt = 0;
  if (code === 'EMAIL_CODE_INVALID_OR_EXPIRED')
    after.notice = 'If the code has expired, use Resend code to request a new one.';
  return after;
}
