import { shortWalletMoney, validWalletCents, walletMoney } from '../../ui/formats/money';
import {
  unavailableWallet,
  type WalletMonth,
  walletClosingCents,
  walletMonthKey,
  walletMonthLabel,
  walletPending,
  walletReadFailed,
} from './walletSnapshot';

test.each([
  [0, 'R0.00', 'R0'],
  [7, 'R0.07', 'R0.07'],
  [5000, 'R50.00', 'R50'],
  [123_456_789, 'R1,234,567.89', 'R1,234,567.89'],
  [-100_000, '−R1,000.00', '−R1,000'],
  [Number.MAX_SAFE_INTEGER, 'R90,071,992,547,409.91', 'R90,071,992,547,409.91'],
])('%i cents read %s, in short %s', (cents, full, short) => {
  expect([walletMoney(cents), shortWalletMoney(cents)]).toEqual([full, short]);
});

test('only whole cents that are exact count as an amount', () => {
  expect([12.5, '100', undefined, 2 ** 53].filter(validWalletCents)).toEqual([]);
});

test('months are those of South Africa', () => {
  expect(walletMonthKey(Date.parse('2027-01-31T21:59:59.999Z'))).toBe('2027-01');
  expect(walletMonthKey(Date.parse('2027-01-31T22:00:00Z'))).toBe('2027-02');
  expect(walletMonthLabel('2027-03')).toBe('March 2027');
});

const january: WalletMonth = {
  month: '2027-01',
  currency: 'ZAR',
  openingCents: -50,
  addedCents: 900,
  spentCents: 250,
  refundCents: 0,
  adjustmentCents: -10,
  movementCount: 4,
};

test.each([
  [{}, 590],
  [{ spentCents: -1 }, null],
  [{ month: '2026-12' }, null],
  [{ currency: 'USD' }, null],
  [{ addedCents: 0.5 }, null],
  [{ openingCents: Number.MAX_SAFE_INTEGER }, null],
])('a month with %j closes at %s', (change, closing) => {
  expect(walletClosingCents({ ...january, ...change }, '2027-01')).toBe(closing);
});

test('neither a read under way nor a failed one shows another month’s figures, or blanks what is known', () => {
  const balance = { state: 'error' as const, data: { currency: 'ZAR', balanceCents: 500 } };
  const wallet = { ...unavailableWallet(), balance, month: { state: 'ready' as const, data: january } };
  expect(walletPending(wallet, '2027-01')).toMatchObject({ balance, month: { data: january } });
  expect(walletPending(wallet, '2027-02').month).toEqual({ state: 'loading' });
  expect(walletReadFailed(wallet, '2027-01')).toMatchObject({ balance, month: { data: january } });
  expect(walletReadFailed(wallet, '2027-02')).toMatchObject({ balance, month: { state: 'error' } });
  expect(walletReadFailed(wallet, '2027-02').month.data).toBeUndefined();
});
