/*
 * Finds what is wrong in a password form before it is sent, and words the failure if sending it
 * goes wrong. The two halves share no state: the first returns messages by field, the second turns
 * whatever was thrown into one sentence.
 */
import { authMessage } from '../../auth/authMessage';
import { passwordLengthError } from '../../auth/rules';
import { ApiError, lostAnswer } from '../../core/apiError';

export type PasswordForm = { current: string; password: string; confirm: string };
/**
 * A field without a fault has no key at all, so an empty object means the form can be sent.
 */
export type PasswordErrors = Partial<PasswordForm>;

/** What has to be put right before the form can be sent. With an e-mailed code no current password is needed. */
export function passwordFieldsValid(
  { current, password, confirm }: PasswordForm,
  { needsCurrent = true } = {},
): PasswordErrors {
  const errors: PasswordErrors = {};
  if (needsCurrent && !current) errors.current = 'Enter your current password.';
  // Length goes first and the comparison with the current password is skipped if it fails, so the
  // field carries one message at a time.
  const length = passwordLengthError(password);
  if (length) errors.password = length;
  else if (needsCurrent && password === current) errors.password = 'Choose a different new password.';
  // Checked apart from the rest: '', 'abcde' and 'abc' give all three errors at once.
  if (confirm !== password) errors.confirm = 'The new passwords do not match.';
  return errors;
}

/**
 * The `undefined` in the type makes the compiler insist on a fallback for codes that aren't
 * listed.
 */
const texts: { readonly [code: string]: string | undefined } = {
  CURRENT_PASSWORD_INCORRECT: 'Your current password is incorrect.',
  NEW_PASSWORD_NOT_CONFIRMED:
    'The new password could not be confirmed. Use password recovery if you are unsure which password was saved.',
  NEW_PASSWORD_MUST_DIFFER: 'Choose a different new password.',
  PASSWORD_REAUTHENTICATION_REQUIRED:
    'Your account needs an additional security check. Use password recovery or contact support.',
  PASSWORD_REQUIREMENTS_NOT_MET: 'Your new password does not meet the account security requirements.',
  AUTH_RATE_LIMITED: 'Too many attempts. Wait before trying again.',
};

export function passwordMessage(error: unknown): string {
  // Anything thrown that isn't an `ApiError` is treated as an answer that got lost.
  const known = error instanceof ApiError ? error : lostAnswer();
  return texts[known.code] ?? authMessage(known.code, known.uncertain);
}
