import { dateZA, timeZA, zar } from './driverFormats';

test('whole cents become rand; anything else is no amount', () => {
  const plain = (text: string) => text.replaceAll(/[\s ]/g, ' ').replace(',', '.');
  expect([0, 123_456, -250].map((cents) => plain(zar(cents)))).toEqual(['R0.00', 'R1 234.56', 'R-2.50']);
  for (const none of [null, undefined, 12.5, '500', Number.NaN, 2 ** 53])
    expect(zar(none)).toBe('Unavailable');
});

test('late evening UTC is the next day in South Africa', () => {
  const instant = '2026-03-31T22:30:00Z';
  expect(timeZA(instant)).toBe('00:30');
  expect(dateZA(instant)).toMatch(/^0?1 Apr 2026$/);
  expect([dateZA(undefined), timeZA('soon')]).toEqual(['Date unavailable', 'Time unavailable']);
});
