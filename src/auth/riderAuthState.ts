import type { AuthFieldErrors, RiderAuthForm } from './rules';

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
  passwordShown: boolean;
  confirmShown: boolean;
  countrySheetOpen: boolean;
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
  passwordShown: false,
  confirmShown: false,
  countrySheetOpen: false,
  policyFailed: null,
  policyOpening: false,
};

/** Which field a refusal of the server belongs to. */
export const fieldOfCode: Readonly<Record<string, keyof AuthFieldErrors | undefined>> = {
  FULL_NAME_REQUIRED: 'fullName',
  INVALID_MOBILE_NUMBER: 'mobile',
  DECLARED_GENDER_REQUIRED: 'declaredGender',
  INVALID_EMAIL_ADDRESS: 'email',
  PASSWORD_REQUIREMENTS_NOT_MET: 'password',
  SIX_DIGIT_CODE_REQUIRED: 'code',
  EMAIL_CODE_INVALID_OR_EXPIRED: 'code',
  EMAIL_CODE_INCORRECT: 'code',
  EMAIL_CODE_EXPIRED: 'code',
};

/** The fields of the step that is shown, to move the focus between them. */
export function createInputs() {
  const held = new Map<string, { focus: () => void } | null>();
  const hold = (name: string) => (input: { focus: () => void } | null) => void held.set(name, input);
  return {
    refs: {
      fullName: hold('fullName'),
      mobile: hold('mobile'),
      email: hold('email'),
      password: hold('password'),
      confirmPassword: hold('confirmPassword'),
    },
    focus: (name: keyof AuthFieldErrors) => held.get(name)?.focus(),
  };
}
export type Inputs = ReturnType<typeof createInputs>;
