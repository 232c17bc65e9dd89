import { useState } from 'react';
import { Keyboard, Linking } from 'react-native';
import type { DriverLoginChallenge } from '../../core/apiClient';
import { unclearAnswer } from '../../core/apiError';
import { authMessage } from '../authMessage';
import { codeComplete } from '../emailCode';
import { REGISTRATION_POLICY_URLS } from '../policies';
import type { AuthScreenProps } from '../rider/useRiderAuth';
import {
  AUTH_PASSWORD_MAX_LENGTH,
  AUTH_PASSWORD_MIN_LENGTH,
  type AuthFieldErrors,
  loginErrors,
  normalizeEmail,
  resendDelay,
  validEmail,
} from '../rules';
import { driverAuthMessage, endsLogin, failureCode } from './driverAuthMessage';
import { forgetOthersReferral } from './pendingReferral';
import { useCountdown } from './useCountdown';
import { useOneRequest } from './useOneRequest';

export type DriverAuthScreenProps = AuthScreenProps & {
  onGetStarted?: () => void;
  /** The password was right, but the address is still to be verified. */
  onEmailVerificationRequired?: (email: string) => void;
  onSafetyPolicy?: () => void;
};

export type DriverAuthState = {
  step: 'login' | 'verify' | 'forgot' | 'reset';
  email: string;
  password: string;
  newPassword: string;
  confirmation: string;
  /** Where the code went, and the log-in that it belongs to: none once that is over. */
  challengeEmail: string;
  challengeToken: string;
  code: string;
  info: string;
  fieldErrors: AuthFieldErrors;
};

const noPasswords = {
  password: '',
  newPassword: '',
  confirmation: '',
};

export const atStart: DriverAuthState = {
  ...noPasswords,
  step: 'login',
  email: '',
  challengeEmail: '',
  challengeToken: '',
  code: '',
  info: '',
  fieldErrors: {},
};

export type DriverAuth = ReturnType<typeof useDriverAuth>;

/** A driver's way in: the password, then a code by e-mail; or a code by e-mail, then a new password. */
export function useDriverAuth({
  api,
  onAuthenticated,
  onAttempt,
  onGetStarted,
  onEmailVerificationRequired,
  onSafetyPolicy,
}: DriverAuthScreenProps) {
  const [state, setState] = useState(atStart);
  const { busy, error, setError, run } = useOneRequest<
    'login' | 'verify' | 'resend' | 'request-reset' | 'reset-password'
  >(driverAuthMessage, onAttempt);
  const resendWait = useCountdown();
  const { email, password, newPassword, confirmation, challengeEmail, challengeToken, code } = state;

  const update = (changes: Partial<DriverAuthState>) => setState((before) => ({ ...before, ...changes }));

  /** What is typed takes the complaints about it away. */
  function type(changes: Partial<DriverAuthState>, fieldErrors: AuthFieldErrors = state.fieldErrors) {
    update({ ...changes, fieldErrors });
    setError('');
  }

  function go(step: DriverAuthState['step'], changes: Partial<DriverAuthState> = {}) {
    if (busy) return;
    Keyboard.dismiss();
    setError('');
    onAttempt?.();
    update({ step, info: '', fieldErrors: {}, ...changes });
  }

  function sent(challenge: DriverLoginChallenge, changes: Partial<DriverAuthState> = {}) {
    resendWait.start(resendDelay(challenge.resend_after_seconds));
    update({
      challengeEmail: normalizeEmail(challenge.email),
      challengeToken: challenge.challenge_token,
      code: '',
      ...changes,
    });
  }

  async function submitLogin() {
    const fieldErrors = loginErrors(email, password);
    update({ fieldErrors });
    if (Object.keys(fieldErrors).length > 0) return;
    await run('login', async () => {
      update({ info: '' });
      const address = normalizeEmail(email);
      try {
        const challenge = await api.startDriverLogin(address, password);
        sent(challenge, {
          step: 'verify',
          email: normalizeEmail(challenge.email),
          password: '',
        });
      } catch (failure) {
        const unverified = ['EMAIL_NOT_VERIFIED', 'EMAIL_VERIFICATION_REQUIRED'];
        if (!onEmailVerificationRequired || !unverified.includes(failureCode(failure))) throw failure;
        update({ password: '' });
        onEmailVerificationRequired(address);
      }
    });
  }

  /** Sends what belongs to the log-in that waits for its code. */
  const goOn = (name: 'verify' | 'resend', work: () => Promise<void>) =>
    run(name, async () => {
      try {
        await work();
      } catch (failure) {
        if (endsLogin(failure)) update({ challengeToken: '' });
        throw failure;
      }
    });

  const verify = () =>
    goOn('verify', async () => {
      await api.verifyDriverLogin(challengeToken, code, challengeEmail);
      await forgetOthersReferral(challengeEmail);
      await onAuthenticated();
    });

  async function resend() {
    if (!challengeToken || resendWait.seconds > 0) return;
    await goOn('resend', async () => sent(await api.resendDriverLogin(challengeToken)));
  }

  async function requestReset() {
    if (!validEmail(email)) {
      const text = email.trim() ? 'Enter a valid email address.' : 'Enter your email address.';
      return update({ fieldErrors: { email: text } });
    }
    await run('request-reset', async () => {
      update({ info: '' });
      const address = normalizeEmail(email);
      const answer = await api.authRequest('/v1/auth/password/request', 'POST', { email: address });
      resendWait.start(resendDelay(answer.resend_after_seconds));
      update({
        ...noPasswords,
        step: 'reset',
        email: address,
        challengeEmail: address,
        code: '',
        info: 'If an account uses this email, we requested a password reset code. Check your inbox and spam folder.',
      });
    });
  }

  async function resetPassword() {
    if (!codeComplete(code)) return setError(authMessage('SIX_DIGIT_CODE_REQUIRED'));
    if (newPassword.length < AUTH_PASSWORD_MIN_LENGTH || newPassword.length > AUTH_PASSWORD_MAX_LENGTH)
      return setError(
        `Use between ${AUTH_PASSWORD_MIN_LENGTH} and ${AUTH_PASSWORD_MAX_LENGTH} characters for your new password.`,
      );
    if (confirmation !== newPassword) return setError('Passwords do not match.');
    await run('reset-password', async () => {
      update({ info: '' });
      const body = { email: normalizeEmail(email), code, password: newPassword };
      const answer = await api.authRequest('/v1/auth/password/confirm', 'POST', body);
      if (answer.ok !== true || answer.password_reset !== true)
        throw unclearAnswer('PASSWORD_RESET_UNCONFIRMED');
      resendWait.start(0);
      update({
        ...noPasswords,
        step: 'login',
        code: '',
        info: 'Your password has been changed. Log in with your new password.',
      });
    });
  }

  function changeEmail() {
    if (busy) return;
    resendWait.start(0);
    go('login', {
      email: challengeEmail || email,
      password: '',
      challengeToken: '',
      code: '',
    });
  }

  async function openTerms() {
    try {
      await Linking.openURL(REGISTRATION_POLICY_URLS.terms);
    } catch {
      setError('Couldn’t open the Terms of Service. Check your connection and try again.');
    }
  }

  return {
    state,
    busy,
    error,
    resendWait: resendWait.seconds,
    update,
    type,
    submitLogin,
    verify,
    resend,
    requestReset,
    resetPassword,
    changeEmail,
    openForgot: () => go('forgot', { ...noPasswords, code: '' }),
    backToLogin: () => go('login'),
    backToForgot: () => go('forgot', { code: '' }),
    openTerms,
    onGetStarted,
    onSafetyPolicy,
  };
}
