import { fakeBackend } from '../../core/fakeBackend';
import { createRiderWalletReader } from './walletReader';

const wallet = { wallet_type: 'RIDER', currency: 'ZAR', balance_cents: -500, owner_user_id: 'u1' };
const record = {
  ok: true,
  contract: 'VURO_RIDER_WALLET_READ_1',
  read_only: true,
  wallet,
  recent_ledger: [{}],
};
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: null,
  cards: [],
  operations: [],
};

test.each([
  ['all is well', record, billing, 'ready', 'ready'],
  [
    'the wallet is somebody else’s',
    { ...record, wallet: { ...wallet, owner_user_id: 'u2' } },
    billing,
    'error',
    'ready',
  ],
  [
    'the balance is a text',
    { ...record, wallet: { ...wallet, balance_cents: '500' } },
    billing,
    'error',
    'ready',
  ],
  ['the cards can’t be read', record, 503, 'ready', 'error'],
])(
  'when %s, each part of the wallet says so for itself',
  async (_, walletAnswer, cardsAnswer, money, cards) => {
    const { api } = fakeBackend({
      'GET /v1/rider/wallet': walletAnswer,
      'GET /v1/paystack/live/billing': cardsAnswer,
    });
    const snapshot = await createRiderWalletReader(api, 'u1')('2027-01');
    expect(snapshot).toMatchObject({
      balance: { state: money },
      recent: { state: money },
      cards: { state: cards },
    });
    expect(snapshot.balance.data?.balanceCents).toBe(money === 'ready' ? -500 : undefined);
  },
);
