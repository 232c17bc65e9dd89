import { findGuides, guideEntries } from './findGuides';

test.each([
  ['when do i get paid?', 'faq-payout'],
  ['change my banking details', 'faq-payout'],
  ['my money is short', 'faq-earnings'],
  ['why is there no work', 'faq-requests'],
  ['Renewing my PDP', 'faq-documents'],
  ['license expired', 'faq-expired'],
  ['stop subscription', 'faq-membership'],
  ['Subscription cancel', 'faq-membership'],
  ['buy another car', 'guide-vehicles'],
  ['panic button', 'guide-safety'],
  ['rider didn’t show up', 'guide-trips'],
  ["rider didn't show up", 'guide-trips'],
  ['the app keeps freezing', 'guide-features'],
  ['forgot password', 'guide-account'],
  ['fare review', 'faq-earnings'],
])('“%s” finds %s among a few', (query, id) => {
  const found = findGuides(query).map((entry) => entry.id);
  expect(found).toContain(id);
  expect(found.length).toBeLessThan(6);
});

test('nonsense finds nothing, and a blank everything', () => {
  expect(findGuides('xylophone zebra')).toEqual([]);
  expect(findGuides('   ')).toEqual(guideEntries);
  expect(findGuides('EARNINGS')).toEqual(findGuides('earnings'));
});

test('each category has its guide', () => {
  const categories = guideEntries.filter(({ kind }) => kind === 'Guide').map(({ category }) => category);
  expect(new Set(categories).size).toBe(8);
  for (const { id, content } of guideEntries) expect([id, content.length]).toEqual([id, 3]);
});
