/*
 * Serves a driver's membership, payment cards and payment history, and gives the desk its buttons
 * for trying them out. Most answers are derived on request from the driver's plan, which holds the
 * period, the months charged and any unpaid choice; changes go through the money code, and the
 * next request sees them. Receipts are the exception to the driver session: their token alone
 * finds them.
 */
import { boolean, literal, object, pipe, string, uuid } from 'valibot';
import { button, type Desk } from '../../console.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { Content, route } from '../../core/router.ts';
import {
  checkSetup,
  setupCents,
  setupsOf,
  setupTerms,
  showSetup,
  startSetup,
} from '../../money/cardSetup.ts';
import { cardsOf, payingCardsOf } from '../../money/cards.ts';
import { fits, paymentsOf } from '../../money/driverPayments.ts';
import {
  billItself,
  billsItselfFrom,
  choose,
  dayOf,
  defaultCardOf,
  dropCard,
  isAutomatic,
  isRunning,
  mayBillItself,
  methodOf,
  monthCents,
  nextPayment,
  payForMonth,
  planOf,
  setCancelled,
  setDefaultCard,
} from '../../money/membership.ts';
import { forDrivers } from '../../sessions.ts';
import { accountNamed, type User, users } from '../../world.ts';

const portal = '/v1/driver/portal';
const cardSetup = '/v1/driver/paystack/live/card-setup';
const Request = object({ request_id: pipe(string(), uuid()) });
/**
 * Anything but a literal true fails the read, so the routes that use this change nothing without
 * an explicit yes.
 */
const Confirmed = object({ ...Request.entries, confirmed: literal(true) });

/**
 * The order matters: a running plan wins over a failed payment, and a failed payment over an
 * expired period. A plan whose period has ended and whose last month was declined thus reports
 * PAYMENT_FAILED, not EXPIRED.
 */
function statusOf(driver: User) {
  const plan = planOf(driver);
  if (isRunning(plan)) return plan.cancelled ? 'CANCELLATION_SCHEDULED' : 'ACTIVE';
  // Compared with false because a plan without months gives undefined here, which must not count
  // as a failure.
  if (plan.months.at(-1)?.paid === false) return 'PAYMENT_FAILED';
  return plan.to ? 'EXPIRED' : 'NONE';
}

