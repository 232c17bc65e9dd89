import { ApiError } from '../../core/apiError';
import { authMessage } from '../authMessage';
import { AUTH_PASSWORD_MAX_LENGTH, AUTH_PASSWORD_MIN_LENGTH } from '../rules';

const texts = new Map([
  ['DRIVER_REGISTRATION_FIELDS_INVALID', 'Check the highlighted account details and try again.'],
  ['DISPLAY_NAME_MUST_MATCH_LEGAL_NAME', 'Display Name must be one of your legal names.'],
  [
    'PASSWORD_REQUIREMENTS_NOT_MET',
    `Use between ${AUTH_PASSWORD_MIN_LENGTH} and ${AUTH_PASSWORD_MAX_LENGTH} characters for your password.`,
  ],
  ['PASSWORDS_DONT_MATCH', 'Passwords don’t match.'],
  ['SELFIE_IMAGE_REQUIRED', 'Take a selfie before sending your verification code.'],
  ['SELFIE_TOO_LARGE', 'Your selfie is too large to save. Take a new one.'],
  [
    'ACCOUNT_MAY_ALREADY_EXIST',
    'An account may already use this email. Log in to continue your application.',
  ],
  [
    'PASSWORD_RESET_REQUIRED',
    'This email was registered more than once. Go back to the log-in and set a new password with “Forgot password?”.',
  ],
  ['MOBILE_NUMBER_IN_USE', authMessage('MOBILE_NUMBER_IN_USE')],
  ['AUTH_RATE_LIMITED', 'Too many requests were made. Please wait before trying again.'],
  ['REGISTRATION_UNAVAILABLE', 'We couldn’t create your account right now. Please try again.'],
  ['EMAIL_VERIFICATION_UNAVAILABLE', 'We couldn’t verify your email right now. Please try again.'],
  ['EMAIL_DELIVERY_UNAVAILABLE', 'We couldn’t send a new code right now. Please try again.'],
  ['SIX_DIGIT_CODE_REQUIRED', 'Enter the six-digit code from your email.'],
  ['EMAIL_CODE_INCORRECT', authMessage('EMAIL_CODE_INCORRECT')],
  ['EMAIL_CODE_EXPIRED', authMessage('EMAIL_CODE_EXPIRED')],
  // The driver may have used this code already: the account was verified, and only the answer got lost.
  [
    'EMAIL_CODE_INVALID_OR_EXPIRED',
    `${authMessage('EMAIL_CODE_INCORRECT')} If you have used it already, go back and log in.`,
  ],
  [
    'CONNECTION_INTERRUPTED',
    'Your connection was interrupted. Your details are still on this screen. Please try again.',
  ],
]);

/** The text of a failure while a driver registers. */
export function registrationMessage(failure: unknown): string {
  const code = failure instanceof ApiError ? failure.code : failure instanceof Error ? failure.message : '';
  return texts.get(code) ?? 'Something went wrong. Your details are still here, so you can try again.';
}
