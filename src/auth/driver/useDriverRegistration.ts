import { useState } from 'react';
import { beginAct } from '../../core/act';
import type { UploadTarget } from '../../core/sending/signedUpload';
import type { Picture } from '../../platform/files/picture';
import { askPermission } from '../../platform/permissions';
import { openAppSettings } from '../../platform/settings';
import { useAsk } from '../../ui/layers/useAsk';
import { createInputs } from '../inputs';
import type { AuthScreenProps } from '../rider/useRiderAuth';
import { normalizeEmail, resendDelay } from '../rules';
import {
  birthDate,
  type DriverForm,
  type DriverFormErrors,
  driverFormErrors,
  emptyForm,
  givenNames,
  normalizedSaMobile,
} from './driverForm';
import { confirmSelfie, type Selfie, uploadSignedFile, uploadTarget } from './driverSelfie';
import { attachReferral, forgetOthersReferral, keepReferral } from './pendingReferral';
import { registrationMessage } from './registrationMessage';
import { useCountdown } from './useCountdown';
import { useOneRequest } from './useOneRequest';

export type DriverRegistrationScreenProps = AuthScreenProps & {
  onBackToLogin: () => void;
  /** The account exists, and only this address is still to be verified. */
  initialVerificationEmail?: string | null;
};

export type DriverRegistrationState = {
  step: 'form' | 'verify';
  form: DriverForm;
  fieldErrors: DriverFormErrors;
  selfie: Selfie | null;
  /** Taken, but not yet chosen. */
  captured: Selfie | null;
  open: 'camera' | 'selfieNote' | 'cities' | null;
  code: string;
  /** The backend has made the account: the form can no longer change its address and password. */
  created: boolean;
  /** Where the selfie still has to go. */
  pendingUpload: UploadTarget | null;
};

export const atStart: DriverRegistrationState = {
  step: 'form',
  form: emptyForm,
  fieldErrors: {},
  selfie: null,
  captured: null,
  open: null,
  code: '',
  created: false,
  pendingUpload: null,
};

const atCode = (email: string): DriverRegistrationState => ({
  ...atStart,
  step: 'verify',
  form: { ...emptyForm, email: normalizeEmail(email) },
});

export type DriverRegistration = ReturnType<typeof useDriverRegistration>;

