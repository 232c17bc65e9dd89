import type { Looks } from '../../ui/look/Stage';
import { createInputs } from '../inputs';
import { DriverRegistrationView } from './DriverRegistrationScreen';
import { driverFormErrors, emptyForm } from './driverForm';
import type { Selfie } from './driverSelfie';
import { atStart, type DriverRegistration, type DriverRegistrationState } from './useDriverRegistration';

const nothing = () => undefined;
const later = async () => undefined;

const face =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><path fill="#bcd" d="M0 0h10v10H0z"/><circle cx="5" cy="4" r="2" fill="#753"/><path fill="#246" d="M1 10c0-5 8-5 8 0z"/></svg>';
const selfie: Selfie = {
  uri: `data:image/svg+xml,${encodeURIComponent(face)}`,
  base64: '',
  mimeType: 'image/jpeg',
  fileName: 'driver-selfie-1.jpg',
};
const form = {
  ...emptyForm,
  names: 'Sipho Themba',
  lastName: 'Dlamini',
  dob: '12 / 03 / 1990',
  displayName: 'Sipho',
  mobile: '82 123 4567',
  email: 'sipho@example.com',
  password: 'sunshine',
  confirmPassword: 'sunshine',
  city: 'GQEBERHA',
  referral: 'VUROAB12CD',
};

const at = (state: Partial<DriverRegistrationState> = {}, rest: Partial<DriverRegistration> = {}) => (
  <DriverRegistrationView
    registration={{
      state: { ...atStart, form, selfie, ...state },
      inputs: createInputs(),
      email: form.email,
      busy: '',
      error: '',
      setError: nothing,
      resendWait: 0,
      update: nothing,
      type: nothing,
      takeSelfie: later,
      keepPicture: nothing,
      noPicture: nothing,
      chooseSelfie: nothing,
      submit: later,
      retryPendingUpload: later,
      resend: later,
      verifyEmail: later,
      changeEmail: nothing,
      onBackToLogin: nothing,
      ...rest,
    }}
  />
);

export default {
  form: at({ form: emptyForm, selfie: null }),
  'form, wrong': at({ form: emptyForm, selfie: null, fieldErrors: driverFormErrors(emptyForm, false) }),
  'form, filled in': at(),
  'form, sending': at({}, { busy: 'Sending code…' }),
  'form, upload to retry': at(
    {
      form: { ...form, password: '', confirmPassword: '' },
      created: true,
      pendingUpload: { signed_url: '', path: '' },
    },
    {
      error:
        'The selfie upload was interrupted again. Your account details are safe; check your connection and retry.',
    },
  ),
  preview: at({ captured: selfie }),
  'selfie note': at({ open: 'selfieNote' }),
  cities: at({ open: 'cities' }),
  verify: at({ step: 'verify', code: '12' }, { resendWait: 60 }),
  'verify, uploading': at({ step: 'verify' }, { busy: 'Uploading selfie…', resendWait: 58 }),
  'verify, upload failed': at(
    { step: 'verify', code: '123456' },
    {
      error:
        'Your verification code was sent. Continue with email verification; we’ll finish saving your selfie afterward.',
    },
  ),
} satisfies Looks;
