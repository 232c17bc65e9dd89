import { fakeBackend } from '../../core/fakeBackend';
import { readPaystackBilling } from './savedCardsClient';

test.failing('one card that has expired leaves the others to pay with', async () => {
  const card = { last4: '4242', brand: 'visa', reusable: true, active: true };
  const { api } = fakeBackend({
    'GET /v1/paystack/live/billing': {
      ok: true,
      provider: 'PAYSTACK',
      environment: 'live',
      wallet_credit_cents: 0,
      operations: [],
      cards: [
        { ...card, id: 'aaaaaaaa-0000-4000-8000-000000000001' },
        { ...card, id: 'bbbbbbbb-0000-4000-8000-000000000001', active: false },
      ],
    },
  });
  const { cards } = await readPaystackBilling(api);
  expect(cards).toContainEqual(expect.objectContaining({ id: 'aaaaaaaa-0000-4000-8000-000000000001' }));
});
