import { cardPaymentView, collectionInstructions, type JobPayment } from './payment';

const live: JobPayment = {
  job_id: 'j1',
  job_status: 'COMPLETED',
  payment_method: 'CARD',
  currency: 'ZAR',
  status: 'PAID',
  amount_cents: 8450,
  payment_confirmed: true,
  confirmed_at: '2026-03-02T10:00:00Z',
  environment: 'LIVE',
  sandbox_only: false,
};
const sandbox: JobPayment = { ...live, status: 'SANDBOX_PAID', environment: 'SANDBOX', sandbox_only: true };
const confirmed = 'CARD payment confirmed';
const unclear = 'Card confirmation needs checking';
const unavailable = 'Card status unavailable';

test.each([
  ['the exact fare', live, 8450, confirmed, true],
  ['one cent less than the fare', { ...live, amount_cents: 8449 }, 8450, unclear, false],
  ['an unknown fare', live, undefined, unclear, false],
  ['a fare of nothing', { ...live, amount_cents: 0 }, 0, unclear, false],
  ['an unconfirmed payment', { ...live, payment_confirmed: null }, 8450, unclear, false],
  ['no word on test payments', { ...live, sandbox_only: undefined }, 8450, unclear, false],
  ['a test payment', sandbox, 8450, 'Sandbox CARD payment confirmed', true],
  ['a test payment confirmed at no time', { ...sandbox, confirmed_at: 'soon' }, 8450, unclear, false],
  ['a test payment that says it is real', { ...sandbox, status: 'PAID' }, 8450, unclear, false],
  ['a failed payment', { ...live, status: 'FAILED' }, 8450, 'Card payment failed', false],
  ['another trip', { ...live, job_id: 'j2' }, 8450, unavailable, false],
  ['a cash trip', { ...live, payment_method: 'CASH' }, 8450, unavailable, false],
  ['a word unknown here', { ...live, status: 'constructor' }, 8450, unavailable, false],
  ['nothing', null, 8450, unavailable, false],
])('a card record of %s', (_, payment, fare, title, paid) => {
  const view = cardPaymentView('j1', fare, payment, true);
  expect([view.title, view.confirmed]).toEqual([title, paid]);
  expect(cardPaymentView('j1', fare, payment, false).title).toBe(unavailable);
});

test('a test payment always says that it is one', () => {
  expect(cardPaymentView('j1', 8450, sandbox, true).sandbox).toBe(true);
  const unclearTest = { ...sandbox, confirmed_at: null };
  expect(cardPaymentView('j1', 8450, unclearTest, true).sandbox).toBe(true);
  expect(cardPaymentView('j1', 8450, live, true).sandbox).toBe(false);
});

test.each(['CASH', 'PAYSHAP_DIRECT'])('of a rider and a driver, %s has the rider pay', (method) => {
  const pays = /^Pay .*your driver/;
  expect(collectionInstructions(method, 'rider')).toMatch(pays);
  expect(collectionInstructions(method, 'driver')).not.toMatch(pays);
});
