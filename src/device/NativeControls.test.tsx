import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { Shown } from '../ui/Shown';
import { NativeControls } from './NativeControls';

const mockTracking = {
  status: async () => ({ enabled: true, running: true }),
  enable: jest.fn(async () => {}),
  reconcile: jest.fn(async () => {}),
};
let mockHear = (_: string) => {};
jest.mock('./driverBackground', () => ({
  supportsDriverBackground: true,
  trackingStatus: () => mockTracking.status(),
  enableDriverBackground: () => mockTracking.enable(),
  reconcileDriverBackground: () => mockTracking.reconcile(),
}));
jest.mock('./pushRegistration', () => ({
  supportsPush: true,
  notificationStatus: async () => ({ enabled: true, registered: true, permission: true }),
  enableNotifications: () => Promise.reject(new Error('No line.')),
  sendNotificationTest: async () => {},
}));
jest.mock('./listenForNotifications', () => ({
  followRegistration: (onProblem: typeof mockHear) => {
    mockHear = onProblem;
    return () => {};
  },
}));

AppState.currentState = 'active';
const hear = (problem: string) => act(async () => mockHear(problem));

test('what is wrong with notifications is said until it is mended, and no longer', async () => {
  await render(<NativeControls />);
  await fireEvent.press(screen.getByText('Send test notification'));
  expect(screen.getByText(/^Test alert queued/)).toBeTruthy();
  await hear('Notification registration needs attention.');
  expect(screen.getByText(/needs attention/)).toBeTruthy();
  await hear('');
  expect(screen.queryByText(/needs attention/)).toBeNull();
  await fireEvent.press(screen.getByText('Refresh notification registration'));
  expect(screen.getByText('No line.')).toBeTruthy();
  await hear('');
  expect(screen.queryByText('No line.')).toBeNull();
});

test('a driver who has allowed the position is not asked again', async () => {
  await render(<NativeControls />);
  await fireEvent.press(screen.getByText('Check background location'));
  expect([mockTracking.enable.mock.calls.length, mockTracking.reconcile.mock.calls.length]).toEqual([0, 1]);
});

test('a tracking record that can’t be read hides nothing of the notifications', async () => {
  mockTracking.status = () => Promise.reject(new Error('The key was lost.'));
  await render(<NativeControls />);
  expect(screen.getByText('This phone is registered for ride alerts.')).toBeTruthy();
  expect(screen.getByText('Enable background location')).toBeTruthy();
});

test('the phone is asked only while the controls show, and then at once', async () => {
  const status = jest.fn(async () => ({ enabled: true, running: true }));
  mockTracking.status = status;
  const page = (shown: boolean) => (
    <Shown when={shown}>
      <NativeControls />
    </Shown>
  );
  const { rerender } = await render(page(false));
  expect(status).not.toHaveBeenCalled();
  await rerender(page(true));
  expect(status).toHaveBeenCalled();
});
