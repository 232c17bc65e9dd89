import { fakeStore } from '../../core/fakeStore';
import {
  type FundingRequest,
  type FundingSetup,
  fundingAmountError,
  fundingCanSubmit,
  fundingStore,
  matchingFundingResult,
  parseFundingAmount,
} from './funding';

test.each([
  ['12', 1200],
  ['12.5', 1250],
  ['12,', 1200],
  ['0.07', 7],
  ['007', 700],
  ['1,00', 100],
  ['R 50', 5000],
  [' r50 ', 5000],
  ['90071992547409.91', Number.MAX_SAFE_INTEGER],
])('“%s” is %i cents', (text, cents) => {
  expect(parseFundingAmount(text)).toEqual({ cents, error: '' });
});

const decimals = 'Enter an amount with no more than two decimal places.';
test.each([
  ['', ''],
  ['R', ''],
  ['1,000', decimals],
  ['50.123', decimals],
  ['-50', decimals],
  ['1 000', decimals],
  ['1e3', decimals],
  ['90071992547409.92', 'Enter a smaller amount.'],
])('“%s” is no amount: “%s”', (text, error) => {
  expect(parseFundingAmount(text)).toEqual({ cents: null, error });
});

const card = { id: 'a', brand: 'VISA', last4: '4242', isDefault: true, fundingEligible: true } as const;
const setup: FundingSetup = {
  connected: true,
  limits: { minimumCents: 5000, maximumCents: 500_000, verified: true },
  cards: [card],
  terms: { version: 'F1', text: 'Terms' },
};
const limits = (change: object) => ({ limits: { ...setup.limits, ...change } });

test.each<[string, Partial<FundingSetup>, number | null, boolean]>([
  ['the minimum', {}, 5000, true],
  ['a cent less', {}, 4999, false],
  ['the maximum', {}, 500_000, true],
  ['a cent more', {}, 500_001, false],
  ['no amount', {}, null, false],
  ['an unconfirmed maximum', limits({ maximumCents: null }), 5000, false],
  ['proposed limits', limits({ verified: false }), 5000, false],
  ['limits that cross', limits({ maximumCents: 4000 }), 4000, false],
  ['empty terms', { terms: { version: 'F1', text: '' } }, 5000, false],
  ['a card that may not pay', { cards: [{ ...card, fundingEligible: false }] }, 5000, false],
  ['an odd card', { cards: [{ ...card, last4: '42x2' }] }, 5000, false],
  ['a record beside it that is no card', { cards: [null as never, card] }, 5000, true],
])('a top-up with %s', (_, change, cents, allowed) => {
  expect(fundingCanSubmit({ ...setup, ...change }, cents, 'a')).toBe(allowed);
});

test('an amount beyond the limits says which', () => {
  expect([
    fundingAmountError(setup, '49.99'),
    fundingAmountError({ ...setup, ...limits({ verified: false }) }, '49.99'),
    fundingAmountError(setup, '5000.01'),
    fundingAmountError({ ...setup, ...limits({ maximumCents: null }) }, '5000.01'),
  ]).toEqual([
    'Minimum R50.00.',
    'Proposed minimum R50.00.',
    'Maximum R5,000.00 for this payment setup.',
    '',
  ]);
});

const request: FundingRequest = {
  owner: 'u1',
  requestId: '00000000-0000-4000-8000-000000000001',
  amountCents: 5000,
  cardId: 'a',
  termsVersion: 'F1',
};
const paid = { ...request, currency: 'ZAR', status: 'SUCCEEDED', walletPosted: true, retryAllowed: false };

test.each([
  [{}, true],
  [{ amountCents: 5001 }, false],
  [{ cardId: 'b' }, false],
  [{ currency: 'USD' }, false],
  [{ status: 'PENDING' }, false],
  [{ retryAllowed: true }, false],
  [{ reference: 'x'.repeat(101) }, false],
])('an answer with %j belongs to the top-up: %s', (change, belongs) => {
  expect(matchingFundingResult({ ...paid, ...change }, request)).toBe(belongs);
});

test('a saved top-up is read only by its owner, and an odd record stays', async () => {
  const phone = fakeStore();
  const store = fundingStore('u1', phone);
  await store.savePending(request);
  expect(await store.pending()).toEqual(request);
  await expect(store.savePending({ ...request, amountCents: 0 })).rejects.toThrow('Invalid top-up request');
  const [record = ''] = phone.disk.values();
  phone.disk.set('vuro.rider.funding.u2.v1.pending', record);
  await expect(fundingStore('u2', phone).pending()).rejects.toThrow('Invalid saved top-up');
  await store.saveDraft({ amount: '1'.repeat(25), cardId: '' });
  await expect(store.draft()).rejects.toThrow('Invalid funding draft');
});
