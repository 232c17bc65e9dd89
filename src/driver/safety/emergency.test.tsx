import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, Linking } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { lastPosition } from '../../platform/location';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverEmergencyScreen } from './DriverEmergencyScreen';

jest.mock('../../platform/location', () => ({
  lastPosition: jest.fn(async () => ({ lat: -25.7, lng: 28.2, accuracy: 10, takenAt: Date.now() })),
}));
const link = jest.spyOn(Linking, 'openURL').mockResolvedValue();
beforeEach(() => link.mockClear());

const noLine = () => {
  throw new Error('no line');
};
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

/** Each test has a driver of its own, as an alert that hasn’t arrived goes on when the app opens again. */
async function open(answers: Parameters<typeof fakeBackend>[0]) {
  const { api, calls } = fakeBackend(answers, expect.getState().currentTestName);
  const props = { api, visible: true, onClose: jest.fn(), onAddContact: jest.fn() };
  await render(<DriverEmergencyScreen {...props} />, { wrapper: LayerHost });
  return calls;
}

test('without a line the page says that nothing was sent, and 112 and the contacts of the last reading are there', async () => {
  const thabo = { id: 'c1', contact_name: 'Thabo', phone: '+27 (0)82 123-4567?x', email: null };
  await open({
    'GET /v1/me/trusted-contacts': { contacts: [thabo, { ...thabo, id: 'c2', is_active: false }] },
  });
  await screen.unmount();

  await open({
    'GET /v1/me/trusted-contacts': noLine,
    'GET /v1/driver/duty': noLine,
    'GET /v1/driver/safety/panic': noLine,
    'POST /v1/driver/safety/panic': noLine,
  });
  for (const _ of [1, 2, 3]) await press(/^Panic button/);
  expect(screen.getByText('Alert not delivered. Try again or call emergency services.')).toBeVisible();
  await press('Call Emergency Services');
  await press('Alert Trusted Contacts');
  const sms = screen.getByRole('button', { name: 'Send SMS' });
  // A thumb that trembles.
  await act(async () => {
    sms.props.onClick();
    sms.props.onClick();
  });
  const message = [
    'I need help. This is an emergency message from my VURO Driver app.',
    'My recent location: https://maps.google.com/?q=-25.7,28.2',
    'Please contact me.',
  ];
  expect(link.mock.calls).toEqual([
    ['tel:112'],
    [`sms:+27821234567?body=${encodeURIComponent(message.join('\n'))}`],
  ]);

  // Hours later the phone doesn't know where it is.
  jest.mocked(lastPosition).mockResolvedValue(null);
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000);
  await press('Send SMS');
  expect(link.mock.lastCall?.[0]).toContain(encodeURIComponent('My location is unavailable.'));
  clock.mockRestore();
  await press('Back');
  expect(screen.getByText('Alert not delivered. Try again or call emergency services.')).toBeVisible();
});

test('who taps while their sign-in is still under way sends the alert as soon as they are signed in', async () => {
  const { api, calls } = fakeBackend({
    'POST /v1/driver/safety/panic': { incident: { id: 'i1', status: 'OPEN' } },
  });
  const { session } = api;
  await api.clear();
  const page = (signedOut: boolean) => (
    <DriverEmergencyScreen {...{ api, signedOut }} visible onClose={jest.fn()} onAddContact={jest.fn()} />
  );
  await render(page(true), { wrapper: LayerHost });
  for (const _ of [1, 2, 3]) await press(/^Panic button/);
  expect(calls).toEqual([]);
  api.session = session;
  await screen.rerender(page(false));
  expect(await screen.findByText('Alert received by Vuro')).toBeVisible();
});

test.each([
  { name: 'goes on once the driver opens it again', ends: 'app', back: 'u1', arrives: 1 },
  { name: 'goes on once the driver has signed in again', ends: 'session', back: 'u1', arrives: 1 },
  { name: 'is never sent by whoever signs in next', ends: 'session', back: 'u2', arrives: 0 },
])('an alert that hasn’t arrived as the $ends ends $name', async ({ ends, back, arrives }) => {
  jest.useFakeTimers();
  const lost = 'POST /v1/driver/safety/panic';
  const { api, answers } = fakeBackend({ [lost]: noLine });
  const page = <DriverEmergencyScreen api={api} visible onClose={jest.fn()} onAddContact={jest.fn()} />;
  await render(page, { wrapper: LayerHost });
  for (const _ of [1, 2, 3]) await press(/^Panic button/);
  if (ends === 'session') {
    await api.clear();
    await press('Try sending the alert again');
    await act(() => jest.advanceTimersByTimeAsync(20_000));
  }
  await screen.unmount();
  let tries = 0;
  answers[lost] = () => {
    tries += 1;
    return { incident: { id: 'i1', status: 'OPEN' } };
  };
  await jest.advanceTimersByTimeAsync(60_000);
  expect(tries).toBe(0);
  const again = fakeBackend(answers, back);
  const next = (
    <DriverEmergencyScreen api={again.api} visible={false} onClose={jest.fn()} onAddContact={jest.fn()} />
  );
  await render(next, { wrapper: LayerHost });
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(tries).toBe(arrives);
  jest.useRealTimers();
});

test('an alert that hasn’t arrived goes out again as its driver leaves the app', async () => {
  AppState.currentState = 'active';
  const listen = jest.spyOn(AppState, 'addEventListener');
  const alert = 'POST /v1/driver/safety/panic';
  const calls = await open({ [alert]: 503 });
  for (const _ of [1, 2, 3]) await press(/^Panic button/);
  await act(async () => {
    for (const [, hear] of listen.mock.calls) hear('background');
  });
  expect(calls.filter((call) => call === alert)).toHaveLength(2);
});

test('an alert sent by mistake is reported once, and stays open', async () => {
  const incident = { id: 'i1', status: 'OPEN' };
  await open({
    'GET /v1/driver/safety/panic': { incident },
    'POST /v1/driver/safety/panic/i1/accidental': {
      incident: { ...incident, accidental_at: '2027-01-01T10:00:00Z' },
    },
  });
  expect(screen.queryByRole('button', { name: /^Panic button/ })).toBeNull();
  await press('Sent by mistake?');
  expect(screen.getByRole('button', { name: 'Accidental activation reported' })).toBeDisabled();
  expect(screen.getByText('Alert received by Vuro')).toBeVisible();
});
