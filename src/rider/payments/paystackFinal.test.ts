import { type PaystackFinal, paystackFinalView } from './paystackFinal';
import { type PaystackRefund, paystackRefundView } from './paystackRefund';

const record = { ok: true, environment: 'live' } as const;
const final = (status: string, cents = {}): PaystackFinal => ({
  ...record,
  settlement: { status, ...cents },
});

test.each<[PaystackFinal | undefined, string, string, object]>([
  [undefined, 'Final payment status unavailable', 'Refresh', {}],
  [
    final('WALLET_CREDITED', { wallet_credit_cents: 123_450 }),
    'Difference credited',
    'R1234.50 was',
    { settled: true },
  ],
  [final('BALANCED'), 'Final fare settled', 'The amount', { settled: true }],
  [
    final('ADJUSTMENT_PAID', { adjustment_paid_cents: 5 }),
    'Final fare adjustment paid',
    'The additional R0.05',
    { settled: true },
  ],
  [
    final('ADJUSTMENT_REQUIRED', { adjustment_due_cents: 1250 }),
    'Additional',
    'R12.50 remains',
    { needsAdjustment: true },
  ],
  [final('ADJUSTMENT_PENDING'), 'Final fare adjustment pending', 'The same', {}],
  [final('SOMETHING_NEW'), 'Final fare needs review', 'VURO must', {}],
])('the settlement %j reads "%s"', (given, title, detail, flags) => {
  const view = paystackFinalView(given);
  expect(view.title.startsWith(title) && view.detail.startsWith(detail)).toBe(true);
  expect(view).toMatchObject({ needsAdjustment: false, settled: false, ...flags });
});

const refund = (state: string, more = {}, verification_pending = false): PaystackRefund => ({
  ...record,
  verification_pending,
  refund: { state, refund_amount_cents: 950, ...more },
});

test.each<[PaystackRefund | undefined, string, boolean, boolean]>([
  [undefined, 'Refund status unavailable', false, true],
  [refund('PROCESSED'), 'Refund processed', true, false],
  [refund('PROCESSED', {}, true), 'Refund pending', false, true],
  [refund('NO_REFUND_DUE', { needs_review: true }), 'No refund due', true, false],
  [refund('PENDING', { needs_review: true }), 'Refund needs review', false, false],
  [refund('FAILED'), 'Refund needs review', false, false],
  [refund('PROCESSING'), 'Refund pending', false, true],
])('the refund %j reads "%s"', (given, title, processed, pending) => {
  expect(paystackRefundView(given)).toMatchObject({ title, processed, pending });
});
