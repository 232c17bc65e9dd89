/*
 * Takes the password page through a refused, a lost and a slow change, and through a reset by
 * code, with a table of plain form checks beside them. `open` renders the page on a fake backend
 * and returns its `answers`, which the tests replace between presses to decide how the next
 * request ends. Inputs and buttons are found by their labels, so a changed label breaks these
 * tests.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { useHeldOpen } from '../../core/resting';
import { LayerHost } from '../../ui/layers/LayerHost';
import { passwordFieldsValid } from './passwordForm';
import { RiderPassword } from './RiderPassword';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Fields are filled one after another, each awaited, so that a change is rendered before the next
 * one.
 */
const type = async (entries: Record<string, string>) => {
  for (const [label, text] of Object.entries(entries))
    await fireEvent.changeText(screen.getByLabelText(label), text);
};

/**
 * The e-mail address has to be on the session before the page renders.
 */
async function open(answers: Parameters<typeof fakeBackend>[0]) {
  const backend = fakeBackend(answers);
  if (backend.api.session) backend.api.session.user.email = 'thandi@vuro.test';
  const onBack = jest.fn();
  await render(
    <LayerHost>
      <RiderPassword api={backend.api} onBack={onBack} />
    </LayerHost>,
  );
  return { ...backend, onBack };
}

// Covers both ends of the length: five characters are too few, 256 still pass, 257 don't. The
// expected names stand in the order in which the fields are checked. The last row shows that an
// empty current password is fine where none is needed.
test.each([
  ['', 'abcde', 'abc', true, ['current', 'password', 'confirm']],
  ['abcdef', 'abcdef', 'abcdef', true, ['password']],
  ['abcdef', 'x'.repeat(256), 'x'.repeat(256), true, []],
  ['', 'x'.repeat(257), 'x'.repeat(257), false, ['password']],
  ['', 'abcdef', 'abcdef', false, []],
])('the form "%s", "%s", "%s"', (current, password, confirm, needsCurrent, wrong) => {
  expect(Object.keys(passwordFieldsValid({ current, password, confirm }, { needsCurrent }))).toEqual(wrong);
});

test('a refused change keeps what was typed; one whose answer was lost is only asked about', async () => {
  // A 400 is a clear refusal: nothing was changed, so the form stays filled in for another try.
  const { answers, calls } = await open({ 'POST /v1/me/password/change': 400 });
  await type({ 'Current password': 'old one', 'New password': 'new one', 'Confirm new password': 'new one' });
  await press('Save password');
  expect(screen.getByLabelText('Current password').props.value).toBe('old one');

  // After a 503 nobody knows whether the change went through, so the form gives way to a check of
  // the new password.
  answers['POST /v1/me/password/change'] = 503;
  await press('Save password');
  expect(screen.queryByLabelText('Current password')).toBeNull();
  answers['POST /v1/me/password/session'] = 400;
  await press('Check new password');
  await press('Return to password form');
  expect(screen.getByLabelText('New password').props.value).toBe('');
  // One for the refusal and one for the lost answer: checking the new password must not send the
  // change again.
  expect(calls.filter((call) => call.endsWith('/change'))).toHaveLength(2);
});

test('nobody leaves while a new password is on its way', async () => {
  // Rendered on its own, outside the page, to see that the page's hold reaches whoever else reads
  // it.
  const { result: held } = await renderHook(useHeldOpen);
  // The promise stays open until the test resolves it, which keeps the save under way for as long
  // as needed.
  const { promise: answer, resolve } = Promise.withResolvers<object>();
  const { onBack } = await open({ 'POST /v1/me/password/change': () => answer });
  await type({ 'Current password': 'old one', 'New password': 'new one', 'Confirm new password': 'new one' });
  await press('Save password');
  await press('Back to Settings');
  expect(onBack).not.toHaveBeenCalled();
  expect(held.current).toBe(true);
  await act(async () => resolve({}));
  expect(held.current).toBe(false);
  await press('Back to Settings');
  expect(onBack).toHaveBeenCalled();
});

test('a forgotten password is reset by a code, and whoever leaves then signs in anew', async () => {
  // The wait before another code runs on a timer, which the test moves on by hand.
  jest.useFakeTimers();
  const { api, answers, onBack } = await open({
    'GET /health/client-auth': { password_recovery_code: true },
    'POST /v1/auth/password/request': { ok: true, resend_after_seconds: 10 },
    'POST /v1/auth/password/confirm': { ok: true },
  });
  await press('Forgot current password');
  await press('Send reset code');
  // The backend asked for 10 seconds, yet the button waits 30: the shorter wait isn't taken over.
  expect(screen.getByRole('button', { name: 'Request another code in 30s' })).toBeDisabled();
  await act(async () => jest.advanceTimersByTime(30_000));
  expect(screen.getByRole('button', { name: 'Resend reset code' })).toBeEnabled();

  const code = 'Six-digit password reset code';
  // Without the space and the dash only five digits are left, so the page asks for six.
  await type({ 'New password': 'new one', 'Confirm new password': 'new one', [code]: '12 34-5' });
  await press('Reset password');
  expect(screen.getByText('Enter the six-digit code from your email.')).toBeVisible();
  // Separators don't matter: this comes to 123456 and is sent. The answer says `ok` but not
  // `password_reset`, which isn't enough to call the password reset.
  await type({ [code]: '12 34-56' });
  await press('Reset password');
  expect(screen.getByText(/^Your password reset is unconfirmed/)).toBeVisible();
  expect(screen.getByLabelText(code).props.value).toBe('');

  answers['POST /v1/auth/password/confirm'] = { ok: true, password_reset: true };
  await type({ [code]: '123456' });
  await press('Reset password');
  await press('Return to sign in');
  // After a reset the way out ends the session instead of going back to the settings, so `onBack`
  // stays unused.
  expect(api.session).toBeNull();
  expect(onBack).not.toHaveBeenCalled();
  jest.useRealTimers();
});
