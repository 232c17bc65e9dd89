import {
  type SchedulePolicy,
  scheduleAt,
  serviceParts,
  serviceTimeLabel,
  suggestedSchedule,
  validateSchedulePolicy,
} from './schedule';

const policy: SchedulePolicy = { enabled: true, minimum_lead_minutes: 30, maximum_advance_days: 30 };
const now = Date.parse('2026-02-10T08:00:00Z');

test.each<[object, boolean]>([
  [{}, true],
  [{ minimum_lead_minutes: 1440, maximum_advance_days: 365 }, true],
  [{ service_timezone: '', utc_offset_minutes: null }, true],
  [{ service_timezone: 'Africa/Johannesburg', utc_offset_minutes: 120 }, true],
  [{ service_timezone: 'Africa/Maputo' }, false],
  [{ utc_offset_minutes: 60 }, false],
  [{ minimum_lead_minutes: 0 }, false],
  [{ minimum_lead_minutes: 30.5 }, false],
  [{ maximum_advance_days: 366 }, false],
  [{ enabled: 'yes' }, false],
])('a policy with %j is accepted: %s', (change, good) => {
  const read = () => validateSchedulePolicy({ ...policy, ...change });
  if (good) expect(read()).toMatchObject(change);
  else expect(read).toThrow('The scheduling rules could not be confirmed. Refresh and try again.');
});

const invalid = 'Choose a valid pickup date and time.';
test.each<[string, string, string, SchedulePolicy?]>([
  ['2026-02-10', '10:30', '2026-02-10T08:30:00.000Z'],
  ['2026-02-11', '00:30', '2026-02-10T22:30:00.000Z'],
  ['2026-03-12', '10:00', '2026-03-12T08:00:00.000Z'],
  ['2026-02-10', '10:29', 'Choose a pickup at least 30 minutes ahead.'],
  ['2026-03-12', '10:01', 'Choose a pickup within 30 days.'],
  ['2026-02-29', '10:00', invalid],
  ['2026-04-31', '10:00', invalid],
  ['2026-02-11', '24:00', invalid],
  ['2026-02-11', '12:60', invalid],
  ['1999-12-31', '10:00', invalid],
  ['2026-02-11', '9:05', 'Choose a pickup date and time.'],
  ['tomorrow', '9:05', 'Scheduled rides are temporarily unavailable.', { ...policy, enabled: false }],
])('%s at %s: %s', (date, time, outcome, rules = policy) => {
  const choose = () => scheduleAt(date, time, rules, now);
  if (outcome.endsWith('Z')) expect(choose()).toBe(outcome);
  else expect(choose).toThrow(outcome);
});

test('the suggested time leaves a minute to choose it', () => {
  const at = (seconds: number) => suggestedSchedule(policy, now + seconds * 1000).time;
  expect([at(0), at(240), at(241)]).toEqual(['10:35', '10:35', '10:40']);
});

test('clocks are South Africa’s', () => {
  expect(serviceParts(Date.parse('2026-12-31T22:05:00Z'))).toEqual({ date: '2027-01-01', time: '00:05' });
  const label = serviceTimeLabel('2026-12-31T22:05:00Z');
  for (const part of ['Fri', '1', 'Jan', '00:05']) expect(label).toContain(part);
  expect(serviceTimeLabel('')).toBe('Date unavailable');
});
