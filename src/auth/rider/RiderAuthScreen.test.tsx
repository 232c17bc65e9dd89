import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, lostAnswer } from '../../core/apiError';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderAuthScreen } from './RiderAuthScreen';

const draftKey = 'vuro.rider.email-verification.v1';
const email = 'thandi@example.com';
const offered = {
  ok: true,
  enabled: true,
  registration_email_code: true,
  password_recovery_code: true,
  otp_digits: 6,
  password_min_length: 6,
  email_otp_expiration_seconds: 3600,
};

const onAuthenticated = jest.fn(async () => undefined);
let offer: object;
let api: { authRequest: jest.Mock; login: jest.Mock; verifyRiderEmail: jest.Mock };

beforeEach(async () => {
  jest.useFakeTimers();
  onAuthenticated.mockClear();
  offer = offered;
  api = {
    authRequest: jest.fn(async (path: string) =>
      path === '/health/client-auth' ? offer : { ok: true, email_verification_required: true, email },
    ),
    login: jest.fn(async () => undefined),
    verifyRiderEmail: jest.fn(async () => undefined),
  };
  await writeLocalValue(draftKey, null);
  await writeLocalValue('vuro.rider.known-account.v1', null);
});

const open = () =>
  render(
    <LayerHost>
      <RiderAuthScreen api={api as unknown as ApiClient} onAuthenticated={onAuthenticated} />
    </LayerHost>,
  );
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

async function register(gender = 'Female') {
  await type('Full Names', 'Thandi Nkosi');
  await type('Mobile Number', '082 123 4567');
  await fireEvent.press(screen.getByRole('radio', { name: gender }));
  await type('Email', ` ${email.toUpperCase()}`);
  await type('Create Password', 'sunshine');
  await type('Confirm Password', 'sunshine');
  await press('Create account');
}

const saveDraft = (sentAt: number) =>
  writeLocalValue(
    draftKey,
    JSON.stringify({
      fullName: 'Thandi Nkosi',
      mobile: '0821234567',
      declaredGender: 'FEMALE',
      email,
      sentAt,
      resendAt: sentAt + 60_000,
    }),
  );

test('a registration leaves its place on the phone, without the password', async () => {
  await open();
  await register();
  expect(screen.getByText('Resend code in 01:00')).toBeOnTheScreen();
  const saved = await readLocalValue(draftKey);
  expect(saved).toContain(email);
  expect(saved).not.toContain('sunshine');
});

test.each([
  ['Female', 'FEMALE'],
  ['Male', 'MALE'],
])('who chooses "%s" is registered so', async (choice, declared_gender) => {
  await open();
  await register(choice);
  const sent = expect.objectContaining({ declared_gender });
  expect(api.authRequest).toHaveBeenCalledWith('/v1/auth/rider/register', 'POST', sent);
});

test('a draft of yesterday is dropped', async () => {
  await saveDraft(Date.now() - 86_400_001);
  await open();
  expect(screen.getByRole('heading', { name: 'Create your account' })).toBeOnTheScreen();
  expect(await readLocalValue(draftKey)).toBeNull();
});

test('the account check runs although the session has already taken the screen away', async () => {
  await saveDraft(Date.now());
  const page = await open();
  let adopt = () => {};
  api.verifyRiderEmail.mockReturnValue(
    new Promise<void>((resolve) => {
      adopt = resolve;
    }),
  );
  await fireEvent.changeText(screen.getByTestId('email-code-0'), '123456');
  await press('Verify email');
  await press('Verifying…');
  expect(api.verifyRiderEmail.mock.calls).toEqual([[email, '123456']]);
  await page.unmount();
  await act(async () => adopt());
  expect(onAuthenticated).toHaveBeenCalledTimes(1);
  expect(await readLocalValue(draftKey)).toBeNull();
  expect(await readLocalValue('vuro.rider.known-account.v1')).toBe('1');
});

test('somebody whose address was registered twice is led to a reset code', async () => {
  await saveDraft(Date.now());
  await open();
  api.verifyRiderEmail.mockRejectedValue(new ApiError('PASSWORD_RESET_REQUIRED', 409));
  await fireEvent.changeText(screen.getByTestId('email-code-0'), '123456');
  await press('Verify email');
  expect(screen.getByText(/registered more than once/)).toBeOnTheScreen();
  await press('Send reset code');
  expect(api.authRequest).toHaveBeenLastCalledWith('/v1/auth/password/request', 'POST', { email });
});

test('after too many wrong codes the next step is in sight, and waits', async () => {
  await saveDraft(Date.now());
  await open();
  api.verifyRiderEmail.mockRejectedValue(new ApiError('AUTH_RATE_LIMITED', 429, { retryAfterSeconds: 3 }));
  await fireEvent.changeText(screen.getByTestId('email-code-0'), '123456');
  await press('Verify email');
  expect(screen.getByRole('button', { name: 'Verify email' })).toBeDisabled();
  expect(screen.getByRole('button', { name: /^Resend code in/ })).toBeDisabled();
  expect(screen.getByText(/^After the wait, ask for a new code/)).toBeOnTheScreen();
});

test('too many attempts lock the log-in until the time is over', async () => {
  await open();
  await press('Log in');
  await type('Email', email);
  await type('Password', 'wrong');
  api.login.mockRejectedValue(new ApiError('AUTH_RATE_LIMITED', 429, { retryAfterSeconds: 3 }));
  await press('Log in');
  await press('Log in');
  await press('Try again');
  expect(api.login).toHaveBeenCalledTimes(1);
  // The other steps are shut as well, and say so.
  await press('Forgot password?');
  expect(screen.getByText('Too many attempts. Please wait before trying again.')).toBeOnTheScreen();
  expect(screen.getByText('Try again in 3s.')).toBeOnTheScreen();
  await press('Back to log in');
  await act(() => jest.advanceTimersByTimeAsync(3500));
  expect(screen.queryByText(/Too many attempts/)).toBeNull();
  await press('Log in');
  expect(api.login).toHaveBeenCalledTimes(2);
});

test.each([
  ['with other rules than the app’s', { password_min_length: 8 }, /^Couldn’t check/],
  ['that has registration switched off', { enabled: false }, /^Email verification is temporarily/],
])('a server %s keeps registration closed', async (_, differs, text) => {
  offer = { ...offered, ...differs };
  await open();
  await register();
  expect(screen.getByText(text)).toBeOnTheScreen();
  expect(api.authRequest).toHaveBeenCalledTimes(1);
});

test('an answer about another address offers both ways on', async () => {
  await open();
  api.authRequest.mockResolvedValue({ ok: true, email_verification_required: true, email: 'a@b.c' });
  await register();
  expect(screen.getByText(/^We couldn’t confirm the response/)).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Try again' })).toBeEnabled();
  await press('I received a code');
  expect(screen.getByText(new RegExp(email))).toBeOnTheScreen();
});

test('whose code may have done its work, though the answer was lost, can log in at once', async () => {
  await saveDraft(Date.now());
  await open();
  api.verifyRiderEmail.mockRejectedValue(lostAnswer());
  await fireEvent.changeText(screen.getByTestId('email-code-0'), '123456');
  await press('Verify email');
  await press('Already verified? Log in');
  expect(screen.getByRole('heading', { name: 'Welcome back' })).toBeOnTheScreen();
});
