import { dateZA, timeZA } from './times';

test('late evening UTC is the next day in South Africa', () => {
  const instant = '2026-03-31T22:30:00Z';
  expect(timeZA(instant)).toBe('00:30');
  expect(dateZA(instant)).toMatch(/^0?1 Apr 2026$/);
  expect([dateZA(undefined), timeZA('soon')]).toEqual(['Date unavailable', 'Time unavailable']);
});
