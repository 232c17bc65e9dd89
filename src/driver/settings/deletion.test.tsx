import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { Shown } from '../../ui/Shown';
import { DriverAboutPhase10 } from './DriverAbout';

AppState.currentState = 'active';
const requests = 'POST /v1/driver/phase10/deletion/requests';
const review = 'GET /v1/driver/phase10/deletion/review';
const request = { reference: 'DEL-1', status: 'Under review', submitted_at: '2027-01-01T10:00:00Z' };

const items = {
  active_trips: { verified: true, value: 'One trip is running', label: 'Trips' },
  pending_payouts: { verified: false, value: 'R0.00', label: 'Ask support' },
};

async function open() {
  const sent: Record<string, unknown>[] = [];
  const record = { ok: true, deletion: null as typeof request | null, items };
  const { api, answers } = fakeBackend({ [review]: () => record });
  answers[requests] = (body) => {
    sent.push(body as (typeof sent)[number]);
    return { ok: true, request };
  };
  const page = (shown: boolean) => (
    <Shown when={shown} rests>
      <DriverAboutPhase10 api={api} onNavigate={jest.fn()} onHelp={jest.fn()} />
    </Shown>
  );
  const { rerender } = await render(page(true));
  await press('Delete Account');
  return { sent, record, answers, show: (shown: boolean) => rerender(page(shown)) };
}
const button = (name: string) => screen.getByRole('button', { name });
const press = (name: string) => fireEvent.press(button(name));
const toConfirm = async () => {
  await press('Continue to Identity Verification');
  await fireEvent.changeText(screen.getByLabelText('Current account password'), ' secret ');
  await press('Continue to Final Confirmation');
};

test('a deletion takes a tick, the password and a last confirmation, and says what the service answered', async () => {
  const { sent } = await open();
  expect(screen.getByText('One trip is running')).toBeVisible();
  // A balance that nobody has verified doesn't read as zero.
  expect(screen.getByText('Ask support')).toBeVisible();
  expect(button('Continue to Identity Verification')).toBeDisabled();
  await fireEvent.press(screen.getByRole('checkbox'));
  await toConfirm();
  expect(sent).toEqual([]);
  await press('Confirm Account Deletion');
  expect(sent).toEqual([
    {
      request_id: expect.any(String),
      current_password: ' secret ',
      acknowledged: true,
      reason: null,
      details: null,
    },
  ]);
  expect(screen.getByText('Deletion Request Submitted')).toBeVisible();
  expect(screen.getByText('DEL-1')).toBeVisible();
});

test('after a lost answer nothing is asked again before the service has said whether it has the request', async () => {
  const { sent, record, answers } = await open();
  await fireEvent.press(screen.getByRole('checkbox'));
  await toConfirm();
  answers[requests] = 503;
  const known = answers[review] as object;
  answers[review] = 503;
  await press('Confirm Account Deletion');
  expect(screen.getByText(/^Request confirmation could not be verified/)).toBeVisible();
  expect(screen.queryByText(/No deletion request has been submitted/)).toBeNull();
  expect(button('Confirm Account Deletion')).toBeDisabled();
  await press('Cancel');
  expect(button('Continue to Identity Verification')).toBeDisabled();

  answers[review] = known;
  record.deletion = request;
  await press('Refresh Account Review');
  expect(screen.getByText('Existing Deletion Request')).toBeVisible();
  expect(button('Continue to Identity Verification')).toBeDisabled();
  expect(sent).toEqual([]);
});

test('a mistyped password is said to be wrong, and typed again', async () => {
  const { sent, answers } = await open();
  const take = answers[requests] as object;
  await fireEvent.press(screen.getByRole('checkbox'));
  await toConfirm();
  answers[requests] = () => ({ ok: false, error: 'CURRENT_PASSWORD_INCORRECT' });
  await press('Confirm Account Deletion');
  expect(screen.getByText('The current password is incorrect.')).toBeVisible();
  answers[requests] = take;
  await fireEvent.changeText(screen.getByLabelText('Current account password'), 'secret');
  await press('Continue to Final Confirmation');
  expect(screen.queryByText('The current password is incorrect.')).toBeNull();
  await press('Confirm Account Deletion');
  expect(sent).toHaveLength(1);
});

test('a request of which only the answer was lost counts as submitted', async () => {
  const { record, answers } = await open();
  await fireEvent.press(screen.getByRole('checkbox'));
  await toConfirm();
  answers[requests] = () => {
    record.deletion = request;
    throw new Error('cut');
  };
  await press('Confirm Account Deletion');
  expect(screen.getByText('Deletion Request Submitted')).toBeVisible();
  expect(screen.queryByText(/^Request confirmation could not be verified/)).toBeNull();
});

test('whoever comes back to the page after a trip sends nothing without the password', async () => {
  const { sent, show } = await open();
  await fireEvent.press(screen.getByRole('checkbox'));
  await toConfirm();
  await show(false);
  await show(true);
  const left = screen.queryByRole('button', { name: 'Confirm Account Deletion' });
  if (left) await fireEvent.press(left);
  expect(sent).toEqual([]);
});

test('once any reading has said that there is no request, the driver can ask again', async () => {
  const { answers } = await open();
  await fireEvent.press(screen.getByRole('checkbox'));
  await toConfirm();
  const known = answers[review] as object;
  Object.assign(answers, { [requests]: 503, [review]: 503 });
  await press('Confirm Account Deletion');
  await press('Cancel');
  answers[review] = known;
  await act(async () => requestScreenRefresh());
  expect(button('Continue to Identity Verification')).toBeEnabled();
});
