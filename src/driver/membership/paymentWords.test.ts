import { amountText } from '../../ui/formats/money';
import {
  activePlan,
  cardBrand,
  membershipLabel,
  paymentMethod,
  paymentStatus,
  planName,
  shortDate,
} from './paymentWords';

test.each([
  ['SUCCESS', 'Successful'],
  ['paid', 'Successful'],
  ['PAYMENT_COMPLETE', 'Successful'],
  ['UNSUCCESSFUL', 'Failed'],
  ['UNPAID', 'Unconfirmed'],
  ['INCOMPLETE', 'Unconfirmed'],
  ['NOT_PAID', 'Unconfirmed'],
  ['PAID_FAILED', 'Failed'],
  ['REQUIRES_PAYMENT_METHOD', 'Failed'],
  ['PENDING_REFUND', 'Processing'],
  ['CANCELLED', 'Cancelled'],
  [undefined, 'Unconfirmed'],
])('a payment with the status %s reads %s', (status, label) => {
  expect(paymentStatus(status)).toBe(label);
});

test.each([
  ['ACTIVE', 'Membership Active'],
  ['INACTIVE', 'Not Subscribed'],
  ['UNPAID', 'Not Subscribed'],
  ['CANCELLATION_SCHEDULED', 'Cancellation Scheduled'],
  ['SUSPENDED', 'Not Subscribed'],
  ['EXPIRED', 'Expired'],
  ['FUTURE_PAID', 'Scheduled'],
  ['PAYMENT_DECLINED', 'Payment Failed'],
  ['', 'Not Subscribed'],
])('a membership with the status %s reads %s', (status, label) => {
  expect(membershipLabel(status)).toBe(label);
});

test('plans, cards, amounts and days read as they are, or as unknown', () => {
  const both = 'monthly_commission';
  expect([planName(both), activePlan(both)]).toEqual(['Vuro Monthly Membership', 'Commission Plan']);
  expect([activePlan('PAY_PER_TRIP'), activePlan(undefined)]).toEqual(['Commission Plan', 'Not available']);
  expect([cardBrand('VISA'), cardBrand('Visa Debit')]).toEqual(['VISA', 'Card']);
  expect([amountText(100_000), amountText(-100), amountText(12.5)]).toEqual([
    'R1000.00',
    'Not available',
    'Not available',
  ]);
  expect(['Paid by Visa 4242 ', 'EFT 4242', 'saved card', 'cash', 7].map(paymentMethod)).toEqual([
    'Visa •••• 4242',
    'Card •••• 4242',
    'Card (details unavailable)',
    'Payment method unavailable',
    'Not available',
  ]);
  expect([shortDate('2028-02-29T23:59:00Z'), shortDate('2027-02-30'), shortDate(null)]).toEqual([
    '29 Feb 2028',
    'Not available',
    'Not available',
  ]);
});
