import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { backInForeground } from '../../device/foreground';
import { openPhoneSecuritySettings } from '../../device/phoneLock';
import { randomUUID, sha256 } from '../../platform/crypto';
import type { Picture } from '../../platform/files/picture';
import { askPermission, readPermission } from '../../platform/permissions';
import { askScreenLock, hasScreenLock } from '../../platform/screenLock';
import { openAppSettings } from '../../platform/settings';
import { prepareDeviceCredential, readDeviceCredential } from './deviceCredential';
import { profileError } from './profileError';
import { loadProfileSetup, type ProfileSetup, validateProfileSetup } from './profileSetup';
import type { SecureProfileState } from './secureProfileState';

/** The id names the upload: under the same one the backend shows the photo that it kept. */
type Capture = { id: string; picture: Picture };

type Page = {
  setup: ProfileSetup;
  state: SecureProfileState;
  reason: string;
  busy: boolean;
  capture: Capture | null;
  cameraOpen: boolean;
  recovering: boolean;
  dialog: 'help' | 'camera' | null;
};

const states = { SAVED: 'device', MISSING: 'photo', REJECTED: 'rejected' } as const;
const savedScreen = ({ photo, device }: ProfileSetup) =>
  device.recovery_required ? 'recovery' : states[photo.status];
const hasPhoto = ({ setup }: Page) => setup.photo.status === 'SAVED';
const keeps = ({ photo }: ProfileSetup, { id }: Capture) => photo.status === 'SAVED' && photo.id === id;

/** On a slow line a photo takes its time. */
const uploadTime = 180_000;
const path = '/v1/rider/onboarding';

export type SecureProfileProps = {
  api: ApiClient;
  initial: ProfileSetup;
  onComplete: () => Promise<void>;
  onSaved?: (setup: ProfileSetup) => void;
};

/**
 * The steps to a photo and a phone that belong to the rider. One runs at a time, and what may have taken effect
 * without an answer is settled by reading the setup again, never by sending it again.
 */
