import { useState } from 'react';
import { mayHaveChanged } from '../../auth/passwordChange';
import { fitsPasswordLength } from '../../auth/rules';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, unclearAnswer } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import { driverSectionTitle } from '../../core/records/accountSections';
import { useRest } from '../../core/resting';
import { useSent } from '../../core/sending/lostAnswer';
import { useAction } from '../../core/useAction';
import { isOnline, loadDriverDuty } from '../../device/driverDuty';

export type Problem = { title: string; text: string };
const noEntries = { current: '', next: '', again: '', code: '' };

/** The page changes a password, or resets a forgotten one with an e-mailed code. */
export type PasswordMode = 'change' | 'changed' | 'request' | 'confirm';

export const changed = 'Your Vuro account password has been updated.';
export const unconfirmed =
  'Your password may have changed. Verify your new password before trying to change it again.';

const weak = {
  title: "Password Doesn't Meet Requirements",
  text: 'Please choose a stronger password that meets the requirements.',
};
const wrong = {
  title: 'Current Password Incorrect',
  text: 'Please check your current password and try again.',
};
const problems: { readonly [code: string]: Problem | undefined } = {
  CURRENT_PASSWORD_INCORRECT: wrong,
  ACCOUNT_VERIFICATION_FAILED: wrong,
  PASSWORD_REQUIREMENTS_NOT_MET: weak,
  NEW_PASSWORD_MUST_DIFFER: weak,
  AUTH_RATE_LIMITED: { title: 'Too Many Attempts', text: 'Please try again later.' },
  PASSWORD_REAUTHENTICATION_REQUIRED: {
    title: 'Additional Verification Required',
    text: 'Your account needs additional verification before changing the password.',
  },
};
const passwordError = (error: unknown): Problem =>
  (error instanceof ApiError ? problems[error.code] : undefined) ?? {
    title: 'Unable to Change Password',
    text: 'Something went wrong while updating your password. Please try again.',
  };

export function usePasswordPage(api: ApiClient) {
  const [mode, setMode] = useState<PasswordMode>('change');
  const [entries, setEntries] = useState(noEntries);
  const [problem, setProblem] = useState<Problem | null>(null);
  const [line, setLine] = useState('');
  const { busy, run } = useAction();
  const say = useOutcome(driverSectionTitle('settings-password'));
  const { current, next, again, code } = entries;
  const email = api.session?.user.email ?? '';
  useRest(() => setEntries(noEntries));

  const act = (work: () => Promise<unknown>, problemOf: (error: unknown) => Problem, open = '') =>
    void run(async () => {
      setProblem(null);
      await work().catch((error) => {
        const found = problemOf(error);
        setProblem(found);
        say(open && mayHaveChanged(error) ? open : found.text, { failed: true });
      });
    });
  const sent = useSent<string>((work) => act(work, passwordError, unconfirmed), mayHaveChanged);
  const done = () => {
    setEntries(noEntries);
    setMode('changed');
    say(changed);
  };

  const save = () => {
    if (!fitsPasswordLength(next) || next === current) return setProblem(weak);
    if (next !== again) return setProblem(mismatch);
    sent.send(next, async () => {
      await api.changeDriverPassword(current, next);
      done();
    });
  };
  const check = () =>
    sent.look(async (password) => {
      try {
        await api.confirmDriverPasswordSession(password);
        done();
      } catch (error) {
        if (!(error instanceof ApiError && error.code === 'NEW_PASSWORD_NOT_CONFIRMED')) throw error;
        // The old one still holds: the change can be made again.
        setProblem(passwordError(error));
      }
    });

  const forget = () =>
    act(
      async () => {
        const duty = await loadDriverDuty(api);
        if (isOnline(duty) || duty.duty?.active_job_id || duty.duty?.current_session_id)
          return setProblem({
            title: 'Finish Driving First',
            text: 'Go offline and finish any active trip before using account recovery.',
          });
        setMode('request');
      },
      () => ({
        title: 'Status Unavailable',
        text: 'Could not confirm that you are offline. Please try again.',
      }),
    );

  const request = () => {
    if (!email)
      return setProblem({
        title: 'Account Email Unavailable',
        text: 'Could not find a verified email address for this account.',
      });
    act(
      async () => {
        await api.requestDriverPasswordRecovery(email);
        setMode((now) => (now === 'request' ? 'confirm' : now));
        setLine('If this email is registered, a six-digit recovery code has been requested.');
      },
      () => ({
        title: 'Recovery Unavailable',
        text: 'Could not request your recovery code. Please try again.',
      }),
    );
  };

  const reset = () => {
    if (!/^\d{6}$/.test(code) || !fitsPasswordLength(next) || next !== again)
      return setProblem({
        title: 'Check Recovery Details',
        text: 'Enter the six-digit code and matching new password.',
      });
    act(
      async () => {
        const { password_reset } = await api.confirmDriverPasswordRecovery(email, code, next);
        if (password_reset !== true) throw unclearAnswer('PASSWORD_RESET_UNCONFIRMED');
        setEntries(noEntries);
        setLine('Password reset. Sign in again with your new password.');
        await api.clear();
      },
      () => ({
        title: 'Recovery Not Confirmed',
        text: 'The code may have expired or the password could not be reset. Check your details and try again.',
      }),
    );
  };

  return {
    mode,
    entries,
    problem,
    uncertain: sent.lost !== null,
    line,
    busy,
    email,
    change: (entry: Partial<typeof noEntries>) => setEntries((now) => ({ ...now, ...entry })),
    save,
    check,
    forget,
    request,
    reset,
    leaveRecovery: () => {
      setMode('change');
      setProblem(null);
      setEntries({ ...entries, code: '' });
    },
  };
}
export type PasswordPage = ReturnType<typeof usePasswordPage>;

export const mismatch = {
  title: "Passwords Don't Match",
  text: 'Please make sure both new password fields match.',
};
