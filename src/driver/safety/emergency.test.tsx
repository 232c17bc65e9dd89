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

async function open(answers: Parameters<typeof fakeBackend>[0]) {
  const { api, calls } = fakeBackend(answers);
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

test('an alert ends with its driver’s session: nobody else who signs in sends it', async () => {
  jest.useFakeTimers();
  let tries = 0;
  await open({
    'POST /v1/driver/safety/panic': () => {
      tries += 1;
      return noLine();
    },
  });
  for (const _ of [1, 2, 3]) await press(/^Panic button/);
  await press('Try sending the alert again');
  expect(tries).toBe(2);
  await act(() => jest.advanceTimersByTimeAsync(6000));
  expect(tries).toBe(3);
  await screen.unmount();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(tries).toBe(3);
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