export function useSecureProfile({ api, initial, onComplete, onSaved }: SecureProfileProps) {
  const [page, setPage] = useState<Page>(() => ({
    setup: initial,
    state: savedScreen(initial),
    reason: initial.photo.reason ?? '',
    busy: false,
    capture: null,
    cameraOpen: false,
    recovering: false,
    dialog: null,
  }));
  // The page belongs to whoever it was opened for, and its steps may outlast it.
  const [owner] = useState(() => beginAct(api));
  const running = useRef(false);
  const shown = useRef(false);

  function change(next: Partial<Page> | ((now: Page) => Partial<Page>)) {
    if (shown.current) setPage((now) => ({ ...now, ...(typeof next === 'function' ? next(now) : next) }));
  }

  function keep(setup: ProfileSetup) {
    change({ setup });
    if (shown.current) onSaved?.(setup);
  }

  async function apply(setup: ProfileSetup) {
    if (!shown.current) return;
    keep(setup);
    change({ reason: setup.photo.reason ?? '', state: setup.completed ? 'device' : savedScreen(setup) });
    if (setup.completed) await onComplete();
  }

  const load = async () => apply(await loadProfileSetup(api));
  const reread = () => loadProfileSetup(api).catch(() => null);

  async function single(step: () => Promise<void>) {
    if (running.current) return;
    running.current = true;
    change({ busy: true });
    try {
      await step();
    } catch (error) {
      change((now) => ({
        state: hasPhoto(now) ? 'binding-error' : 'capture-error',
        reason: profileError(error),
      }));
    }
    running.current = false;
    change({ busy: false });
  }

  const noPicture = (reason: string) =>
    change((now) => ({
      cameraOpen: false,
      reason,
      state: now.capture ? 'review' : hasPhoto(now) ? 'device' : 'capture-error',
    }));

  function signedInUser(): string {
    owner.check();
    return owner.userId;
  }

  async function openCamera() {
    change({ reason: '' });
    try {
      // An earlier selfie stays until there is a new one.
      if (await cameraAllowed()) return change({ cameraOpen: true });
    } catch (error) {
      return noPicture(profileError(error));
    }
    change((now) =>
      hasPhoto(now)
        ? {
            capture: null,
            state: 'device',
            reason: 'Camera access is off. Your saved photo is kept.',
            dialog: 'camera',
          }
        : { capture: null, state: 'permission' },
    );
  }

  async function savePhoto() {
    const { capture } = page;
    if (!capture) return;
    change({ state: 'uploading', reason: '' });
    try {
      const credential = await readDeviceCredential(signedInUser());
      const body = { ...credential, capture_id: capture.id, image_base64: capture.picture.base64 };
      const answer = await api.request(`${path}/photo`, 'POST', body, { timeout: uploadTime });
      const setup = validateProfileSetup(answer);
      if (!keeps(setup, capture)) throw new Error('Your photo save was not confirmed. Retry to check it.');
      await apply(setup);
      change({ capture: null });
    } catch (error) {
      const fresh = await reread();
      if (fresh && keeps(fresh, capture)) {
        change({ capture: null });
        return apply(fresh);
      }
      if (fresh) keep(fresh);
      // Another phone was linked meanwhile: no photo from this one is taken until that is settled.
      if (fresh?.device.recovery_required) change({ capture: null, state: 'recovery' });
      else change({ state: 'upload-error' });
      change({ reason: profileError(error) });
    }
  }

  async function enableDevice() {
    change({ reason: '', state: 'authenticating' });
    try {
      const answer = (await hasScreenLock()) ? await askScreenLock(lockPrompt) : 'none';
      await backInForeground();
      if (answer === 'none') return change({ state: 'no-lock' });
      if (answer === 'refused') {
        return change({
          state: 'cancelled',
          reason: 'Your phone did not approve this step. Try again when you are ready.',
        });
      }
      change({ state: 'binding' });
      await apply(await bindDevice(api, signedInUser()));
    } catch (error) {
      const fresh = await reread();
      if (fresh?.completed) return apply(fresh);
      const recovery = fresh?.device.recovery_required;
      if (recovery) keep(fresh);
      change({ state: recovery ? 'recovery' : 'binding-error', reason: profileError(error) });
    }
  }

  async function recoverDevice() {
    const { photo, device } = page.setup;
    if (device.registered || device.recovery_required || device.recovery_status === 'PENDING') {
      return change((now) =>
        now.state === 'recovery'
          ? { reason: '', recovering: true }
          : { reason: '', state: 'recovery', capture: null },
      );
    }
    // No phone is linked to the account, so a saved credential that can't be read may go: no step would work with it.
    await prepareDeviceCredential(signedInUser(), { replaceUnreadable: true });
    change({
      state: page.capture ? 'review' : states[photo.status],
      reason: 'No previous phone needs replacement. Continue with your profile setup on this phone.',
    });
  }

  async function openSettings() {
    try {
      await (page.state === 'no-lock' ? openPhoneSecuritySettings() : openAppSettings());
    } catch {
      change({ reason: 'Open your phone settings manually, then return to the app.' });
    }
  }

  /** Says whether the press on the phone's back button was used. */
  function goBack(recoveryBusy: boolean): boolean {
    if (page.recovering) {
      if (!recoveryBusy) change({ recovering: false });
      return true;
    }
    if (running.current) return true;
    if (page.cameraOpen) {
      change({ cameraOpen: false });
      return true;
    }
    if (page.capture) {
      change({ capture: null, reason: '', state: hasPhoto(page) ? 'device' : 'photo' });
      return true;
    }
    if (page.state !== 'permission' && page.state !== 'capture-error') return false;
    change({ state: 'photo', reason: '' });
    return true;
  }

  const returned = useEffectEvent(() => {
    if (!page.recovering && !page.capture) void single(load);
  });
  const left = useEffectEvent(() => change({ cameraOpen: false }));
  useEffect(() => {
    shown.current = true;
    let before = AppState.currentState;
    const listening = AppState.addEventListener('change', (now) => {
      if (now !== 'active') left();
      else if (before !== 'active') returned();
      before = now;
    });
    return () => {
      shown.current = false;
      listening.remove();
    };
  }, []);

  return {
    page,
    refresh: () => void single(load),
    openCamera: () => void single(openCamera),
    pictureTaken: (picture: Picture) =>
      change({ capture: { id: randomUUID(), picture }, cameraOpen: false, reason: '', state: 'review' }),
    noPicture,
    savePhoto: () => void single(savePhoto),
    enableDevice: () => void single(enableDevice),
    recoverDevice: () => void single(recoverDevice),
    openSettings: () => void openSettings(),
    goBack,
    closeCamera: () => change({ cameraOpen: false }),
    showDialog: (dialog: Page['dialog']) => change({ dialog }),
    endRecovery: () => change({ recovering: false }),
    async recovered() {
      await load();
      change({ recovering: false });
    },
  };
}

const lockPrompt = {
  message: 'Enable device security',
  fallback: 'Use device passcode',
  cancel: 'Cancel',
};

async function cameraAllowed(): Promise<boolean> {
  if ((await readPermission('camera')).status === 'granted') return true;
  const { status } = await askPermission('camera');
  await backInForeground();
  return status === 'granted';
}

/** The backend first sees only a digest of the secret, then the secret together with its own challenge. */
async function bindDevice(api: ApiClient, userId: string): Promise<ProfileSetup> {
  const credential = await prepareDeviceCredential(userId);
  const { challenge_id, nonce } = await api.request(`${path}/device/challenge`, 'POST', {
    device_id: credential.device_id,
    secret_hash: await sha256(credential.device_secret),
  });
  if (!challenge_id || !nonce) throw new Error('Device binding could not be started. Please try again.');
  const body = { ...credential, challenge_id, nonce };
  const setup = validateProfileSetup(await api.request(`${path}/device/confirm`, 'POST', body));
  if (!setup.completed) throw new Error('Device binding has not been confirmed. Please try again.');
  return setup;
}
