import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { learnServiceTime } from '../../core/serviceTime';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DeviceEmailRecoveryScreen } from './DeviceEmailRecoveryScreen';

type Refusal = { error: string; retry_after_seconds?: number };

const id = '0b5ade59-8f9c-4d8b-9c5d-0c8a6f0c1111';
const record = (status: string, more: object = {}) => ({
  ok: true,
  contract: 'VURO_DEVICE_EMAIL_RECOVERY_1',
  otp_digits: 6,
  email: 'Thandi@vuro.test ',
  status,
  resend_after_seconds: 0,
  request_id: status === 'NONE' ? null : id,
  expires_at: status === 'NONE' ? null : new Date(Date.now() + 60_000).toISOString(),
  email_verified: status === 'VERIFIED',
  replacement_registered: false,
  ...more,
});

let status: string;
let asked: string[];
/** What a call does in place of answering; `lost` takes effect first. */
let fails: Record<string, Refusal | 'lost'>;
let more: object;
const verified = jest.fn(async () => {});

beforeEach(() => {
  jest.useFakeTimers();
  [status, asked, fails, more] = ['NONE', [], {}, {}];
  verified.mockReset();
});

async function open(email: string | undefined = 'thandi@vuro.test') {
  const fetcher = (async (url: string) => {
    const call = url.slice(url.lastIndexOf('/') + 1);
    asked.push(call);
    const failure = fails[call];
    if (!failure || failure === 'lost') {
      if (call === 'request') status = 'CODE_SENT';
      if (call === 'verify') status = 'VERIFIED';
    }
    if (failure === 'lost') throw new TypeError('Network request failed');
    return {
      ok: !failure,
      status: failure ? 400 : 200,
      headers: new Headers(),
      text: async () => JSON.stringify(failure ?? record(status, more)),
    };
  }) as unknown as typeof fetch;
  const api = new ApiClient('https://api.test', { get: async () => null, set: async () => {} }, fetcher);
  const expires_at = Date.now() / 1000 + 36_000;
  api.session = { user: { id: 'u1', email }, access_token: 'a', refresh_token: 'r', expires_at };
  const nothing = () => {};
  await render(
    <DeviceEmailRecoveryScreen api={api} onVerified={verified} onBack={nothing} onBusy={nothing} />,
    { wrapper: LayerHost },
  );
  await pass(10);
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const button = (name: string) => screen.getByRole('button', { name });
async function press(name: string) {
  await fireEvent.press(button(name));
  await pass(10);
}
const enterCode = () => fireEvent.changeText(screen.getByTestId('email-code-0'), '123456');

test('a code is sent by itself, and a verification counts although its answer was lost', async () => {
  await open();
  screen.getByText('A verification code has been sent to your account email.');
  await enterCode();
  fails.verify = 'lost';
  await press('Verify email');
  expect(asked).toEqual(['status', 'request', 'verify', 'status']);
  expect(verified).toHaveBeenCalledTimes(1);
});

test('when the profile cannot be read after the verification, trying again leads on', async () => {
  status = 'VERIFIED';
  verified.mockRejectedValue(new ApiError('CONNECTION_INTERRUPTED'));
  await open();
  screen.getByText(/^Connection interrupted\./);
  verified.mockResolvedValue();
  const before = verified.mock.calls.length;
  await press('Try again');
  expect(verified).toHaveBeenCalledTimes(before + 1);
});

test('a wait that the backend asks for is counted down and holds everything back', async () => {
  fails.request = { error: 'AUTH_RATE_LIMITED', retry_after_seconds: 45 };
  await open();
  screen.getByText('Too many requests. Wait for the countdown before trying again.');
  screen.getByText('Try again in 45s.');
  await pass(40_000);
  expect(button('Resend code in 5s')).toBeDisabled();
  expect(button('Try again')).toBeDisabled();
  await pass(6000);
  fails = {};
  await press('Send code');
  screen.getByText('A verification code has been sent to your account email.');
});

test('whoever types a code before they may send it still reads how long that takes', async () => {
  await open();
  await enterCode();
  fails.verify = { error: 'AUTH_RATE_LIMITED', retry_after_seconds: 45 };
  await press('Verify email');
  await enterCode();
  screen.getByText('Try again in 45s.');
  await pass(46_000);
  await enterCode();
  expect(screen.queryByText(/^Too many requests/)).toBeNull();
  expect(button('Verify email')).toBeEnabled();
});

test('a code that expires meanwhile closes the boxes', async () => {
  await open();
  await enterCode();
  expect(button('Verify email')).toBeEnabled();
  await pass(60_500);
  screen.getByText('Your code has expired. Resend the code to continue.');
  expect(button('Verify email')).toBeDisabled();
  expect(button('Resend code')).toBeEnabled();
});

test.each<[string, object]>([
  ['for another account', { email: 'sipho@vuro.test' }],
  ['without its request', { request_id: null }],
  ['that claims too much', { email_verified: true }],
])('an answer %s is not believed', async (_, wrong) => {
  status = 'CODE_SENT';
  more = wrong;
  await open();
  screen.getByText('Email verification could not be loaded. Check your connection and try again.');
  expect(verified).not.toHaveBeenCalled();
});

test('a code lasts as long as the service says, on a phone that is an hour fast, too', async () => {
  const now = Date.now() - 3_600_000;
  learnServiceTime(new Date(now).toUTCString(), Date.now());
  more = { expires_at: new Date(now + 60_000).toISOString() };
  await open();
  await enterCode();
  expect(button('Verify email')).toBeEnabled();
});
