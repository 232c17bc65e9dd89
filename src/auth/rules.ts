import { tones } from '../ui/base/tokens';
import { codeComplete } from './emailCode';

export const AUTH_BLUE = tones.rider.accent;
export const AUTH_PASSWORD_MIN_LENGTH = 6;
export const AUTH_PASSWORD_MAX_LENGTH = 256;
/** How long an e-mailed code lives. The server says so too, and must say the same. */
export const AUTH_EMAIL_OTP_SECONDS = 3600;

export const fitsPasswordLength = ({ length }: string) =>
  length >= AUTH_PASSWORD_MIN_LENGTH && length <= AUTH_PASSWORD_MAX_LENGTH;

export type DeclaredGender = 'MALE' | 'FEMALE';
export const isDeclaredGender = (value: unknown): value is DeclaredGender =>
  value === 'MALE' || value === 'FEMALE';

/** The rider's form as typed; one record serves every step of the sign-in. */
export type RiderAuthForm = {
  fullName: string;
  mobile: string;
  declaredGender: DeclaredGender | '';
  email: string;
  password: string;
  confirmPassword: string;
};
export type AuthFieldErrors = Partial<Record<keyof RiderAuthForm | 'code', string>>;

export const normalizeEmail = (text: string) => text.trim().toLowerCase();

export function validEmail(text: string): boolean {
  const email = normalizeEmail(text);
  return email.length <= 254 && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email);
}

/** A South African mobile number as +27 and nine digits, or null. */
export function normalizeMobile(text: string): string | null {
  const number = text.replace(/[\s().-]/g, '').replace(/^0?(?=[678]\d{8}$)/, '+27');
  return /^\+27[678]\d{8}$/.test(number) ? number : null;
}

export function registrationErrors(form: RiderAuthForm): AuthFieldErrors {
  return onlyFailures({
    fullName: isFullName(form.fullName) ? '' : 'Enter your first name and surname.',
    mobile: mobileError(form.mobile),
    declaredGender: isDeclaredGender(form.declaredGender) ? '' : 'Select Male or Female.',
    email: emailError(form.email),
    password: passwordError(form.password),
    confirmPassword: confirmationError(form),
  });
}

export const loginErrors = (email: string, password: string): AuthFieldErrors =>
  onlyFailures({
    email: validEmail(email) ? '' : 'Enter a valid email address.',
    password: password ? '' : 'Enter your password.',
  });

export const resetErrors = (code: string, password: string, confirmation: string): AuthFieldErrors =>
  onlyFailures({
    code: codeComplete(code) ? '' : 'Enter the six-digit code from your email.',
    password: passwordLengthError(password),
    confirmPassword: confirmation === password ? '' : 'Passwords do not match.',
  });

export const passwordLengthError = (password: string) =>
  fitsPasswordLength(password)
    ? ''
    : `Use between ${AUTH_PASSWORD_MIN_LENGTH} and ${AUTH_PASSWORD_MAX_LENGTH} characters.`;

export function emailError(email: string): string {
  if (!email.trim()) return 'Enter your email address';
  return validEmail(email) ? '' : 'Enter a valid email address.';
}

function mobileError(mobile: string): string {
  if (!mobile.trim()) return 'Enter your mobile number';
  return normalizeMobile(mobile) ? '' : 'Enter a valid South African mobile number.';
}

function passwordError({ length }: string): string {
  if (length === 0) return 'Create your password';
  if (length < AUTH_PASSWORD_MIN_LENGTH) return `Use at least ${AUTH_PASSWORD_MIN_LENGTH} characters.`;
  return length > AUTH_PASSWORD_MAX_LENGTH ? `Use no more than ${AUTH_PASSWORD_MAX_LENGTH} characters.` : '';
}

function confirmationError({ password, confirmPassword }: RiderAuthForm): string {
  if (!confirmPassword) return 'Confirm your password';
  return confirmPassword === password ? '' : 'Passwords do not match.';
}

function isFullName(text: string): boolean {
  const name = text.trim().replace(/\s+/g, ' ');
  return name.length <= 160 && name.includes(' ') && ![...name].some((character) => character < ' ');
}

/** Leaves out the fields that passed, so that an empty record means that the form may be sent. */
export const onlyFailures = (texts: AuthFieldErrors): AuthFieldErrors =>
  Object.fromEntries(Object.entries(texts).filter(([, text]) => text));

/** Whole seconds left until a time in milliseconds. */
export const resendSeconds = (until: number, now: number) => Math.max(0, Math.ceil((until - now) / 1000));

/** The wait for a new code that a server names, if it is one that we accept. */
export function resendDelay(value: unknown, fallback = 60): number {
  const seconds = Number(value);
  return seconds >= 30 && seconds <= 300 ? Math.ceil(seconds) : fallback;
}

/** A wait as minutes and seconds: 00:45. */
export const countdown = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
