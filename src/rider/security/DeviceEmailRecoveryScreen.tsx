import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { codeComplete } from '../../auth/emailCode';
import { resendSeconds } from '../../auth/rules';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { serviceTime } from '../../core/serviceTime';
import { useClock } from '../../core/useClock';
import { onForeground } from '../../device/foreground';
import { DeviceEmailRecoveryView, type RecoveryStep } from './DeviceEmailRecoveryView';
import { type DeviceCredential, prepareDeviceCredential } from './deviceCredential';
import { type DeviceEmailRecovery, deviceEmailError, deviceEmailState } from './deviceEmail';

type Props = {
  api: ApiClient;
  onVerified: () => Promise<void>;
  onBack: () => void;
  onBusy: (busy: boolean) => void;
};

const atStart = {
  code: '',
  last: null as DeviceEmailRecovery | null,
  step: 'load' as RecoveryStep | null,
  error: '',
  notice: '',
  resendAt: 0,
  lockedUntil: 0,
  /** When any of this last changed: a countdown that begins between two ticks begins at its full length. */
  changedAt: 0,
};

/** Proves by a code sent to the account's e-mail that this phone may take the place of the one before. */
export function DeviceEmailRecoveryScreen({ api, onVerified, onBack, onBusy }: Props) {
  const [state, setState] = useState(atStart);
  const change = (next: Partial<typeof atStart>) =>
    setState((before) => ({ ...before, ...next, changedAt: Date.now() }));
  const now = Math.max(useClock(500), state.changedAt);
  const [owner] = useState(() => beginAct(api));
  const shown = useRef(false);
  const running = useRef(false);
  const credential = useRef<DeviceCredential>(undefined);

  async function call(step: 'status' | 'request' | 'verify', more?: { request_id: string; code: string }) {
    const email = api.session?.user.email;
    if (!email) throw new ApiError('PROFILE_EMAIL_REQUIRED', 403);
    credential.current ??= await prepareDeviceCredential(owner.userId, { replaceUnreadable: true });
    // This phone's secret belongs to the rider who opened the page.
    owner.check();
    const path = `/v1/rider/onboarding/device/recovery/email/${step}`;
    return deviceEmailState(await api.request(path, 'POST', { ...credential.current, ...more }), email);
  }

  async function apply(answer: DeviceEmailRecovery) {
    if (!shown.current) return;
    if (answer.email_verified) return onVerified();
    change({
      last: answer,
      resendAt: Date.now() + answer.resend_after_seconds * 1000,
      ...(answer.status === 'EXPIRED' && { code: '' }),
    });
  }

  async function run(step: RecoveryStep, work: () => Promise<void>) {
    if (running.current) return;
    running.current = true;
    change({ step, error: '', notice: '' });
    onBusy(true);
    try {
      await work();
    } catch (error) {
      if (!(await settled(step)) && shown.current) fail(step, error);
    }
    running.current = false;
    if (!shown.current) return;
    change({ step: null });
    onBusy(false);
  }

  /** The step may have reached the backend although its answer was lost, or could not be used. */
  async function settled(step: RecoveryStep): Promise<boolean> {
    try {
      const fresh = await call('status');
      await apply(fresh);
      return fresh.email_verified || (step === 'send' && fresh.status === 'CODE_SENT');
    } catch {
      return false;
    }
  }

  function fail(step: RecoveryStep, error: unknown) {
    const failure = error instanceof ApiError ? error : new ApiError('DEVICE_EMAIL_UNAVAILABLE');
    const until = Date.now() + failure.retryAfterSeconds * 1000;
    change({
      error: deviceEmailError(failure),
      ...(failure.retryAfterSeconds > 0 && { lockedUntil: until }),
      ...(failure.retryAfterSeconds > 0 && step !== 'verify' && { resendAt: until }),
      ...(failure.code === 'DEVICE_EMAIL_CODE_EXPIRED' && { code: '', resendAt: 0 }),
    });
  }

  const load = async () => apply(await call('status'));

  async function request() {
    const answer = await call('request');
    change({ code: '' });
    await apply(answer);
    if (answer.status === 'CODE_SENT') {
      change({ notice: 'A verification code has been sent to your account email.' });
    }
  }

  const open = () =>
    run('load', async () => {
      const answer = await call('status');
      if (answer.status === 'NONE' && answer.resend_after_seconds === 0) await request();
      else await apply(answer);
    });

  const verify = (requestId: string) =>
    run('verify', async () => {
      const answer = await call('verify', { request_id: requestId, code: state.code });
      if (!answer.email_verified) throw new ApiError('DEVICE_EMAIL_UNAVAILABLE', 503);
      change({ code: '' });
      await apply(answer);
    });

  const opened = useEffectEvent(() => void open());
  const returned = useEffectEvent(() => void run('load', load));
  const closed = useEffectEvent(() => onBusy(false));
  useEffect(() => {
    shown.current = true;
    opened();
    const stop = onForeground(returned);
    return () => {
      shown.current = false;
      stop();
      closed();
    };
  }, []);

  const { last, code, step, error, notice, resendAt, lockedUntil } = state;
  const resendWait = resendSeconds(resendAt, now);
  const lockWait = resendSeconds(lockedUntil, now);
  const expired =
    last?.status === 'EXPIRED' ||
    (typeof last?.expires_at === 'string' && Date.parse(last.expires_at) <= serviceTime(now));
  return (
    <DeviceEmailRecoveryView
      step={step}
      error={error}
      notice={notice}
      email={api.session?.user.email ?? ''}
      code={code}
      resendWait={resendWait}
      lockWait={lockWait}
      codeExists={last?.status === 'CODE_SENT' || last?.status === 'EXPIRED'}
      expired={expired}
      // While the rider is locked out, the error shows the countdown and has to stay.
      onChange={(next) => change({ code: next, notice: '', ...(lockWait === 0 && { error: '' }) })}
      onBack={() => {
        if (running.current) return;
        Keyboard.dismiss();
        onBack();
      }}
      onVerify={() => {
        if (last?.request_id && codeComplete(code) && !expired && lockWait === 0)
          void verify(last.request_id);
      }}
      onResend={() => {
        if (resendWait === 0 && lockWait === 0) void run('send', request);
      }}
      onRetry={() => void open()}
    />
  );
}
