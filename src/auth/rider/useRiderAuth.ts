import { useEffect, useRef, useState } from 'react';
import { Keyboard, Linking } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { authMessage } from '../authMessage';
import { codeComplete } from '../emailCode';
import { createInputs } from '../inputs';
import { REGISTRATION_POLICY_URLS } from '../policies';
import {
  type AuthFieldErrors,
  emailError,
  loginErrors,
  normalizeEmail,
  onlyFailures,
  type RiderAuthForm,
  registrationErrors,
  resendSeconds,
  resetErrors,
} from '../rules';
import { useTicker } from '../useTicker';
import {
  atStart,
  failed,
  fieldOfCode,
  type Policy,
  type RiderAuthAction,
  type RiderAuthMode,
  type RiderAuthState,
} from './riderAuthState';
import { register, requestReset, resendCode, resetPassword } from './riderCalls';
import { type AuthEntry, rememberRiderAccount, restoreAuthEntry, saveEmailDraft } from './riderEntry';
import { useAvailability } from './useAvailability';

export type AuthScreenProps = {
  api: ApiClient;
  /** Called once a session is stored. The screen is gone by then, and the call must still be made. */
  onAuthenticated: () => Promise<unknown>;
  /** Called as the person tries again or goes on: what was said of an earlier attempt is out of date. */
  onAttempt?: () => void;
};
export type RiderAuthProps = AuthScreenProps & {
  /** Where to go on, if that was read before the screen opened. */
  entry?: AuthEntry | null;
};
export type RiderAuth = ReturnType<typeof useRiderAuth>;

