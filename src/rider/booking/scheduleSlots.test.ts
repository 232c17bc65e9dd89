/*
 * Checks which days, hours and minutes the pickup wheels offer and what replaces a time that is
 * not allowed. The policy asks for 30 minutes' lead and at most one day ahead, and the clock reads
 * 10:00 unless a test sets it.
 */
import { chooseSchedule, scheduleSlots } from './scheduleSlots';

const policy = { enabled: true, minimum_lead_minutes: 30, maximum_advance_days: 1 };
const at = (time: string) => Date.parse(`2027-03-01T${time}+02:00`);
const choose = (date = '', time = '', now = at('10:00:00')) => chooseSchedule(policy, now, date, time);

test('the wheels start today, half an hour ahead, and end as many days later', () => {
  const { days, hours, minutes, date, time, moved } = choose();
  expect(days).toEqual(['2027-03-01', '2027-03-02']);
  expect([hours[0], minutes[0]]).toEqual(['10', '30']);
  expect([date, time, moved]).toEqual(['2027-03-01', '10:35', null]);
  // 10:00 tomorrow is exactly one day ahead, so the last hour keeps only its first minute.
  const last = choose('2027-03-02', '10:00');
  expect([last.hours.at(-1), last.minutes]).toEqual(['10', ['00']]);
});

test('late in the evening the first day is tomorrow', () => {
  expect(choose('', '', at('23:40:00')).days).toEqual(['2027-03-02']);
});

test('a time that passes while the rider thinks gives way to the next one', () => {
  // One second past ten the lead ends at 10:30:01, which rules out 10:30 and makes 10:35 the next
  // step.
  expect(choose('2027-03-01', '10:30', at('10:00:01')).moved).toBe('10:35');
  expect(choose('2027-02-28', '10:30')).toMatchObject({ hours: [], minutes: [], moved: null });
});

test('another day or hour keeps as much of the time as it can', () => {
  const slots = scheduleSlots(policy, at('10:00:00'));
  expect(slots.onDay('2027-03-02', '09:20')).toBe('09:20');
  expect(slots.onDay('2027-03-01', '09:20')).toBe('10:30');
  expect(slots.onDay('2027-03-05', '09:20')).toBeUndefined();
  expect(slots.inHour('2027-03-01', '10', '05')).toBe('10:30');
  expect(slots.inHour('2027-03-01', '11', '05')).toBe('11:05');
});
