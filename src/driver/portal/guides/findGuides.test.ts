import { findGuides, guideEntries } from './findGuides';

test.each([
  ['fare review', ['faq-earnings']],
  ['  Fare REVIEW ', ['faq-earnings']],
  ['review fare', []],
  ['didn’t show up', ['guide-trips']],
  ["didn't show up", ['guide-trips']],
  // Drivers say so, the guides don't.
  ['panic button', ['guide-safety']],
  ['   ', guideEntries.map(({ id }) => id)],
])('“%s” finds %j', (query, ids) => {
  expect(findGuides(query).map(({ id }) => id)).toEqual(ids);
});

test('each category has its guide', () => {
  const categories = guideEntries.filter(({ kind }) => kind === 'Guide').map(({ category }) => category);
  expect(new Set(categories).size).toBe(8);
  for (const { id, content } of guideEntries) expect([id, content.length]).toEqual([id, 3]);
});