/** Everything before a rider has a session: what is typed, what runs, and the way from step to step. */
export function useRiderAuth({ api, onAuthenticated, onAttempt, entry }: RiderAuthProps) {
  const [state, setState] = useState(() => (entry ? entered(atStart, entry) : atStart));
  const [inputs] = useState(createInputs<keyof AuthFieldErrors>);
  const offer = useAvailability(api);
  const running = useRef(false);
  const { form, code, codeEmail, resendAt, lockedUntil, now } = state;

  const registrationOn = offer.availability?.registration ?? false;
  const recoveryOn = offer.availability?.recovery ?? false;
  const cooldown = offer.availability?.cooldown ?? 60;
  const resendWait = resendSeconds(resendAt, now);
  const lockWait = resendSeconds(lockedUntil, now);

  const update = (changes: Partial<RiderAuthState>) => setState((before) => ({ ...before, ...changes }));

  const [opened] = useState(state.mode !== 'opening');
  useEffect(() => {
    if (opened) return;
    restoreAuthEntry().then(
      (read) => setState((before) => entered(before, read)),
      () =>
        setState((before) => ({
          ...before,
          mode: 'register',
          notice: 'Your saved details could not be restored. Please enter them again or log in.',
        })),
    );
  }, [opened]);

  useTicker(Math.max(resendAt, lockedUntil), (now) => update({ now }));

  async function run(action: RiderAuthAction, work: () => Promise<void>) {
    if (running.current) return;
    running.current = true;
    Keyboard.dismiss();
    onAttempt?.();
    update({ busy: action, error: '', retryAction: null, notice: '', policyFailed: null });
    try {
      await work();
    } catch (error) {
      const failure = error instanceof ApiError ? error : new ApiError('REQUEST_FAILED');
      setState((before) => failed(before, action, failure, cooldown));
      // A refused field may be out of sight. It takes the focus once nothing runs any more.
      const field = fieldOfCode.get(failure.code);
      if (field) requestAnimationFrame(() => inputs.focus(field));
    }
    running.current = false;
    update({ busy: null });
  }

  /** Called on every way to the code step: a rider who closes the app to read the e-mail comes back to that step. */
  async function savePending(email: string, wait: number) {
    const sentAt = Date.now();
    const waiting = { email, sentAt, resendAt: sentAt + wait * 1000 };
    update({ codeEmail: email, resendAt: waiting.resendAt, now: sentAt, code: '' });
    try {
      await saveEmailDraft({ ...typedIn(form), ...waiting });
    } catch {
      update({
        notice:
          'Keep this screen open to finish verification. Your progress could not be saved on this phone.',
      });
    }
  }

  async function finish() {
    await onAuthenticated();
    await Promise.allSettled([rememberRiderAccount(), saveEmailDraft(null)]);
  }

  /** Shows what is wrong with the fields, and tells whether the form may be sent. */
  function passes(fieldErrors: AuthFieldErrors) {
    update({ fieldErrors });
    return Object.keys(fieldErrors).length === 0;
  }

  const actions = {
    async register() {
      const errors = registrationErrors(form);
      if (!passes(errors)) return inputs.focus(firstWrong(errors));
      if (!registrationOn || lockWait > 0) return;
      await run('register', async () => {
        const wait = await register(api, form, cooldown);
        await savePending(normalizeEmail(form.email), wait);
        update({ uncertainRegistration: false, mode: 'verify' });
      });
    },

    async login() {
      if (!passes(loginErrors(form.email, form.password)) || lockWait > 0) return;
      const email = normalizeEmail(form.email);
      await run('login', async () => {
        try {
          await api.login(email, form.password);
        } catch (error) {
          if (!(error instanceof ApiError && error.code === 'EMAIL_NOT_VERIFIED')) throw error;
          await savePending(email, 0);
          return update({
            notice: 'This account still needs email verification. Request a code to continue.',
            mode: 'verify',
          });
        }
        await finish();
      });
    },

    async verify() {
      if (!codeComplete(code) || !registrationOn || lockWait > 0) return;
      await run('verify', async () => {
        try {
          await api.verifyRiderEmail(codeEmail, code);
        } catch (error) {
          if (!(error instanceof ApiError && error.code === 'PASSWORD_RESET_REQUIRED')) throw error;
          saveEmailDraft(null).catch(() => undefined);
          const notice = authMessage(error.code);
          return update({ notice, form: { ...form, email: codeEmail }, code: '', mode: 'forgot' });
        }
        await finish();
      });
    },

    async resend() {
      if (resendWait > 0 || lockWait > 0 || !registrationOn) return;
      await run('resend', async () => {
        await savePending(codeEmail, await resendCode(api, codeEmail, cooldown));
        clearError('code');
        update({
          notice: 'A new verification code has been requested. Check your inbox and spam folder.',
        });
      });
    },

    async 'request-reset'() {
      if (!passes(onlyFailures({ email: emailError(form.email) })) || !recoveryOn || lockWait > 0) return;
      await run('request-reset', async () => {
        const wait = await requestReset(api, normalizeEmail(form.email), cooldown);
        const at = Date.now();
        update({
          resendAt: at + wait * 1000,
          now: at,
          code: '',
          newPassword: '',
          newPasswordConfirm: '',
          mode: 'reset',
          notice:
            'If an account uses this email, we’ve requested password-reset instructions. Check your inbox and spam folder.',
        });
      });
    },

    async reset() {
      const { newPassword, newPasswordConfirm } = state;
      if (!passes(resetErrors(code, newPassword, newPasswordConfirm)) || !recoveryOn || lockWait > 0) return;
      await run('reset', async () => {
        await resetPassword(api, normalizeEmail(form.email), code, newPassword);
        update({
          newPassword: '',
          newPasswordConfirm: '',
          code: '',
          form: { ...form, password: '', confirmPassword: '' },
          fieldErrors: {},
          mode: 'login',
          notice: 'Your password has been changed. Log in with your new password.',
        });
      });
    },
  } satisfies Record<RiderAuthAction, () => Promise<void>>;

  function clearError(...fields: (keyof AuthFieldErrors)[]) {
    setState((before) => {
      const fieldErrors = { ...before.fieldErrors };
      for (const field of fields) delete fieldErrors[field];
      return { ...before, fieldErrors };
    });
  }

  function type(field: keyof RiderAuthForm, text: string) {
    setState((before) => ({ ...before, form: { ...before.form, [field]: text } }));
    clearError(field);
    if (field === 'password') clearError('confirmPassword');
  }

  function typeCode(typed: string) {
    update(state.mode === 'verify' ? { code: typed, notice: '' } : { code: typed });
    clearError('code');
  }

  function go(mode: RiderAuthMode, changes: Partial<RiderAuthState> = {}) {
    if (running.current) return;
    onAttempt?.();
    update({
      error: '',
      notice: '',
      fieldErrors: {},
      retryAction: null,
      uncertainRegistration: false,
      policyFailed: null,
      code: '',
      mode,
      ...changes,
    });
  }

  function changeEmail() {
    if (running.current) return;
    go('register', { form: { ...form, email: codeEmail } });
    saveEmailDraft(null).catch(() => undefined);
    requestAnimationFrame(() => inputs.focus('email'));
  }

  /** The registration went through after all: its code came, though the answer didn't. */
  async function haveCode() {
    if (running.current) return;
    update({ error: '', retryAction: null, mode: 'verify' });
    await savePending(normalizeEmail(form.email), cooldown);
  }

  async function openPolicy(policy: Policy) {
    if (running.current || state.policyOpening) return;
    Keyboard.dismiss();
    update({ policyOpening: true, policyFailed: null });
    try {
      await Linking.openURL(REGISTRATION_POLICY_URLS[policy]);
    } catch {
      update({ policyFailed: policy });
    }
    update({ policyOpening: false });
  }

  const backs: Partial<Record<RiderAuthMode, () => void>> = {
    login: () => go('register'),
    verify: changeEmail,
    forgot: () => go('login'),
    reset: () => go('forgot'),
  };

  return {
    state,
    inputs,
    registrationOn,
    recoveryOn,
    checking: offer.checking,
    /** Whether the server has said what is switched off now. */
    offerKnown: offer.availability !== null,
    resendWait,
    lockWait,
    actions,
    back: backs[state.mode],
    update,
    type,
    typeCode,
    go,
    changeEmail,
    haveCode,
    openPolicy,
    retryConnection: offer.refreshCapabilities,
  };
}

const typedIn = ({
  fullName,
  mobile,
  declaredGender,
  email,
}: Omit<RiderAuthForm, 'password' | 'confirmPassword'>) => ({ fullName, mobile, declaredGender, email });

/** The screen where the rider goes on. */
const entered = (before: RiderAuthState, { draft, known }: AuthEntry): RiderAuthState =>
  draft
    ? {
        ...before,
        mode: 'verify',
        form: { ...before.form, ...typedIn(draft) },
        codeEmail: draft.email,
        resendAt: draft.resendAt,
        now: Date.now(),
      }
    : { ...before, mode: known ? 'login' : 'register' };

/** The field to which the rider is led. Text fields come first: the choice of a gender can't take the keyboard. */
const firstWrong = (errors: AuthFieldErrors) =>
  (['fullName', 'mobile', 'email', 'password', 'declaredGender'] as const).find((field) => errors[field]) ??
  'confirmPassword';
