import { fakeBackend } from '../../core/fakeBackend';
import { readSandboxOrders, type SandboxOrder, safeSandboxCheckout, sandboxStatus } from './sandboxOrders';

const id = '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11';
const order = {
  id,
  request_id: id,
  quote_id: id,
  environment: 'SANDBOX',
  ride_requested: false,
  currency: 'ZAR',
  amount_cents: 3800,
  status: 'NEW',
  expired: false,
  created_at: '2027-01-01T10:00:00Z',
  expires_at: '2027-01-01T10:30:00Z',
  confirmed_at: null,
};

test('one record that can’t be relied on fails them all', async () => {
  const read = (...orders: object[]) =>
    readSandboxOrders(fakeBackend({ 'GET /v1/payments/payfast/sandbox/orders': { orders } }).api, undefined);
  await expect(read(order)).resolves.toHaveLength(1);
  const { confirmed_at, ...unfinished } = order;
  for (const odd of [unfinished, { ...order, amount_cents: 1_000_001 }, { ...order, ride_requested: true }])
    await expect(read(order, odd)).rejects.toThrow('Could not verify the sandbox payment records.');
});

test.each<[SandboxOrder['status'], boolean, string]>([
  ['PAID', true, 'Payment confirmed in sandbox'],
  ['NEW', true, 'Checkout expired; confirmation may still arrive'],
  ['NEW', false, 'Ready for sandbox checkout'],
])('an order that is %s (expired: %s) reads "%s"', (status, expired, text) => {
  expect(sandboxStatus({ status, expired })).toBe(text);
});

const origin = 'https://api.vuro.test';
const token = 'a'.repeat(64);
const good = `${origin}/v1/payments/payfast/sandbox/checkout/${id}?token=${token}`;
test.each([
  [good, true],
  [good.replace('https', 'http'), false],
  [good.replace('vuro', 'other'), false],
  [good.replace('.test/', '.test:444/'), false],
  [good.replace('//', '//me@'), false],
  [good.replace(id, id.replace('0', '1')), false],
  [`${good}&more=1`, false],
  [`${good}#there`, false],
  [good.toUpperCase(), false],
  [null, false],
])('the checkout address %s may be opened: %s', (address, allowed) => {
  expect(safeSandboxCheckout(address, id, origin)).toBe(allowed);
});
