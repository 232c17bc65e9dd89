import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, DeviceEventEmitter } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { writeLocalValue } from '../../core/localStore';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import { SafetyCheckin } from './SafetyCheckin';

const open = { id: 'c1', signal_type: 'PROLONGED_STOP', trip: { id: 'j1', status: 'IN_PROGRESS' } };
type Listener = (state: string) => void;
// What listens since it was loaded, and what screens add.
const listeners = jest.mocked(AppState.addEventListener).mock.calls.map((call) => call[1] as Listener);
jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
  listeners.push(listener as Listener);
  return { remove: () => listeners.splice(listeners.indexOf(listener as never), 1) } as never;
});

// No two things happen in the same millisecond.
let time = Date.now();
jest.spyOn(Date, 'now').mockImplementation(() => ++time);

// Each test has a phone of its own.
beforeEach(() => writeLocalValue('vuro.driver.answered-check-in.u1', null));

async function start(checkin: object | null) {
  const backend = {
    checkin,
    respond(): object {
      backend.checkin = null;
      return { status: 'RESOLVED' };
    },
  };
  const { api } = fakeBackend({
    'GET /v1/driver/dezoruvov/checkin/active': () => backend,
    'POST /v1/driver/safety/checkin/c1/respond': () => backend.respond(),
  });
  AppState.currentState = 'active';
  await render(<SafetyCheckin api={api} activeJob="j1" onSafety={jest.fn()} />, { wrapper: LayerHost });
  return backend;
}
const poll = () => act(async () => requestScreenRefresh());
const comeBack = () =>
  act(async () => {
    for (const state of ['background', 'active'] as const) {
      AppState.currentState = state;
      for (const tell of [...listeners]) tell(state);
    }
  });

test('an answered check-in stays until its outcome was read', async () => {
  await start(open);
  await fireEvent.changeText(screen.getByLabelText('Safety PIN'), '1234');
  await fireEvent.press(screen.getByText("Confirm I'm Safe"));
  await poll();
  expect(screen.getByText('Check-In Resolved')).toBeVisible();
  await fireEvent.press(screen.getByText('Return to Trip'));
  expect(screen.queryByText('Check-In Resolved')).toBeNull();
});

test('one that was left comes back with the app, until it is over', async () => {
  const backend = await start(open);
  await act(() => DeviceEventEmitter.emit('hardwareBackPress'));
  await poll();
  expect(screen.queryByText('Are You Safe?')).toBeNull();
  await comeBack();
  expect(screen.getByText('Are You Safe?')).toBeVisible();

  await fireEvent.press(screen.getByText(/^Return to Trip/));
  backend.checkin = null;
  await comeBack();
  expect(screen.queryByText('Are You Safe?')).toBeNull();
});

test('a desk that keeps an answered check-in open has nobody asked again before whoever looks on', async () => {
  const backend = await start(open);
  await fireEvent.changeText(screen.getByLabelText('Safety PIN'), '9876');
  await fireEvent.press(screen.getByText("Confirm I'm Safe"));
  backend.checkin = open;
  await fireEvent.press(screen.getByText('Return to Trip'));
  await comeBack();
  expect(screen.queryByText('Are You Safe?')).toBeNull();
});

test('who drove on with a PIN on its way that was not recognised is asked again', async () => {
  const backend = await start(open);
  let answer = () => {};
  backend.respond = () =>
    new Promise((done) => {
      answer = () => done({ status: 'NOT_RECOGNISED' });
    });
  await fireEvent.changeText(screen.getByLabelText('Safety PIN'), '9867');
  await fireEvent.press(screen.getByText("Confirm I'm Safe"));
  await fireEvent.press(screen.getByText(/^Return to Trip/));
  expect(screen.queryByText('Are You Safe?')).toBeNull();
  await act(async () => answer());
  expect(screen.getByText('Are You Safe?')).toBeVisible();
});

test('nobody is asked about another trip than the one that runs', async () => {
  await start({ ...open, trip: { id: 'j0', status: 'IN_PROGRESS' } });
  expect(screen.queryByText('Are You Safe?')).toBeNull();
});