export const routes = [
  forDrivers('GET', '/v1/driver/billing', ({ user }) => {
    const plan = planOf(user);
    const running = isRunning(plan);
    const active_plan = running ? 'MONTHLY_MEMBERSHIP' : 'COMMISSION';
    const last = plan.months.at(-1);
    // Differs from the last month when that one was declined: after one paid and one failed month,
    // the payment status is FAILED while the last payment date still comes from the paid one.
    const paidLast = plan.months.findLast(({ paid }) => paid);
    // A choice shows up as the selected plan even while the active one is still COMMISSION. The
    // period dates turn null once the plan no longer runs.
    return {
      active_plan,
      selected_plan: plan.choice ? 'MONTHLY_MEMBERSHIP' : active_plan,
      subscription_status: statusOf(user),
      payment_status: last ? (last.paid ? 'PAID' : 'FAILED') : null,
      membership_start_date: running ? plan.since : null,
      current_period_start: running ? plan.from : null,
      current_period_end: running ? plan.to : null,
      next_payment_date: nextPayment(plan),
      last_payment_date: paidLast ? dayOf(Date.parse(paidLast.created_at)) : null,
      automatic_debits_enabled: running && isAutomatic(plan),
      billing_method: defaultCardOf(user) ? methodOf(defaultCardOf(user)) : null,
    };
  }),

  forDrivers('GET', `${portal}/payment-choice`, ({ user }) => ({ choice: planOf(user).choice })),
  forDrivers('PUT', `${portal}/payment-choice`, ({ user, json }) => {
    choose(user, json);
    return { confirmed: true, choice: planOf(user).choice };
  }),
  forDrivers('DELETE', `${portal}/payment-choice`, ({ user }) => {
    // Drops only the choice; months and the current period stay as they are.
    planOf(user).choice = null;
    return { discarded_unpaid_choice: true };
  }),

  forDrivers('GET', `${portal}/membership-management`, ({ user }) => {
    const plan = planOf(user);
    const running = isRunning(plan);
    const card = defaultCardOf(user);
    // Unlike the billing answer, this keeps the dates of a period that has ended. Cancelling and
    // reactivating exclude each other: both need a running plan, and its cancelled flag decides
    // which is offered.
    return {
      membership_status: statusOf(user),
      paid_period_start: plan.from,
      paid_period_end: plan.to,
      selected_start_date: plan.since ?? plan.choice?.start_date,
      next_billing_date: nextPayment(plan),
      cancellation_effective_at: running && plan.cancelled ? plan.to : null,
      automatic_billing: isAutomatic(plan),
      payment_card_brand: card?.brand,
      payment_card_last4: card?.last4,
      provider_entitlement_reconciliation_needed: false,
      capabilities: {
        update_auto_billing: mayBillItself(user) && !plan.cancelled,
        cancel_paid: running && !plan.cancelled,
        reactivate: running && plan.cancelled,
      },
    };
  }),
  forDrivers('PUT', `${portal}/membership-management/automatic-billing`, ({ user, json }) => {
    billItself(user, read(object({ ...Request.entries, enabled: boolean() }), json).enabled);
    return { confirmed: true };
  }),
  ...(['cancel', 'reactivate'] as const).map((step) =>
    forDrivers('POST', `${portal}/membership-management/${step}`, ({ user, json }) => {
      // Must come before the change, since it throws when the confirmation is missing.
      read(Confirmed, json);
      setCancelled(user, step === 'cancel');
      return { confirmed: true };
    }),
  ),

  forDrivers('GET', `${portal}/payment-history`, ({ user, query, origin }) => {
    const found = paymentsOf(user, origin).filter((payment) => fits(payment, query));
    // The cursor is the id of the last entry already sent. Without one, or with one that the
    // filter leaves out, findIndex gives -1 and the page starts at 0; a cursor at index 24 starts
    // the next page at 25.
    const from = found.findIndex(({ id }) => id === query.get('cursor')) + 1;
    // A missing, zero or non-numeric limit becomes 25; -5 becomes 1 and 500 becomes 100.
    const most = Math.min(Math.max(Number(query.get('limit')) || 25, 1), 100);
    const page = found.slice(from, from + most);
    // The cursor is null on the last page: with 60 payments and a limit of 25, the page from 50
    // reaches past the end, as 75 is not below 60.
    return {
      transactions: page,
      next_cursor: from + most < found.length ? page.at(-1)?.id : null,
      service_fee_history_available: true,
      older_history_may_be_missing: false,
    };
  }),
  route('GET', '/receipts/:token', ({ params }) => receipt(params.token)),

  forDrivers('GET', `${portal}/payment-cards`, ({ user }) => ({
    cards: cardsOf(user).map(({ owner: _, active: __, ...card }) => ({
      ...card,
      holder_name: `${user.firstName} ${user.lastName}`,
      is_default: card.id === defaultCardOf(user)?.id,
      used_for_automatic_billing: card.id === billsItselfFrom(user)?.id,
      editable_billing_details: true,
    })),
    capabilities: { set_default: true, edit_card: true, remove_card: true, hosted_card_setup: true },
  })),
  forDrivers('PUT', `${portal}/payment-cards/:id/default`, ({ user, params, json }) => {
    read(Confirmed, json);
    setDefaultCard(user, params.id);
    return { confirmed: true };
  }),
  forDrivers('DELETE', `${portal}/payment-cards/:id`, ({ user, params, json }) => {
    read(Confirmed, json);
    dropCard(user, params.id);
    return { confirmed: true };
  }),

  forDrivers('GET', `${cardSetup}/availability`, ({ user, origin }) => {
    // One setup still waiting for the customer blocks a new one and is shown instead, so that the
    // app can resume it.
    const pending = setupsOf(user).find(({ state }) => state === 'CUSTOMER_ACTION_REQUIRED');
    return {
      contract: 'VURO_PAYSTACK_LIVE_DRIVER_CARD_SETUP_1',
      setup_amount_cents: setupCents,
      currency: 'ZAR',
      terms_version: setupTerms,
      hosted_checkout_only: true,
      setup_credit_cents: setupCents,
      membership_activated_by_setup: false,
      auto_billing_enabled_by_setup: false,
      setup_available: !pending,
      pending_operation: pending ? showSetup(pending, origin) : null,
    };
  }),
  forDrivers('POST', cardSetup, ({ user, json, origin }) => ({
    operation: showSetup(startSetup(user, json), origin),
    verification_pending: false,
  })),
  forDrivers('POST', `${cardSetup}/:id/check`, ({ user, params, origin }) => {
    const setup = checkSetup(user, params.id);
    // The card counts as saved only once the setup's state is PAID.
    return {
      operation: showSetup(setup, origin),
      verification_pending: false,
      card_saved: setup.state === 'PAID',
    };
  }),

  // Nobody can be asked for money here: a month is paid for on the page /local/.
  route('POST', '/local/memberships', ({ json }) => payForMonth(accountNamed(json.email, 'DRIVER'))),
];

function receipt(token: string) {
  for (const driver of users.values()) {
    // The first test skips users who are no drivers before their plan is looked up. Only a paid
    // month has a receipt, so the token of a declined one ends in the 404 below.
    const month = driver.driver && planOf(driver).months.find((each) => each.paid && each.token === token);
    if (month)
      return new Content(
        'text/html; charset=utf-8',
        html`<!doctype html>
          <html lang="en">
            <meta charset="utf-8" />
            <meta name="viewport" content="width=device-width" />
            <title>Receipt ${month.reference}</title>
            <h1>Receipt ${month.reference}</h1>
            <p>Vuro Monthly Membership, ${month.from} to ${month.to}</p>
            <p>R${(monthCents / 100).toFixed(2)}, paid on ${dayOf(Date.parse(month.created_at))} with ${month.method}</p>
          </html>`.text,
      );
  }
  throw new Refusal(404, 'NOT_FOUND');
}

export const desk: Desk = {
  switches: (driver) => {
    // No buttons for riders or for drivers who are not active.
    if (driver.driver?.status !== 'ACTIVE') return [];
    const { email } = driver;
    // Ending the month is offered only while one runs, and letting a card expire only when there
    // is a card that can pay.
    return [
      button('Pay for a month of membership', '/local/memberships', { email }),
      ...(isRunning(planOf(driver))
        ? [button('End the month now', '/local/hurry', { email, what: 'membership' })]
        : []),
      button('Decline the next card payment', '/local/hurry', { email, what: 'decline' }),
      ...(payingCardsOf(driver).length
        ? [button('Let the newest card expire', '/local/hurry', { email, what: 'card' })]
        : []),
    ];
  },
};
