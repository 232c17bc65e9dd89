import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverAuthScreen } from './DriverAuthScreen';

test.each([
  ['EMAIL_CODE_INCORRECT', ['email-code-0']],
  ['PASSWORD_REQUIREMENTS_NOT_MET', []],
])('a new password that fails for %s brings the focus to %j', async (error, focused) => {
  const { api } = fakeBackend({
    'POST /v1/auth/password/request': {},
    'POST /v1/auth/password/confirm': () => ({ ok: false, error }),
  });
  await render(<DriverAuthScreen api={api} onAuthenticated={async () => {}} />, { wrapper: LayerHost });
  const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
  await press('Forgot password');
  await fireEvent.changeText(screen.getByLabelText('Email address'), 'sipho@example.com');
  await press('Send reset code');
  await fireEvent.changeText(screen.getByTestId('email-code-0'), '123456');
  await fireEvent.changeText(screen.getByLabelText('New password'), 'long enough');
  await fireEvent.changeText(screen.getByLabelText('Confirm new password'), 'long enough');
  const focus = jest.spyOn(TextInput.prototype, 'focus').mockClear();
  await press('Reset password');
  await act(async () => {});
  expect(focus.mock.contexts.map(({ props }) => props.testID)).toEqual(focused);
});

test('once a log-in is over its code can’t be sent again, and the way back keeps the address', async () => {
  const { api } = fakeBackend({
    'POST /v1/auth/driver/login/start': {
      contract: 'VURO_DRIVER_LOGIN_OTP_1',
      email: 'sipho@example.com',
      challenge_token: 'c1',
      otp_digits: 6,
    },
    'POST /v1/auth/driver/login/verify': () => ({ ok: false, error: 'DRIVER_LOGIN_CHALLENGE_INVALID' }),
  });
  await render(<DriverAuthScreen api={api} onAuthenticated={async () => {}} />, { wrapper: LayerHost });
  const button = (name: string) => screen.getByRole('button', { name });
  await fireEvent.changeText(screen.getByLabelText('Email address'), 'sipho@example.com');
  await fireEvent.changeText(screen.getByLabelText('Password'), 'sunshine');
  await fireEvent.press(button('Log in'));
  await fireEvent.changeText(await screen.findByTestId('email-code-0'), '123456');
  await fireEvent.press(button('Verify email'));
  const again = await screen.findByRole('button', { name: 'Log in again' });
  expect(button('Verify email')).toBeDisabled();
  await fireEvent.press(again);
  expect(screen.getByLabelText('Email address')).toHaveDisplayValue('sipho@example.com');
});
