import { parseDate } from '../../core/typedDate';
import { AUTH_PASSWORD_MAX_LENGTH, AUTH_PASSWORD_MIN_LENGTH, validEmail } from '../rules';

/** What a new driver types, as typed. */
export type DriverForm = {
  names: string;
  lastName: string;
  dob: string;
  displayName: string;
  /** Without the country code. */
  mobile: string;
  email: string;
  password: string;
  confirmPassword: string;
  /** The code of an operating city. */
  city: string;
  referral: string;
};
export type DriverFormErrors = Partial<Record<Exclude<keyof DriverForm, 'referral'> | 'selfie', string>>;

export const emptyForm: DriverForm = {
  names: '',
  lastName: '',
  dob: '',
  displayName: '',
  mobile: '',
  email: '',
  password: '',
  confirmPassword: '',
  city: '',
  referral: '',
};

/** A date of birth as the field reads it; a day that is still to come is none. */
export function birthDate(text: string): { display: string; iso: string } {
  const { display, iso } = parseDate(text);
  return { display, iso: Date.parse(`${iso}T00:00:00Z`) <= Date.now() ? iso : '' };
}

/** "+27" and nine digits, or nothing. */
export function normalizedSaMobile(text: string): string {
  const digits = text.replace(/[^0-9]/g, '');
  if (digits.length === 10 && digits.startsWith('0')) return `+27${digits.slice(1)}`;
  if (digits.length === 9) return `+27${digits}`;
  return digits.length === 11 && digits.startsWith('27') ? `+${digits}` : '';
}

export const referralCode = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, 14);

const words = (text: string) => text.trim().split(/\s+/).filter(Boolean);

export function givenNames(names: string): { first: string; middle: string | null } {
  const [first = '', ...others] = words(names);
  return { first, middle: others.join(' ') || null };
}

export function driverFormErrors(form: DriverForm, hasSelfie: boolean): DriverFormErrors {
  const { password } = form;
  const displayName = form.displayName.trim().toLowerCase();
  const legalNames = words(`${form.names} ${form.lastName}`.toLowerCase());
  const errors: [keyof DriverFormErrors, boolean, string][] = [
    ['selfie', !hasSelfie, 'Take and confirm your selfie.'],
    ['names', !form.names.trim(), 'Enter your first name as shown on your ID.'],
    ['lastName', !form.lastName.trim(), 'Enter your surname as shown on your ID.'],
    ['dob', !birthDate(form.dob).iso, 'Enter a valid date of birth in DD / MM / YYYY format.'],
    ['displayName', !legalNames.includes(displayName), 'Display Name must be one of your legal names.'],
    ['displayName', !displayName, 'Enter the name passengers should see.'],
    ['mobile', !normalizedSaMobile(form.mobile), 'Enter a valid South African mobile number.'],
    ['email', !validEmail(form.email), 'Enter a valid email address.'],
    [
      'password',
      password.length < AUTH_PASSWORD_MIN_LENGTH || password.length > AUTH_PASSWORD_MAX_LENGTH,
      `Use between ${AUTH_PASSWORD_MIN_LENGTH} and ${AUTH_PASSWORD_MAX_LENGTH} characters.`,
    ],
    ['confirmPassword', form.confirmPassword !== password, 'Passwords don’t match.'],
    ['city', !form.city, 'Choose your primary operating city.'],
  ];
  return Object.fromEntries(errors.filter(([, wrong]) => wrong).map(([field, , text]) => [field, text]));
}
