import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { Shown } from '../../ui/Shown';
import { DriverPhase8Password } from './DriverPassword';

const session = { access_token: 'b', refresh_token: 'c', expires_in: 3600 };
const contract = 'VURO_DRIVER_PHASE8_V1';
const path = '/v1/driver/phase8/password';

async function open() {
  const sent: unknown[] = [];
  const { api, answers } = fakeBackend({
    [`POST ${path}/session`]: (body) => {
      sent.push(body);
      return { ok: true, contract, password_confirmed: true, user: { id: 'u1' }, session };
    },
    'POST /v1/auth/password/confirm': {},
    'POST /v1/auth/password/request': {},
  });
  if (api.session) api.session.user.email = 'driver@vuro.test';
  await render(<DriverPhase8Password api={api} onNavigate={jest.fn()} />);
  return { api, answers, sent };
}
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const type = async (entries: Record<string, string>) => {
  for (const [label, text] of Object.entries(entries))
    await fireEvent.changeText(screen.getByLabelText(label), text);
};

test('a change whose answer was lost is never sent again: the new password is checked', async () => {
  const { answers, sent } = await open();
  const entries = {
    'Current Password': 'old-one',
    'New Password': 'old-one',
    'Confirm New Password': 'old-one',
  };
  await type(entries);
  await press('Save Password');
  expect(screen.getByText("Password Doesn't Meet Requirements")).toBeVisible();

  await type({ 'New Password': 'new-one', 'Confirm New Password': 'new-one' });
  answers[`POST ${path}/change`] = 400;
  await press('Save Password');
  expect(screen.queryByText('Update Status Not Confirmed')).toBeNull();
  answers[`POST ${path}/change`] = 503;
  await press('Save Password');
  expect(screen.getByRole('button', { name: 'Save Password' })).toBeDisabled();
  await type({ 'New Password': 'newer-one' });

  const holds = answers[`POST ${path}/session`] as object;
  answers[`POST ${path}/session`] = () => ({ ok: false, error: 'NEW_PASSWORD_NOT_CONFIRMED' });
  await press('Confirm Updated Password');
  // It never arrived, so it can be sent again.
  await press('Save Password');
  answers[`POST ${path}/session`] = holds;
  await press('Confirm Updated Password');
  expect(sent).toEqual([{ password: 'new-one' }]);
  expect(screen.getByText('Password Changed Successfully')).toBeVisible();
});

test('nobody finds the passwords that were typed before a trip took the screen', async () => {
  const { api } = fakeBackend({});
  const page = (shown: boolean) => (
    <Shown when={shown} rests>
      <DriverPhase8Password api={api} onNavigate={jest.fn()} />
    </Shown>
  );
  const { rerender } = await render(page(true));
  await type({ 'Current Password': 'old-one', 'New Password': 'new-one' });
  await rerender(page(false));
  await rerender(page(true));
  for (const label of ['Current Password', 'New Password'])
    expect(screen.getByLabelText(label)).toHaveProp('value', '');
});

test('a change whose answer a trip’s page covered can still be checked, though nothing typed is left', async () => {
  let lose = () => {};
  const sent: unknown[] = [];
  const { api } = fakeBackend({
    [`POST ${path}/change`]: () =>
      new Promise((_, fail) => {
        lose = () => fail(new TypeError('Network request failed'));
      }),
    [`POST ${path}/session`]: (body) => {
      sent.push(body);
      return { ok: true, contract, password_confirmed: true, user: { id: 'u1' }, session };
    },
  });
  const page = (shown: boolean) => (
    <Shown when={shown} rests>
      <DriverPhase8Password api={api} onNavigate={jest.fn()} />
    </Shown>
  );
  const { rerender } = await render(page(true));
  await type({ 'Current Password': 'old-one', 'New Password': 'new-one', 'Confirm New Password': 'new-one' });
  await press('Save Password');
  await rerender(page(false));
  await act(async () => lose());
  await rerender(page(true));
  await press('Confirm Updated Password');
  expect(sent).toEqual([{ password: 'new-one' }]);
  expect(screen.getByText('Password Changed Successfully')).toBeVisible();
});

test('a forgotten password waits until the driver is off duty, and only a confirmed reset signs out', async () => {
  const { api, answers } = await open();
  answers['GET /v1/driver/duty'] = { runtime: { is_online: true } };
  await press('Forgot your current password?');
  expect(screen.getByText('Finish Driving First')).toBeVisible();
  answers['GET /v1/driver/duty'] = { runtime: { is_online: false } };
  await press('Forgot your current password?');
  await press('Send Recovery Code');
  await type({
    'Six-digit recovery code': '123456',
    'New Password': 'new-one',
    'Confirm New Password': 'new-one',
  });
  await press('Reset Password');
  expect(screen.getByText('Recovery Not Confirmed')).toBeVisible();
  expect(api.session).not.toBeNull();
  answers['POST /v1/auth/password/confirm'] = { password_reset: true };
  await press('Reset Password');
  expect(api.session).toBeNull();
});

test('a phone that fills in both new passwords at once loses neither', async () => {
  await open();
  const labels = ['New Password', 'Confirm New Password'];
  await act(async () => {
    for (const label of labels) screen.getByLabelText(label).props.onChangeText('new-one');
  });
  for (const label of labels) expect(screen.getByLabelText(label)).toHaveDisplayValue('new-one');
});
