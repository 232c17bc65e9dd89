import {
  drivingAlertCycle,
  drivingLimitReached,
  formatDrivingTime,
  onlineCycleLabel,
  onlineSinceQualifyingRest,
  remainingDrivingSeconds,
  restCountdownSeconds,
  shouldShowDrivingAlert,
} from './drivingTime';

const received = 1_000_000;
const record = (left: unknown, { online = true, hours = 12 }: { online?: boolean; hours?: unknown } = {}) =>
  ({ runtime: { is_online: online, seconds_until_fatigue_limit: left, max_online_hours: hours } }) as never;

test.each([
  ['counts down by whole seconds while online', record(3600.7), 10_500, 3590],
  ['stands still while offline', record(3600.7, { online: false }), 10_500, 3600],
  ['never falls below nothing', record(5), 60_000, 0],
  ['ignores a clock that was set back', record(60), -9000, 60],
  ['is unknown for a damaged figure', record('3600'), 0, null],
  ['is unknown for a negative figure', record(-1), 0, null],
  ['is unknown without a record', null, 0, null],
])('the time left %s', (_, duty, after, left) => {
  expect(remainingDrivingSeconds(duty, received, received + after)).toBe(left);
});

test('without the time of its arrival, a record tells nothing and stops nobody', () => {
  const left = remainingDrivingSeconds(record(0), 0, received);
  expect([left, drivingLimitReached(left), drivingLimitReached(0)]).toEqual([null, false, true]);
});

test.each([
  [12, 7200, '10h 00m'],
  [48, 48 * 3600, '0h 00m'],
  [12, 12 * 3600 + 1, '—'],
  [48.5, 7200, '—'],
  [0, 0, '—'],
  [null, 7200, '—'],
])('of %s hours with %s seconds left, %s are used', (hours, left, label) => {
  expect(onlineCycleLabel(onlineSinceQualifyingRest(record(left, { hours }), received, received))).toBe(
    label,
  );
});

test.each([
  [new Date(received + 250).toISOString(), 1],
  [new Date(received - 5000).toISOString(), 0],
  ['soon', null],
  [null, null],
])('a rest until %s has %s seconds to go', (fatigue_unlock_at, left) => {
  const duty = { fatigue_locked_at: '2026-01-01T00:00:00Z', fatigue_unlock_at };
  expect(restCountdownSeconds({ runtime: null, duty }, received)).toBe(left);
});

test('the warning belongs to the stretch since the last rest', () => {
  const cycle = (duty: Record<string, unknown>) => drivingAlertCycle({ runtime: null, duty });
  expect(cycle({ fatigue_cycle_started_at: 'a', last_qualifying_rest_at: 'b' })).toBe('a');
  expect(cycle({ fatigue_cycle_started_at: '', last_qualifying_rest_at: 'b' })).toBe('b');
  expect(cycle({})).toBe('first-cycle');
  expect(drivingAlertCycle(null)).toBeNull();
});

test.each([
  [7200, {}, true],
  [7201, {}, false],
  [0, {}, false],
  [null, {}, false],
  [60, { online: false }, false],
  [60, { home: false }, false],
  [60, { moving: true }, false],
  [60, { seen: true }, false],
])('with %s seconds left and %j, the driver is warned: %s', (left, now, due) => {
  const { online, home, moving, seen } = { online: true, home: true, moving: false, seen: false, ...now };
  expect(shouldShowDrivingAlert(left, online, home, moving, seen)).toBe(due);
});

test.each([
  [0, '00:00:00'],
  [7199, '01:59:59'],
  [3725.9, '01:02:05'],
  [360_000, '100:00:00'],
  [-5, '00:00:00'],
  [Number.NaN, '00:00:00'],
])('%s seconds read %s', (seconds, text) => {
  expect(formatDrivingTime(seconds)).toBe(text);
});
