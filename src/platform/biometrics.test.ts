import { biometricsBesideLock } from './biometrics';

test.each([
  ['android', 28, 'weak'],
  ['android', 29, 'weak'],
  ['android', 30, 'strong'],
  ['ios', 18.5, 'strong'],
])('%s %d takes its own lock beside %s biometrics', (system, version, level) => {
  expect(biometricsBesideLock(system, version)).toBe(level);
});
