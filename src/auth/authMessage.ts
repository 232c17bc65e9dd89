const wrongCode = 'That code isn’t correct. Please try again.';
const gender = 'Select Male or Female.';

const texts = new Map([
  ['INVALID_LOGIN', 'Email or password is incorrect.'],
  ['EMAIL_NOT_VERIFIED', 'Please verify your email before logging in.'],
  ['ACCOUNT_MAY_ALREADY_EXIST', 'An account may already use this email. Log in or reset your password.'],
  [
    'PASSWORD_RESET_REQUIRED',
    'This email was registered more than once. Request a reset code to set a new password.',
  ],
  ['EMAIL_CODE_INVALID_OR_EXPIRED', wrongCode],
  ['EMAIL_CODE_INCORRECT', wrongCode],
  ['EMAIL_CODE_EXPIRED', 'Your code has expired. Request a new code to continue.'],
  ['SIX_DIGIT_CODE_REQUIRED', 'Enter the six-digit code from your email.'],
  ['AUTH_RATE_LIMITED', 'Too many attempts. Please wait before trying again.'],
  [
    'PASSWORD_REQUIREMENTS_NOT_MET',
    'Your password does not meet the account requirements. Choose a stronger password.',
  ],
  ['INVALID_MOBILE_NUMBER', 'Enter a valid South African mobile number.'],
  ['FULL_NAME_REQUIRED', 'Enter your first name and surname.'],
  ['DECLARED_GENDER_REQUIRED', gender],
  ['INVALID_DECLARED_GENDER', gender],
  ['INVALID_EMAIL_ADDRESS', 'Enter a valid email address.'],
  ['MOBILE_NUMBER_IN_USE', 'That mobile number is already in use. Enter another number or contact VURO.'],
  ['CONTACT_ALREADY_SET', 'Your contact number is already saved. Continue to your account.'],
  [
    'PASSWORD_RESET_UNCONFIRMED',
    'We could not confirm the password change. Try logging in with your new password, or request a new reset code.',
  ],
  [
    'CLIENT_AUTH_UNAVAILABLE',
    'Registration and password recovery are temporarily unavailable. You can still log in.',
  ],
  ['EMAIL_VERIFICATION_NOT_READY', 'Email verification is temporarily unavailable. Please try again later.'],
  ['EMAIL_DELIVERY_UNAVAILABLE', 'We couldn’t request your email. Check the address and try again.'],
  ['CONNECTION_INTERRUPTED', 'Connection interrupted. Your details are still here. Please try again.'],
  [
    'INVALID_SERVER_RESPONSE',
    'We couldn’t confirm the response. Your details are still here. Please try again.',
  ],
]);

/** The text of a failure on the sign-in screens; the rest of the app has `errorMessage`. */
export function authMessage(code: string, uncertain = false): string {
  return (
    texts.get(code) ??
    (uncertain
      ? 'We couldn’t confirm the result. Your details are still here. Please check before trying again.'
      : 'We couldn’t finish that request. Your details are still here. Please try again.')
  );
}
