import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { DriverPhase7NotificationsScreen } from '../../driver/inbox/DriverNotifications';
import { DriverSafetyPhase5 } from '../../driver/safety/DriverSafetyHub';
import { LayerHost } from '../../ui/layers/LayerHost';
import { SafetyCheckin } from './SafetyCheckin';

const listeners = jest.mocked(AppState.addEventListener).mock.calls.map((call) => call[1]);
jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
  listeners.push(listener);
  return { remove: () => listeners.splice(listeners.indexOf(listener), 1) } as never;
});
// No two things happen in the same millisecond.
let time = Date.now();
jest.spyOn(Date, 'now').mockImplementation(() => ++time);

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const asked = () => screen.queryByText('Are You Safe?');

/** On a trip, before a desk that keeps its question open for a driver in danger. */
async function drive(id: string) {
  AppState.currentState = 'active';
  const trip = { id: 'j1', status: 'IN_PROGRESS' };
  const checkin = { id, status: 'OPEN', signal_type: 'PROLONGED_STOP', trip };
  const { api } = fakeBackend({
    'GET /v1/driver/dezoruvov/checkin/active': { checkin },
    'GET /v1/driver/safety/checkin/active': { checkin },
    'GET /v1/driver/phase7/notifications': {
      items: [{ key: 'n1', category: 'SAFETY', title: 'Are you okay?', target_kind: 'SAFETY', read: true }],
      unread_count: 0,
    },
    [`POST /v1/driver/safety/checkin/${id}/respond`]: { status: 'RESPONSE_RECEIVED' },
  });
  const start = () =>
    render(
      <LayerHost>
        <DriverSafetyPhase5 api={api} onHelp={jest.fn()} />
        <DriverPhase7NotificationsScreen api={api} onNavigate={jest.fn()} onTab={jest.fn()} />
        <SafetyCheckin api={api} activeJob="j1" onSafety={jest.fn()} />
      </LayerHost>,
    );
  await start();
  return start;
}

test('a check-in that was answered is not asked again by an app that the phone had ended meanwhile', async () => {
  const start = await drive('c1');
  await fireEvent.changeText(screen.getByLabelText('Safety PIN'), '9876');
  await press("Confirm I'm Safe");
  await press('Return to Trip');
  await act(async () => requestScreenRefresh());
  expect(asked()).toBeNull();
  await screen.unmount();
  await start();
  expect(asked()).toBeNull();
});

test('nor one that was answered among the safety settings', async () => {
  await drive('c2');
  await press(/^Return to Trip/);
  await press('Manage Safety PIN');
  await press('Open Pending Check-In');
  await fireEvent.changeText(screen.getByLabelText('Enter your safety PIN'), '9876');
  await press('Submit PIN');
  await press('Continue');
  await act(async () => {
    for (const state of ['background', 'active'] as const) {
      AppState.currentState = state;
      for (const tell of [...listeners]) tell(state);
    }
  });
  expect(asked()).toBeNull();
});

test('one that was put off is asked again by its notice, until it is answered', async () => {
  await drive('c3');
  await press(/^Return to Trip/);
  expect(asked()).toBeNull();
  await press('Open notification Are you okay?');
  await press('Open Check-In');
  expect(asked()).toBeVisible();
  await fireEvent.changeText(screen.getByLabelText('Safety PIN'), '9876');
  await press("Confirm I'm Safe");
  await press('Return to Trip');
  await press('Open Check-In');
  expect(asked()).toBeNull();
});
