import { steadyNow } from '../platform/steadyClock';
import { appInSight, getDriverConnection, reportDriverNetwork } from './connection';

test('what fails because the app left the screen is no sign of a broken line', () => {
  jest.useFakeTimers();
  const asked = steadyNow();
  jest.advanceTimersByTime(1000);
  appInSight(false);
  reportDriverNetwork('offline', asked);
  appInSight(true);
  reportDriverNetwork('offline', asked);
  expect(getDriverConnection()).toBe('online');
  reportDriverNetwork('offline');
  expect(getDriverConnection()).toBe('offline');
});
