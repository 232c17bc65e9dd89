import { hasExpired } from './paymentCards';

test.each([
  [2, 2027, true],
  ['03', '27', false],
  [12, 2026, true],
  [1, 2028, false],
  [undefined, 2020, false],
])('a card of %s/%s in March 2027: expired %s', (expiry_month, expiry_year, expired) => {
  // Still February in London, and already March in South Africa.
  jest.spyOn(Date, 'now').mockReturnValue(Date.parse('2027-02-28T22:30:00Z'));
  expect(hasExpired({ id: 'a', expiry_month, expiry_year })).toBe(expired);
});
