import type { Looks } from '../../ui/look/Stage';
import { AuthCountryPicker } from '../AuthCountryPicker';
import { createInputs } from '../inputs';
import { RiderAuthView } from './RiderAuthScreen';
import { atStart, type RiderAuthState } from './riderAuthState';
import type { RiderAuth } from './useRiderAuth';

const nothing = () => undefined;
const later = async () => undefined;

const typed = {
  fullName: 'Thandi Nkosi',
  mobile: '082 123 4567',
  declaredGender: 'FEMALE',
  email: 'thandi@example.com',
  password: 'sunshine',
  confirmPassword: 'sunshine',
} as const;

const at = (
  mode: RiderAuthState['mode'],
  state: Partial<RiderAuthState> = {},
  rest: Partial<RiderAuth> = {},
) => (
  <RiderAuthView
    auth={{
      state: { ...atStart, codeEmail: typed.email, ...state, mode },
      inputs: createInputs(),
      registrationOn: true,
      recoveryOn: true,
      checking: false,
      offerKnown: true,
      resendWait: 0,
      lockWait: 0,
      actions: {
        register: later,
        login: later,
        verify: later,
        resend: later,
        'request-reset': later,
        reset: later,
      },
      back: nothing,
      update: nothing,
      type: nothing,
      typeCode: nothing,
      go: nothing,
      changeEmail: nothing,
      haveCode: later,
      openPolicy: later,
      retryConnection: later,
      ...rest,
    }}
  />
);

export default {
  opening: at('opening'),
  register: at('register'),
  'register, wrong': at('register', {
    form: { ...atStart.form, fullName: 'Thandi', mobile: '082' },
    fieldErrors: {
      fullName: 'Enter your first name and surname.',
      mobile: 'Enter a valid South African mobile number.',
      declaredGender: 'Select Male or Female.',
      email: 'Enter your email address',
      password: 'Create your password',
      confirmPassword: 'Confirm your password',
    },
  }),
  'register, sending': at('register', { form: typed, busy: 'register' }),
  'register, unsure': at('register', {
    form: typed,
    uncertainRegistration: true,
    retryAction: 'register',
    error: 'Connection interrupted. Your details are still here. Please try again.',
  }),
  'register, off': at(
    'register',
    { form: typed, policyFailed: 'privacy' },
    { registrationOn: false, offerKnown: false },
  ),
  'register, countries': (
    <>
      {at('register')}
      <AuthCountryPicker visible onClose={nothing} />
    </>
  ),
  login: at('login'),
  'login, wrong': at('login', {
    form: { ...typed, email: 'thandi' },
    fieldErrors: { email: 'Enter a valid email address.' },
  }),
  'login, locked': at(
    'login',
    {
      form: typed,
      error: 'Too many attempts. Please wait before trying again.',
      retryAction: 'login',
    },
    { lockWait: 42 },
  ),
  'login, entering': at('login', { form: typed, busy: 'login' }),
  'login, changed': at('login', {
    form: { ...typed, password: '' },
    notice: 'Your password has been changed. Log in with your new password.',
  }),
  verify: at('verify', { code: '12' }, { resendWait: 45 }),
  'verify, wrong': at('verify', {
    code: '123456',
    fieldErrors: { code: 'That code isn’t correct. Please try again.' },
    notice: 'If the code has expired, use Resend code to request a new one.',
  }),
  'verify, failed': at('verify', {
    code: '123456',
    error: 'Connection interrupted. Your details are still here. Please try again.',
    retryAction: 'verify',
  }),
  'verify, locked': at(
    'verify',
    { code: '123456', error: 'Too many attempts. Please wait before trying again.', retryAction: 'verify' },
    { lockWait: 42 },
  ),
  'verify, off': at('verify', { code: '123456' }, { registrationOn: false }),
  'verify, verifying': at('verify', { code: '123456', busy: 'verify' }),
  forgot: at('forgot', { form: typed }),
  reset: at(
    'reset',
    {
      form: typed,
      notice:
        'If an account uses this email, we’ve requested password-reset instructions. Check your inbox and spam folder.',
    },
    { resendWait: 58 },
  ),
  'reset, wrong': at('reset', {
    form: typed,
    code: '123',
    newPassword: 'sun',
    newPasswordConfirm: 'moon',
    fieldErrors: {
      code: 'Enter the six-digit code from your email.',
      password: 'Use between 6 and 256 characters.',
      confirmPassword: 'Passwords do not match.',
    },
  }),
} satisfies Looks;
