import { authMessage } from '../authMessage';

const notConfirmed = 'We could not confirm this Driver account. Log in again and retry.';

const texts = new Map([
  ['DRIVER_ACCOUNT_REQUIRED', 'This account is not registered as a Vuro Driver.'],
  ['DRIVER_LOGIN_CHALLENGE_REQUIRED', 'Log in again to request a new verification code.'],
  ['DRIVER_LOGIN_CHALLENGE_INVALID', 'Your verification session has expired. Log in again to continue.'],
  ['DRIVER_LOGIN_IDENTITY_MISMATCH', notConfirmed],
  ['DRIVER_LOGIN_OTP_UNAVAILABLE', 'We could not verify your code right now. Please try again.'],
  ['SESSION_IDENTITY_MISMATCH', notConfirmed],
  [
    'EMAIL_CODE_INVALID_OR_EXPIRED',
    `${authMessage('EMAIL_CODE_INCORRECT')} If it was used before or has expired, request another code.`,
  ],
]);

/** The text of a failure on the driver's sign-in. */
export function driverAuthMessage(failure: unknown): string {
  const code = failureCode(failure);
  return texts.get(code) ?? authMessage(code);
}

/** Whether the log-in is over: no code helps any more, only the password. */
export const endsLogin = (failure: unknown) =>
  [
    'DRIVER_LOGIN_CHALLENGE_REQUIRED',
    'DRIVER_LOGIN_CHALLENGE_INVALID',
    'DRIVER_LOGIN_IDENTITY_MISMATCH',
    'SESSION_IDENTITY_MISMATCH',
  ].includes(failureCode(failure));

const refusals = ['EMAIL_CODE_INCORRECT', 'EMAIL_CODE_EXPIRED', 'EMAIL_CODE_INVALID_OR_EXPIRED'];

/** Whether the driver reads in this text that the e-mailed code is wrong or expired. */
export const refusesCode = (text: string) => refusals.some((code) => driverAuthMessage({ code }) === text);

export function failureCode(failure: unknown): string {
  const { code, message } = Object(failure);
  return typeof code === 'string' ? code : typeof message === 'string' ? message : '';
}
