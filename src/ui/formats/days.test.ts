import { johannesburgDay, monthAfter, monthCells, parseDate, validDriverRange } from './days';

const today = '2026-03-10';
test.each([
  ['2026-01-01', '2026-01-31', 31, true],
  ['2026-01-01', '2026-02-01', 31, false],
  ['2026-01-01', '2026-01-07', 7, true],
  ['2026-01-01', '2026-01-08', 7, false],
  ['2026-03-10', '2026-03-10', 31, true],
  ['2026-03-09', '2026-03-11', 31, false],
  ['2026-03-05', '2026-03-04', 31, false],
  ['2026-02-29', '2026-03-01', 31, false],
  ['2026-02-01', '2026-02-30', 31, false],
  ['', '', 31, false],
])('%s to %s within %i days: %s', (from, to, maxDays, valid) => {
  expect(validDriverRange(from, to, today, maxDays)).toBe(valid);
});

test('only days that exist are days', () => {
  for (const none of ['2026-02-29', '2026-13-01', '2026-3-1', '2026-03-01T00:00:00Z'])
    expect(parseDate(none)).toBeNaN();
  expect(parseDate('2028-02-29')).toBe(Date.UTC(2028, 1, 29));
});

test('late evening UTC is the next day in South Africa', () => {
  expect(johannesburgDay(Date.parse('2026-12-31T23:30:00Z'))).toBe('2027-01-01');
  expect(monthAfter('2026-12', 1)).toBe('2027-01');
});

test.each([
  // A February of exactly four weeks, a month from a Sunday on, and one from a Monday on.
  ['2027-02', 0, 28],
  ['2026-03', 6, 42],
  ['2026-06', 0, 35],
])('%s begins after %i empty cells and takes %i', (month, before, cells) => {
  const grid = monthCells(month);
  expect([grid.indexOf(`${month}-01`), grid.length]).toEqual([before, cells]);
});
