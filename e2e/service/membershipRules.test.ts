/*
 * Checks what a paid month of membership changes for a driver: their share of a fare, their list
 * of payments and the service's income. payForMonth adds a month to the plan, and endMonth closes
 * the current one, which leads to a charge for the next if the driver has switched on billItself.
 * Each test makes a new driver, but the ledger is shared, so income is measured as a difference.
 */
import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { cardsOf, saveCard } from '../../service/money/cards.ts';
import { answerNext } from '../../service/money/charges.ts';
import { fits, paymentsOf } from '../../service/money/driverPayments.ts';
import { balanceOf, faultsInBooks } from '../../service/money/ledger.ts';
import {
  billItself,
  dropCard,
  endMonth,
  isMember,
  methodOf,
  monthEnd,
  nextPayment,
  payForMonth,
  planOf,
  setCancelled,
} from '../../service/money/membership.ts';
import { driverShare } from '../../service/trip/fares.ts';
import { person, refusal } from './rideCourse.ts';

// Fails a test whose own checks passed but whose bookings don't add up.
test.afterEach(() => expect(faultsInBooks()).toEqual([]));

const paid = (driver: ReturnType<typeof person>) =>
  paymentsOf(driver, 'https://x').map(({ type, status }) => `${type} ${status}`);

test('a paid month costs no commission, ends with its last day, and stands in the books', () => {
  const driver = person('DRIVER', randomUUID());
  const income = balanceOf('memberships');
  // The booking fee of 500 comes off first, and a fifth of the remaining 9500, 1900, is
  // commission, which leaves 7600. A member keeps the whole 9500.
  expect(driverShare(10_000, 500, driver.id)).toBe(7600);
  const first = payForMonth(driver);
  const due = nextPayment(planOf(driver));
  const second = payForMonth(driver);
  // Paying early loses no days: the second month begins on the day when the next payment would
  // have been due.
  expect([second.from > first.to, second.from]).toEqual([true, due]);
  expect(planOf(driver)).toMatchObject({ from: first.from, to: second.to });
  expect(driverShare(10_000, 500, driver.id)).toBe(9500);
  expect(balanceOf('memberships') - income).toBe(100_000);

  setCancelled(driver, true);
  // Cancelling takes away nothing that is paid for. The membership goes only when the month ends.
  expect(isMember(driver.id)).toBe(true);
  expect(endMonth(driver)).toBe(true);
  expect(isMember(driver.id)).toBe(false);
  expect(paid(driver)).toHaveLength(2);
});

test('only whoever wished so pays for the next month by itself, and a declined card pays nothing', () => {
  const driver = person('DRIVER', randomUUID());
  payForMonth(driver);
  billItself(driver, true);
  const [card] = cardsOf(driver);
  // The only card can't be dropped while the membership still bills itself.
  expect(refusal(() => dropCard(driver, card?.id ?? ''))).toBe('MEMBERSHIP_CHANGED');
  endMonth(driver);
  expect([isMember(driver.id), paid(driver).length]).toEqual([true, 2]);
  // The first trip after the last paid day is a member's, too.
  planOf(driver).to = '2020-01-31';
  // Asking for the share is itself what pays for the new month here, and makes the third of the
  // three successful payments listed below.
  expect(driverShare(10_000, 500, driver.id)).toBe(9500);

  answerNext(driver, 'decline');
  endMonth(driver);
  // Asked twice on purpose: the second question mustn't try the card again, so the list holds a
  // single failed payment.
  expect([isMember(driver.id), isMember(driver.id)]).toEqual([false, false]);
  expect(paid(driver)).toEqual(['MEMBERSHIP FAILED', ...Array(3).fill('MEMBERSHIP SUCCESS')]);
});

test('a card that has run out pays for no month while another one can', () => {
  const driver = person('DRIVER', randomUUID());
  const { method } = payForMonth(driver);
  billItself(driver, true);
  const other = saveCard(driver.id, { brand: 'Visa', last4: '2222' });
  const [first] = cardsOf(driver);
  // The card runs out only after it has paid for the first month, so the two months show two
  // different methods.
  if (first) first.expired = true;
  expect(endMonth(driver)).toBe(true);
  expect(planOf(driver).months.map((month) => [month.method, month.paid])).toEqual([
    [method, true],
    [methodOf(other), true],
  ]);
});

test('a month ends the day before its day comes again, or with the month that lacks it', () => {
  // The 1st runs to the 31st. February has no 31st in 2027 and no 30th in 2028, so those months
  // end with its last day, the 28th and the 29th. A month from 15 December ends on 14 January of
  // the next year.
  const ends = ['2027-01-01', '2027-01-31', '2028-01-30', '2027-12-15'].map(monthEnd);
  expect(ends).toEqual(['2027-01-31', '2027-02-28', '2028-02-29', '2028-01-14']);
});

test('payments are found by kind and South African day', () => {
  // 22:30 UTC is half past midnight in South Africa, two hours ahead, so this payment belongs to 1
  // January 2027 and not to December.
  const payment = { type: 'MEMBERSHIP', created_at: '2026-12-31T22:30:00.000Z' } as Parameters<
    typeof fits
  >[0];
  const found = (query: string) => fits(payment, new URLSearchParams(query));
  expect(found('type=MEMBERSHIP&range=CUSTOM&from=2027-01-01&to=2027-01-01')).toBe(true);
  expect(found('type=ALL&range=CUSTOM&from=2026-12-01&to=2026-12-31')).toBe(false);
  expect(found('type=SERVICE_FEE&range=ALL')).toBe(false);
});