/** From an empty form to a signed-in driver whose address is verified and whose selfie is stored. */
export function useDriverRegistration({
  api,
  onBackToLogin,
  onAuthenticated,
  onAttempt,
  initialVerificationEmail: emailToVerify,
}: DriverRegistrationScreenProps) {
  const [state, setState] = useState(() => (emailToVerify ? atCode(emailToVerify) : atStart));
  const { busy, setBusy, error, setError, run } = useOneRequest<string>(registrationMessage, onAttempt);
  const resendWait = useCountdown();
  const ask = useAsk();
  const [inputs] = useState(createInputs<keyof DriverFormErrors>);
  const { form, selfie, code, created, pendingUpload } = state;
  const email = normalizeEmail(form.email);

  const update = (changes: Partial<DriverRegistrationState>) =>
    setState((before) => ({ ...before, ...changes }));

  /** What is typed takes the complaints about it away. */
  function type(changes: Partial<DriverForm>, ...mended: (keyof DriverFormErrors)[]) {
    setState((before) => {
      const fieldErrors = { ...before.fieldErrors };
      for (const field of mended) delete fieldErrors[field];
      return { ...before, form: { ...before.form, ...changes }, fieldErrors };
    });
  }

  async function takeSelfie() {
    update({ captured: null });
    const { status } = await askPermission('camera');
    if (status === 'granted') return update({ open: 'camera' });
    const answer = await ask({
      title: 'Camera access is off',
      text: 'Enable camera access in your device settings to take your Vuro Driver profile photo. Your form details will stay on this screen.',
      answers: [
        { id: 'settings', title: 'Open Settings' },
        { id: 'later', title: 'Not now' },
      ],
    });
    if (answer === 'settings') await openAppSettings();
  }

  const keepPicture = (picture: Picture) =>
    update({ open: null, captured: { ...picture, fileName: `driver-selfie-${Date.now()}.jpg` } });

  const noPicture = (reason: string) =>
    setState((before) => ({
      ...before,
      open: null,
      fieldErrors: { ...before.fieldErrors, selfie: reason },
    }));

  function chooseSelfie() {
    setState((before) => ({
      ...before,
      selfie: before.captured,
      captured: null,
      fieldErrors: { ...before.fieldErrors, selfie: undefined },
    }));
  }

  async function finishSelfieUpload(upload: UploadTarget, photo: Selfie) {
    setBusy('Uploading selfie…');
    await uploadSignedFile(upload, photo);
    update({ pendingUpload: null });
  }

  async function submit() {
    if (busy) return;
    // The account exists, and the form no longer holds its passwords: it can't be sent again.
    if (created) return setError('Your account is created. Log in to verify your email.');
    const fieldErrors = driverFormErrors(form, selfie !== null);
    update({ fieldErrors });
    const [firstWrong] = Object.keys(fieldErrors) as (keyof DriverFormErrors)[];
    if (!selfie || firstWrong) return inputs.focus(firstWrong ?? 'selfie');
    await run('Sending code…', async () => {
      const { first, middle } = givenNames(form.names);
      const answer = await api.authRequest('/v1/auth/driver/register', 'POST', {
        first_name: first,
        middle_names: middle,
        last_name: form.lastName.trim(),
        display_name: form.displayName.trim(),
        date_of_birth: birthDate(form.dob).iso,
        mobile_number: normalizedSaMobile(form.mobile),
        email,
        password: form.password,
        confirm_password: form.confirmPassword,
        primary_operating_city_code: form.city,
        selfie_content_type: selfie.mimeType,
        selfie_file_name: selfie.fileName,
      });
      const upload = uploadTarget(answer.selfie_upload, 'SELFIE_UPLOAD_NOT_READY');
      const address = normalizeEmail(typeof answer.email === 'string' ? answer.email : email);
      void keepReferral(form.referral, address).catch(() => undefined);
      resendWait.start(resendDelay(answer.resend_after_seconds));
      update({
        created: true,
        form: { ...form, email: address, password: '', confirmPassword: '' },
        pendingUpload: upload,
        code: '',
        step: 'verify',
      });
      try {
        await finishSelfieUpload(upload, selfie);
      } catch (failure) {
        setError(
          tooLarge(failure)
            ? 'Your verification code was sent. Your selfie is too large to save: take a new one once your email is verified.'
            : 'Your verification code was sent. Continue with email verification; we’ll finish saving your selfie afterward.',
        );
      }
    });
  }

  async function retryPendingUpload() {
    if (!pendingUpload || !selfie) return;
    await run('Uploading selfie…', async () => {
      try {
        await finishSelfieUpload(pendingUpload, selfie);
        update({ code: '', step: 'verify' });
      } catch (failure) {
        if (tooLarge(failure)) throw failure;
        setError(
          'The selfie upload was interrupted again. Your account details are safe; check your connection and retry.',
        );
      }
    });
  }

  async function resend() {
    if (resendWait.seconds > 0) return;
    await run('Resending…', async () => {
      const answer = await api.authRequest('/v1/auth/email/resend', 'POST', { email });
      resendWait.start(resendDelay(answer.resend_after_seconds));
      update({ code: '' });
    });
  }

  const tell = (news: { title: string; text: string }) =>
    void ask({ ...news, answers: [{ id: 'ok', title: 'OK' }], stays: true });

  const verifyEmail = () =>
    run('Verifying…', async () => {
      await api.verifyRiderEmail(email, code, 'driver');
      const act = beginAct(api);
      // The driver is signed in and this screen is gone: what there is to say from here on lies above the new page.
      await forgetOthersReferral(email);
      const saved = await confirmSelfie(api, act, selfie).then(
        () => true,
        () => false,
      );
      // Over a slow line the selfie takes long, and somebody else may be signed in by now.
      if (!act.isCurrent()) return;
      if (!saved) tell(selfieMissing);
      const attached =
        !form.referral ||
        (await attachReferral(api, form.referral).then(
          () => true,
          () => false,
        ));
      if (!act.isCurrent()) return;
      if (!attached) tell(referralWaits);
      await onAuthenticated();
    });

  function changeEmail() {
    update({ step: 'form', code: '' });
    setError('');
  }

  return {
    state,
    inputs,
    email,
    busy,
    error,
    setError,
    resendWait: resendWait.seconds,
    update,
    type,
    takeSelfie,
    keepPicture,
    noPicture,
    chooseSelfie,
    submit,
    retryPendingUpload,
    resend,
    verifyEmail,
    changeEmail,
    onBackToLogin,
  };
}

const tooLarge = (failure: unknown) => Object(failure).code === 'SELFIE_TOO_LARGE';

/** The driver can use the account without a selfie. */
const selfieMissing = {
  title: 'Your selfie isn’t confirmed yet',
  text: 'Your email is verified and your account is ready. If your selfie is missing, your application will ask you for a new one.',
};

const referralWaits = {
  title: 'Account verified',
  text: 'Your Driver account is ready. The referral code has not yet been confirmed. VURO will retry it when you sign in.',
};
