import { arrivalOf, arrivalTime, mostDays } from './destination';

const at = (hours: number, minutes: number, days = 0) =>
  new Date(2027, 2, 10 + days, hours, minutes).getTime();
const now = at(17, 30);

test.each([
  ['7:30', 0, 'Enter an arrival time in 24-hour format, such as 18:30.'],
  ['24:00', 0, 'Enter an arrival time in 24-hour format, such as 18:30.'],
  ['17:31', 0, 'Choose a later arrival time.'],
  ['17:32', 0, at(17, 32)],
  ['17:31', 1, at(17, 31, 1)],
  ['00:00', 1, at(0, 0, 1)],
  ['23:59', 30, at(23, 59, 30)],
])('%s in %d days is the phone’s own time then, or refused', (time, day, expected) => {
  const sent = () => arrivalTime({ wanted: true, day, time }, now);
  if (typeof expected === 'string') expect(sent).toThrow(expected);
  else expect(sent()).toBe(new Date(expected).toISOString());
});

test('an arrival that was set opens as it was, at most at the end of the list', () => {
  const active = (time: number) => ({
    label: 'Home',
    point: { lat: 0, lng: 0, address: '' },
    arrive_by: new Date(time).toISOString(),
  });
  expect(arrivalOf(active(at(7, 5, 3)), now)).toEqual({ wanted: true, day: 3, time: '07:05' });
  expect(arrivalOf(active(at(7, 5, 80)), now).day).toBe(mostDays);
  expect(arrivalOf(null, now).wanted).toBe(false);
});
