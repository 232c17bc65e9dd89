import { useState } from 'react';
import { cleanCode, codeComplete } from '../../auth/emailCode';
import { mayHaveChanged } from '../../auth/passwordChange';
import { resetPassword } from '../../auth/rider/riderCalls';
import { resendSeconds } from '../../auth/rules';
import { useTicker } from '../../auth/useTicker';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import { useAction } from '../../core/useAction';
import { useReading } from '../../core/useReading';
import { hideKeyboard } from '../../ui/page/keyboard';
import { type PasswordErrors, type PasswordForm, passwordFieldsValid, passwordMessage } from './passwordForm';

/** Riders change their password with the present one or, if they forgot that, reset it with an e-mailed code. */
export type PasswordStage = 'change' | 'success' | 'recovery' | 'reset-success';

const title = 'Change password';
const blank: PasswordForm = { current: '', password: '', confirm: '' };

export function useRiderPassword(api: ApiClient) {
  const email = api.session?.user.email ?? '';
  const [stage, setStage] = useState<PasswordStage>('change');
  const [form, setForm] = useState(blank);
  const [errors, setErrors] = useState<PasswordErrors>({});
  /** A change was sent, and nobody knows which password holds. */
  const [unconfirmed, setUnconfirmed] = useState(false);
  const [notice, setNotice] = useState('');
  const [code, setCode] = useState('');
  const [codeSent, setCodeSent] = useState(false);
  const [resendAt, setResendAt] = useState(0);
  const [now, setNow] = useState(0);
  const { busy, error, run, setError } = useAction({ text: passwordMessage, page: title });
  const say = useOutcome(title);
  const offer = useReading(false, 'loading');
  const recovery: 'loading' | 'ready' | 'unavailable' =
    offer.state === 'loading' ? 'loading' : offer.state === 'ready' && offer.data ? 'ready' : 'unavailable';
  const wait = resendSeconds(resendAt, now);
  useTicker(resendAt, setNow);

  const clearForm = () => {
    setForm(blank);
    setErrors({});
    setUnconfirmed(false);
    setNotice('');
    setError('');
    setCode('');
  };
  const goTo = (next: PasswordStage) => {
    clearForm();
    setStage(next);
  };
  const changed = () => {
    goTo('success');
    say('Your password has been changed.');
  };
  const act = (work: () => Promise<unknown>) => {
    hideKeyboard();
    setNotice('');
    void run(work);
  };
  const check = (found: PasswordErrors) => {
    setErrors(found);
    return Object.keys(found).length === 0;
  };
  const waitFor = (seconds: number) => {
    setNow(Date.now());
    setResendAt(Date.now() + seconds * 1000);
  };

  const save = () => {
    if (!check(passwordFieldsValid(form))) return;
    act(async () => {
      try {
        await api.changeRiderPassword(form.current, form.password);
      } catch (failure) {
        if (!isUnconfirmed(failure)) throw failure;
        setUnconfirmed(true);
        setForm({ ...blank, password: form.password });
        setError('Your password change is unconfirmed. Check the new password before trying another change.');
        return;
      }
      changed();
    });
  };

  const sendCode = () => {
    if (recovery !== 'ready' || wait > 0 || !email) return;
    act(async () => {
      try {
        const answer = await api.authRequest('/v1/auth/password/request', 'POST', { email });
        if (answer.ok !== true) return;
        setCodeSent(true);
        setCode('');
        waitFor(Math.min(300, Math.max(30, Number(answer.resend_after_seconds) || 60)));
        setNotice('If this account uses this email, reset instructions have been requested.');
      } catch (failure) {
        if (failure instanceof ApiError && failure.retryAfterSeconds) waitFor(failure.retryAfterSeconds);
        throw failure;
      }
    });
  };

  const reset = () => {
    const valid = check(passwordFieldsValid(form, { needsCurrent: false }));
    if (!codeComplete(code)) return setError('Enter the six-digit code from your email.');
    if (!valid || recovery !== 'ready') return;
    act(async () => {
      try {
        await resetPassword(api, email, code, form.password);
      } catch (failure) {
        setCode('');
        if (failure instanceof ApiError && !failure.uncertain) throw failure;
        setError(
          'Your password reset is unconfirmed. Try signing in with the new password, or request a new reset code.',
        );
        return;
      }
      goTo('reset-success');
    });
  };

  return {
    stage,
    form,
    errors,
    unconfirmed,
    notice,
    error,
    busy,
    email,
    code,
    codeSent,
    recovery,
    wait,
    edit: (field: keyof PasswordForm) => (text: string) => {
      setForm((now) => ({ ...now, [field]: text }));
      setErrors((now) => ({ ...now, [field]: undefined }));
      setError('');
    },
    editCode(text: string) {
      setCode(cleanCode(text));
      setError('');
    },
    save,
    /** Only the new password can tell whether the change arrived. It signs in anew, and changes nothing. */
    confirmChange: () =>
      act(async () => {
        await api.confirmRiderPasswordChange(form.password);
        changed();
      }),
    clearForm,
    forget() {
      goTo('recovery');
      setCodeSent(false);
      void offer.read(
        async () => (await api.authRequest('/health/client-auth', 'GET')).password_recovery_code === true,
      );
    },
    sendCode,
    reset,
    signOut: () =>
      void api
        .clear()
        .catch(() =>
          setError('Sign-in could not be cleared on this phone. Close the app and sign in again.'),
        ),
    leaveRecovery: () => goTo('change'),
  };
}
export type RiderPasswordPage = ReturnType<typeof useRiderPassword>;

/** It is also open which password holds if the backend says yes, but its answer can't sign the rider in. */
const isUnconfirmed = (failure: unknown) =>
  !(failure instanceof ApiError) ||
  mayHaveChanged(failure) ||
  ['INVALID_SESSION_RESPONSE', 'PASSWORD_CHANGE_UNCONFIRMED'].includes(failure.code);
