import { ledgerRow, readableWallet } from './walletHome';
import { unavailableWallet, type WalletMonth, type WalletSnapshot } from './walletSnapshot';

const card = { id: 'a', brand: 'VISA', last4: '4242', isDefault: false } as const;
const month: WalletMonth = {
  month: '2027-01',
  currency: 'ZAR',
  openingCents: 0,
  addedCents: 500,
  spentCents: 0,
  refundCents: 0,
  adjustmentCents: 0,
  movementCount: 1,
};
const wallet: WalletSnapshot = {
  balance: { state: 'ready', data: { currency: 'ZAR', balanceCents: 500 } },
  month: { state: 'ready', data: month },
  cards: { state: 'ready', data: [card] },
  autoRefill: { state: 'ready', data: { enabled: false } },
  recent: { state: 'ready', data: [] },
};

test.each<[string, Partial<WalletSnapshot>, object]>([
  ['a whole wallet', {}, { balanceCents: 500, cards: [card], failed: false, refill: 'Off' }],
  [
    'a balance in dollars',
    { balance: { state: 'ready', data: { currency: 'USD', balanceCents: 500 } } },
    { balanceCents: null, failed: true },
  ],
  [
    'half a cent',
    { balance: { state: 'ready', data: { currency: 'ZAR', balanceCents: 500.5 } } },
    { balanceCents: null, failed: true },
  ],
  [
    'one odd card',
    { cards: { state: 'ready', data: [card, { ...card, id: 'b', last4: '424' }] } },
    { cards: null, failed: true },
  ],
  [
    'last month’s figures',
    { month: { state: 'ready', data: { ...month, month: '2026-12' } } },
    { month: null, monthState: 'loading', failed: false },
  ],
  [
    'figures that don’t add up',
    { month: { state: 'ready', data: { ...month, spentCents: -1 } } },
    { month: null, failed: true },
  ],
  [
    'what was known before a failure',
    {
      balance: { ...wallet.balance, state: 'error' },
      autoRefill: { state: 'error', data: { enabled: true } },
    },
    { balanceCents: 500, failed: true, refill: 'On' },
  ],
  [
    'nothing',
    unavailableWallet(),
    { balanceCents: null, failed: false, incomplete: true, refill: 'Unavailable' },
  ],
])('of %s only what can be relied on is shown', (_, change, shown) => {
  expect(readableWallet({ ...wallet, ...change }, '2027-01')).toMatchObject(shown);
});

test.each([
  [
    { entry_type: 'CARD_SETUP_CREDIT', amount_cents: 500, created_at: '2027-01-04T22:05:00Z' },
    { title: 'Card setup credit', amount: '+R5.00', detail: expect.stringMatching(/^0?5 Jan, 00:05 SAST$/) },
  ],
  [
    { entry_type: 'RIDE_CREDIT', description: 'From a friend', amount_cents: 0 },
    { title: 'From a friend', amount: 'R0.00', detail: 'Date unavailable', isDebit: false },
  ],
  [
    { entry_type: 'RIDE_CREDIT', description: '', amount_cents: -1250 },
    { title: 'ride credit', amount: '−R12.50', isDebit: true },
  ],
  [
    { entry_type: 7, amount_cents: '500' },
    { title: 'Wallet activity', amount: '—', isDebit: false },
  ],
  [null, { title: 'Wallet activity', amount: '—' }],
])('the movement %j reads as it was', (entry, row) => {
  expect(ledgerRow(entry)).toMatchObject(row);
});
