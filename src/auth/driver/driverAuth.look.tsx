import type { Looks } from '../../ui/look/Stage';
import { DriverAuthView } from './DriverAuthScreen';
import { atStart, type DriverAuth, type DriverAuthState } from './useDriverAuth';

const nothing = () => undefined;
const later = async () => undefined;

const typed = {
  email: 'sipho@example.com',
  challengeEmail: 'sipho@example.com',
  challengeToken: 'c1',
  password: 'sunshine',
};

const at = (
  step: DriverAuthState['step'],
  state: Partial<DriverAuthState> = {},
  rest: Partial<DriverAuth> = {},
) => (
  <DriverAuthView
    auth={{
      state: { ...atStart, ...typed, ...state, step },
      busy: '',
      error: '',
      resendWait: 0,
      update: nothing,
      type: nothing,
      submitLogin: later,
      verify: later,
      resend: later,
      requestReset: later,
      resetPassword: later,
      changeEmail: nothing,
      openForgot: nothing,
      backToLogin: nothing,
      backToForgot: nothing,
      openTerms: later,
      onGetStarted: nothing,
      onSafetyPolicy: undefined,
      ...rest,
    }}
  />
);

export default {
  login: at('login', { email: '', password: '' }),
  'login, wrong': at('login', {
    email: 'sipho',
    password: '',
    fieldErrors: { email: 'Enter a valid email address.', password: 'Enter your password.' },
  }),
  'login, refused': at('login', {}, { error: 'This account is not registered as a Vuro Driver.' }),
  'login, sending': at('login', {}, { busy: 'login' }),
  'login, changed': at('login', {
    password: '',
    info: 'Your password has been changed. Log in with your new password.',
  }),
  verify: at('verify', { code: '12' }, { resendWait: 45 }),
  'verify, expired': at(
    'verify',
    { code: '123456', challengeToken: '' },
    { error: 'Your verification session has expired. Log in again to continue.' },
  ),
  'verify, verifying': at('verify', { code: '123456' }, { busy: 'verify' }),
  'verify, resending': at('verify', {}, { busy: 'resend' }),
  forgot: at('forgot', { email: '', fieldErrors: { email: 'Enter your email address.' } }),
  'forgot, sending': at('forgot', {}, { busy: 'request-reset' }),
  reset: at(
    'reset',
    {
      info: 'If an account uses this email, we requested a password reset code. Check your inbox and spam folder.',
    },
    { resendWait: 58 },
  ),
  'reset, wrong': at(
    'reset',
    { code: '123456', newPassword: 'sunshine', confirmation: 'sun' },
    { error: 'Passwords do not match.' },
  ),
} satisfies Looks;
