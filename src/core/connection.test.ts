import { steadyNow } from '../platform/steadyClock';
import { appInSight, getDriverConnection, reportOffline } from './connection';

test('what fails because the app left the screen is no sign of a broken line', () => {
  jest.useFakeTimers();
  const asked = steadyNow();
  jest.advanceTimersByTime(1000);
  appInSight(false);
  reportOffline(asked);
  appInSight(true);
  reportOffline(asked);
  expect(getDriverConnection()).toBe('online');
  reportOffline();
  expect(getDriverConnection()).toBe('offline');
});
