import { money, zar } from './money';

test('amounts show all their digits and a true minus sign', () => {
  expect([250, -250, 5, 0, -1, 100_000_000, null, undefined].map(money)).toEqual([
    'R2.50',
    '−R2.50',
    'R0.05',
    'R0.00',
    '−R0.01',
    'R1000000.00',
    '—',
    '—',
  ]);
});

test('whole cents become rand; anything else is no amount', () => {
  const plain = (text: string) => text.replaceAll(/[\s ]/g, ' ').replace(',', '.');
  expect([0, 123_456, -250].map((cents) => plain(zar(cents)))).toEqual(['R0.00', 'R1 234.56', 'R-2.50']);
  for (const none of [null, undefined, 12.5, '500', Number.NaN, 2 ** 53])
    expect(zar(none)).toBe('Unavailable');
});
