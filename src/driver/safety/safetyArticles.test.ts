import { validDezoRuvovPreference } from './dezoRuvov';
import { articles, filterSafetyArticles } from './safetyArticles';

const found = (query: string, category?: string) =>
  filterSafetyArticles(articles, query, category).map(({ id }) => id);

test.each([
  ['personal', ['personal', 'uncomfortable']],
  ['during', ['alert', 'uncomfortable']],
  ['account', ['personal', 'features']],
  ['passenger', ['uncomfortable']],
  ['unknown', []],
])('the category %s', (category, ids) => expect(found('', category)).toEqual(ids));

test('a search looks through every text of an article, within the chosen category', () => {
  expect(found('  ')).toHaveLength(articles.length);
  expect(found('  45 METRES ')).toEqual(['breakdown']);
  expect(found('45 metres', 'night')).toEqual([]);
});

const setting = { ok: true, contract: 'VURO_DRIVER_DEZORUVOV_PHASE6_V1', enabled: false, more: 1 };
test.each([
  [setting, true],
  [{ ...setting, ok: 'true' }, false],
  [{ ...setting, contract: 'VURO_DRIVER_DEZORUVOV_PHASE7_V1' }, false],
  [{ ...setting, enabled: 1 }, false],
  [null, false],
])('an answer tells the DezoRuvov setting or not: %j', (answer, tells) => {
  expect(validDezoRuvovPreference(answer)).toBe(tells);
});
