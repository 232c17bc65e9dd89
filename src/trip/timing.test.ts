import { clockTime, elapsedWait, remainingEstimate } from './timing';

const now = Date.parse('2026-03-02T10:00:00Z');
const ago = (seconds: number) => new Date(now - seconds * 1000).toISOString();

test.each([
  [300, 30, 270],
  [300, 100, undefined],
  [300, -3, 300],
  [300, -6, undefined],
  [10, 60, 1],
  [0, 0, 1],
  [-1, 0, undefined],
  [null, 0, undefined],
])('%s seconds, calculated %s seconds ago, leave %s', (estimated_seconds, age, left) => {
  expect(remainingEstimate({ estimated_seconds, calculated_at: ago(age) }, now)).toBe(left);
});

test.each([
  [ago(75.9), null, 75],
  [ago(75), ago(15), 60],
  [ago(10), ago(20), undefined],
  ['soon', null, undefined],
  [null, null, undefined],
])('the wait from %s to %s', (start, end, seconds) => {
  expect(elapsedWait(start, end, now)).toBe(seconds);
});

test('a wait reads in minutes and seconds', () => {
  expect([0, 59, 60, 3600].map(clockTime)).toEqual(['0:00', '0:59', '1:00', '60:00']);
});
